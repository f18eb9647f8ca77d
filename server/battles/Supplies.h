#pragma once

#include "server/Books.h"
#include "server/battles/BattleTotals.h"

namespace server
{

/// What a battle has cost.
struct Spending
{
    using Bill = std::map<KV::CurrencyType, int64_t>;

    Bill Shells{{KV::CurrencyType::Silver, 0}, {KV::CurrencyType::Gold, 0}};
    Bill Consumables = Shells;
};

/// Deducts what the battle has used from its cars and buys it again, as far as the player's money allows. Lead shells
/// come first: each car that he owns is filled up with them, beginning with those of the battle, so that what he
/// couldn't pay after one battle comes after a later one. Hot shells are never bought again. Other supplies are where
/// auto-refill is on and the shop would sell them to him.
Spending Resupply(Books& books, Player& player, const BattleTotals& battle);

}
