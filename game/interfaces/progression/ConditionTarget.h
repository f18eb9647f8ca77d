/*
 * Says whom a condition refers to: nobody in particular, the enemy or oneself.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(ConditionTarget, None = 0, Enemy = 1, Self = 2)
}
