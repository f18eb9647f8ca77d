#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Whether an item acts on the vehicle or on the shells it carries.
ENGINE_ENUM(ConsumableType, None = 0, VehicleChanger = 4, ShellChanger = 5)
}
