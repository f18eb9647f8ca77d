/*
 * The span of time that a leaderboard covers.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(RatingPeriod, AllTime = 0, Week = 1, Month = 2, Year = 3)
}
