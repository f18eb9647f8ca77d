#include "game/progression/rewards/Achievements.h"

#include "engine/base/Creatable.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Achievements)
}
