#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What happens to the running animations of a view when others begin.
ENGINE_ENUM(KELSuperposition, Stack = 0, Merge = 1, Break = 2)
}
