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

/// Deducts the used shells and consumables from the vehicles, and rebuys them as far as the player's money allows:
/// shells always, consumables where auto-refill is on and the shop would sell them to him.
Spending Resupply(Books& books, Player& player, const BattleTotals& battle);

}
