#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the local saves hold. Nothing is ever saved under the two that concern a password.
ENGINE_ENUM(SaveKey, None = 0, Login, Unit, Weapon, Password, Battles, Victories, RememberPassword, Credits, Experience,
    ItemShop, Status, Crew, Expa)
}
