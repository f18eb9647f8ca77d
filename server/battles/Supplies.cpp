/*
 * Settles the use of shells and supplies in a battle against the stock of the cars and the
 * player's money. Resupply first takes the fired shells from the driven cars, since the filling
 * that follows measures what is missing by the stock. Other supplies are deducted and replaced
 * last, with the money that is left. Every purchase goes through Buy, which pays at once and adds
 * the cost to the bill of its kind.
 */
#include "server/battles/Supplies.h"

#include "server/clans/Clan.h"

using KV::ConsumableSlotType;

namespace server
{

namespace
{

/// Buys up to `count` pieces and returns how many were bought.
int Buy(Player& player, const Item& item, int vehicle, int count, Spending::Bill& bill)
{
    const Item::Price* price = item.PriceFor(vehicle);
    if (!price)
        return 0;
    // A free item must not be divided by its price, so all pieces are affordable. With a balance
    // of 250 and a price of 100, 2 of 5 pieces are bought.
    int64_t affordable = price->Buy.Value > 0 ? player.Balance(price->Buy.Currency) / price->Buy.Value : count;
    // The smaller number is taken in 64 bits before the cast, as a large balance may not fit an
    // int.
    int bought = int(std::min<int64_t>(count, affordable));
    Amount cost{price->Buy.Currency, price->Buy.Value * bought};
    player.Pay(cost);
    bill[cost.Currency] += cost.Value;
    return bought;
}

bool IsSoldTo(Books& books, const Player& player, const Item& item)
{
    // The clan is looked up only for items that are for sale and meant for clans; for the others
    // the flag decides alone.
    if (!item.IsForSale || !item.IsForClans)
        return item.IsForSale;
    const std::optional<Clan> clan = Clan::Of(books, player.Id());
    return clan && clan->Sells(item.Id);
}

/// What a battle has used of the item in one slot of a car.
struct Use
{
    const Item& Thing;
    int Slot;
    int Count;

    bool IsShell() const { return Thing.SlotType == ConsumableSlotType::Ammunition; }
};

std::vector<Use> UsesIn(const Catalogue& goods, const BattleTotals& battle, const Vehicle& vehicle)
{
    std::vector<Use> uses;
    for (const auto& [item, count] : battle.Spent(vehicle.Id()))
        if (const std::optional<int> slot = vehicle.SlotOf(item))   // else it was sold before this report arrived
            uses.push_back({goods.GetItem(item), *slot, std::min(count, vehicle.CountIn(*slot))});
    return uses;
}

void TakeShells(const Catalogue& goods, const BattleTotals& battle, Vehicle vehicle)
{
    for (const Use& use : UsesIn(goods, battle, vehicle))
        if (use.IsShell())
            vehicle.SetCount(use.Slot, vehicle.CountIn(use.Slot) - use.Count);
}

void FillWithLeadShells(const Catalogue& goods, Player& player, int id, Spending::Bill& bill)
{
    const VehicleModel* model = goods.FindVehicle(id);
    // Counts as 0 for a car that the player has sold or the catalogue lacks. It is negative when
    // the stock exceeds the maximum, which the next check also covers.
    const int missing = model && player.Owns(id) ? model->MaxSilverShells - player.StockOf(id, Item::SilverShells) : 0;
    if (missing <= 0)
        return;
    const Item& lead = goods.GetItem(Item::SilverShells);
    Vehicle vehicle = player.VehicleToChange(id);
    // Buy may return less than is missing: with a maximum of 100, a stock of 60 and money for 25,
    // the car ends up with 85.
    vehicle.Put(lead.ShellSlot(), lead, vehicle.CountIn(lead.ShellSlot()) + Buy(player, lead, id, missing, bill));
}

void ReplaceSupplies(Books& books, const BattleTotals& battle, Player& player, int id, Spending::Bill& bill)
{
    Vehicle vehicle = player.VehicleToChange(id);
    for (const Use& use : UsesIn(books.Content.Goods, battle, vehicle))
    {
        if (use.IsShell())
            continue;
        const bool refills = vehicle.Refills(use.Slot) && IsSoldTo(books, player, use.Thing);
        const int bought = refills ? Buy(player, use.Thing, id, use.Count, bill) : 0;
        // The used pieces go even if none can be bought. Of 5 pieces, with 2 used and 1 bought, 4
        // remain.
        vehicle.SetCount(use.Slot, vehicle.CountIn(use.Slot) - use.Count + bought);
    }
}

}

Spending Resupply(Books& books, Player& player, const BattleTotals& battle)
{
    const Catalogue& goods = books.Content.Goods;
    const std::vector<int> driven = battle.Vehicles();
    Spending spending;
    for (int id : driven)
        TakeShells(goods, battle, player.VehicleToChange(id));
    // The driven cars come up again among the owned ones, but by then they lack nothing or the
    // money doesn't buy another piece, so nothing is bought twice.
    for (const std::vector<int>& cars : {driven, player.OwnVehicles()})
        for (int id : cars)
            FillWithLeadShells(goods, player, id, spending.Shells);
    for (int id : driven)
        ReplaceSupplies(books, battle, player, id, spending.Consumables);
    return spending;
}

}
