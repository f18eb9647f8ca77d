/*
 * Grades a daily task; the values rise with the difficulty, from 0 to 2.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(Difficulty, Easy = 0, Normal = 1, Hard = 2)
}
