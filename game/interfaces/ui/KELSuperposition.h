#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// How a view's new animation combines with its running ones: it waits, plays alongside, or stops them.
ENGINE_ENUM(KELSuperposition, Stack = 0, Merge = 1, Break = 2)
}
