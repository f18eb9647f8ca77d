/*
 * Subscribes to the profile's messages at the start and unsubscribes at the end.
 */
#include "game/ads/analytics/Analytics.h"

#include "game/interfaces/data/IProfile.h"

using namespace engine;

namespace KV
{
void Analytics::StepStart() { m_profile->AddSubscriber(*this); }

void Analytics::StepDestroy()
{
    if (m_profile)
        m_profile->RemoveSubscriber(*this);
}
}
