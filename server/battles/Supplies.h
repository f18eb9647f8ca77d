#pragma once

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

/// Takes what was fired and used out of the vehicles, and buys it again as far as the player's money reaches:
/// shells always, consumables where the vehicle refills them.
Spending Resupply(Player& player, const BattleTotals& battle, const Catalogue& goods);

}
