#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Effect that a buff shows on the vehicle. Other numbers than the named one are valid.
ENGINE_ENUM(VisualVehicleEffectType, None = -1)
}
