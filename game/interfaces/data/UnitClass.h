/*
 * Names a vehicle's three weight classes, numbered 0 to 2.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(UnitClass, Light = 0, Medium = 1, Heavy = 2)
}
