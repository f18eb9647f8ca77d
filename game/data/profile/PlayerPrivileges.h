#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The player's rights, as the game server sends them in "playerPrivilege".
ENGINE_ENUM(PlayerPrivileges, None = 0, Moderator = 1, Administrator = 2)
}
