#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The keys of the local saves. Password and RememberPassword are reserved: nothing is saved under them.
ENGINE_ENUM(SaveKey, None = 0, Login, Unit, Weapon, Password, Battles, Victories, RememberPassword, Credits, Experience,
    ItemShop, Status, Crew, Expa)
}
