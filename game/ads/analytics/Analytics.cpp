#include "game/ads/analytics/Analytics.h"

#include "game/interfaces/data/IProfile.h"

using namespace engine;

namespace KV
{
void Analytics::StepStart() { m_profile->AddSubscriber(*this); }
}
