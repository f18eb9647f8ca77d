#include "server/battles/Supplies.h"

#include "server/clans/Clan.h"

using KV::ConsumableSlotType;

namespace server
{

namespace
{

/// Buys up to `count` pieces and returns how many were bought.
int BuyAgain(Player& player, const Item& item, int vehicle, int count, Spending::Bill& bill)
{
    const Item::Price* price = item.PriceFor(vehicle);
    if (!price)
        return 0;
    int64_t affordable = price->Buy.Value > 0 ? player.Balance(price->Buy.Currency) / price->Buy.Value : count;
    int bought = int(std::min<int64_t>(count, affordable));
    Amount cost{price->Buy.Currency, price->Buy.Value * bought};
    player.Pay(cost);
    bill[cost.Currency] += cost.Value;
    return bought;
}

bool IsSoldTo(Books& books, const Player& player, const Item& item)
{
    if (!item.IsForSale || !item.IsForClans)
        return item.IsForSale;
    const std::optional<Clan> clan = Clan::Of(books, player.Id());
    return clan && clan->Sells(item.Id);
}

}

Spending Resupply(Books& books, Player& player, const BattleTotals& battle)
{
    Spending spending;
    for (int id : battle.Vehicles())
    {
        Vehicle vehicle = player.VehicleToChange(id);
        for (const auto& [itemId, count] : battle.Spent(id))
        {
            const Item& item = books.Content.Goods.GetItem(itemId);
            const std::optional<int> slot = vehicle.SlotOf(itemId);
            if (!slot)
                continue;   // sold before this report arrived
            int had = vehicle.CountIn(*slot);
            int spent = std::min(count, had);
            bool isShell = item.SlotType == ConsumableSlotType::Ammunition;
            // The player can't switch off the refill of shells, so it never spends gold.
            bool refills = isShell ? !item.IsGolden() : vehicle.Refills(*slot) && IsSoldTo(books, player, item);
            int bought =
                refills ? BuyAgain(player, item, id, spent, isShell ? spending.Shells : spending.Consumables) : 0;
            vehicle.SetCount(*slot, had - spent + bought);
        }
    }
    return spending;
}

}
