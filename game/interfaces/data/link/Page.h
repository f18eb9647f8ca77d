#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Pages of the game's web site.
ENGINE_ENUM(Page, ClanInfo = 0, ClanSearch = 1, Statistics = 2, Shop = 3, ClanContribution = 4, Support = 5)
}
