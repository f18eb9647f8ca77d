#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the showroom shows: the selected vehicle, or one that the player looks at in shop and research tree.
ENGINE_ENUM(ViewType, Own = 0, Store = 1)
}
