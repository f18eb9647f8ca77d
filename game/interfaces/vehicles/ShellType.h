#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kind of a shell, and with it of its damage. Buff is what burns and heals without a shell.
ENGINE_ENUM(ShellType, Usual = 0, Missile_Med = 1, Missile_SACLOS = 2, IRCM = 3, Buff = 4)
}
