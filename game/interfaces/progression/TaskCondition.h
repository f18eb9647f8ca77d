/*
 * Tells whether a task may be fulfilled over any battles or within one.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(TaskCondition, AnyBattles = 0, OneBattle = 1)
}
