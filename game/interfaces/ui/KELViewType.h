#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kind of a view.
ENGINE_ENUM(KELViewType, Root = 0, Window = 1, Item = 2)
}
