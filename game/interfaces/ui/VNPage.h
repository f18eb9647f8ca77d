#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Screens of the game: each is a set of windows that are laid out together.
ENGINE_ENUM(VNPage, EndBattle = 0, Upgrades = 1, Hangar = 2, BattleLoader = 3, Tree = 4, Shop = 5, Crew = 6,
    Settings = 7, MatchMaker = 8, Tasks = 9, Kit = 10, Donation = 11, Stat = 12, Battle = 13, Rating = 14,
    DailyBonus = 15, Chat = 16, Clan = 17, None = 18, OurGames = 19, Ranks = 20, Map = 21, Social = 22, Mail = 23,
    BattleSlots = 24, CapWebGL = 25, SocialCapWebGL = 26, SelectPlatformCapWebGL = 27)
}
