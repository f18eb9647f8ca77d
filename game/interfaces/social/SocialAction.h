#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a player did in his network. The game server knows the actions by these names.
ENGINE_ENUM(SocialAction, bookmarked = 0, joined = 1, shared = 2, invited = 3, activated = 4, getSocialReward = 5)
}
