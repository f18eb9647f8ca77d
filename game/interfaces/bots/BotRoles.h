#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a bot cares for in its team.
ENGINE_ENUM(BotRoles, Defender = 0, Assaulter = 1, Extravagant = 2, Dominator = 3)
}
