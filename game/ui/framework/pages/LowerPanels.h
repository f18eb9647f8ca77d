#pragma once

#include "game/interfaces/ui/VNPage.h"

namespace KV
{
/// What a page does with the hangar's strip of cards, its consumable slots and the battle button.
enum class LowerPanels
{
    Shown,
    Shop,   // slots and buttons are hidden, the strip lists goods
    Hidden,
    Unchanged,   // the page is an overlay on another page
};

constexpr LowerPanels LowerPanelsOn(VNPage page)
{
    using enum VNPage;
    if (page == Hangar)
        return LowerPanels::Shown;
    if (page == Shop || page == Upgrades)
        return LowerPanels::Shop;
    for (VNPage fullScreen : {Tree, Settings, MatchMaker, Tasks, Donation, Stat, Rating, DailyBonus, Chat, Clan,
             OurGames, Ranks, Map, Social, BattleSlots})
        if (page == fullScreen)
            return LowerPanels::Hidden;
    return LowerPanels::Unchanged;
}
}
