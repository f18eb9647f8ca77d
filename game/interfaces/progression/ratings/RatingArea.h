/*
 * The groups of players among whom a leaderboard ranks.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(RatingArea, Clan = 0, World = 1, Country = 2, Region = 3, Friends = 4)
}
