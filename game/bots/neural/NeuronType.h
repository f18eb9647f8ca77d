/*
 * Tells neurons and layers apart by role, with None meaning unset.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(NeuronType, None = 0, Input = 1, Hidden = 2, Output = 3, Bias = 4)
}
