#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kinds of shell. With the material of what was hit they choose the hit effect.
ENGINE_ENUM(ShellNames, Machine = 0, Shotgun = 1, BigGun = 2, Rocket01 = 3, MachineGun = 4, Lasgun = 5, Rocket02 = 6,
    Railgun01 = 7, Plasmagun = 8, Railgun02 = 9)
}
