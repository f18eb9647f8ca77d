#pragma once

#include "engine/base/Enum.h"

namespace KV::TacticalExpressions
{
/// How a measured value is compared with the threshold of a condition.
ENGINE_ENUM(Operator, Equals = 0, NotEquals = 1, More = 2, MoreEquals = 3, Less = 4, LessEquals = 5)
}
