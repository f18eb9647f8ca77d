/*
 * Runs the player's own productions: goods ordered now and fetched later, buffs for a limited
 * time, and mines that pay daily. Asked finds the production in the game's options, while
 * Productions::Progress gives the player's state of it, which the handlers read and change in
 * place. An order goes through two requests: StartExchange takes the price and notes when it is
 * ready, and TakeGoods hands it over and frees the production for the next order.
 */
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/books/Slots.h"
#include "server/books/Time.h"
#include "server/players/Productions.h"
#include "server/requests/Routes.h"

using namespace engine;
using Http::Error;
using KV::CurrencyType;
using KV::DataKey;
using KV::GlobalMapTypeProduct;

namespace server
{

namespace
{

// The Productions object lives only for this line, so the result has to refer to the options
// themselves.
const Json& Asked(Exchange& exchange, GlobalMapTypeProduct type)
{
    return Productions(exchange.Books.Content.Options).Get(type, exchange.Whole("id"));
}

// The same three keys serve for a production, for what was paid for it and for a buff's cost.
std::vector<Amount> AmountsOf(const Json& price)
{
    return {{CurrencyType::Exp, price["exp"].Whole()}, {CurrencyType::Gold, price["gold"].Whole()},
        {CurrencyType::Silver, price["silver"].Whole()}};
}

void Pay(Player& player, const Json& price)
{
    for (const Amount& amount : AmountsOf(price))
        player.Pay(amount);
}

void PayBack(Player& player, const Json& price)
{
    for (const Amount& amount : AmountsOf(price))
        player.Earn(amount);
}

void StartExchange(Exchange& exchange)
{
    Player& player = exchange.Player();
    const Json& production = Asked(exchange, GlobalMapTypeProduct::buyingConsumable);
    Json& progress = Productions::Progress(player, production);
    // 0 means that no order is open.
    Require(progress["startTimeReceipt"].Whole() == 0, Error::INDIVIDUAL_PRODUCTION_ALREADY_INSTALLED);
    Pay(player, production);
    // In spite of its key, this is the time when the goods are ready: a duration of 3600 started
    // at 1000 gives 4600.
    progress.Set("startTimeReceipt", exchange.Books.Now + production["duration"].Whole());
    // Kept so that a refund gives back what was really paid, even if the price in the options has
    // changed since.
    progress.Set("paid",
        Json::Object({{"exp", production["exp"]}, {"gold", production["gold"]}, {"silver", production["silver"]}}));
}

/// A paint is made for one vehicle that lacks it. By the time that it is ready, the player may have got it for all that
/// it fits, or sold the others.
bool IsUseless(const Player& player, const Item& item)
{
    // With two vehicles that fit, one lacking the paint is enough to deliver it. If both have it,
    // or none that fits is left, it is useless. Items that are used up are not, however many there
    // are.
    return item.StaysOwned() && std::ranges::none_of(player.OwnVehicles(), [&](int vehicle) {
        return item.Fits(vehicle) && player.StockOf(vehicle, item.Id) == 0;
    });
}

/// The paint whose place it takes stays the vehicle's.
void DeliverPaint(Vehicle vehicle, const Item& paint)
{
    // IsUseless has made sure that some vehicle lacks the paint, but the one asked for may be
    // another.
    Require(!vehicle.Has(paint.Id));
    // The 0 means without an end, as in a purchase of an item without a lifetime.
    vehicle.AddUnused(paint, 0);
    vehicle.Install(
        paint.Id, paint.SlotType == KV::ConsumableSlotType::Camouflages ? KV::SlotId::Camouflage : KV::SlotId::Decal);
}

/// Adds items to the slot that already holds them, or else to a free slot of their type.
void Deliver(Vehicle vehicle, const Item& item, int count)
{
    if (item.StaysOwned())
        return DeliverPaint(vehicle, item);
    std::optional<int> slot = vehicle.SlotOf(item.Id);
    // Slots are numbered from 0 without gaps, and the first number without a type ends the search.
    // It doesn't start at all if the item already has a slot.
    for (int free = 0; !slot && Slots::TypeOf(free) != KV::ConsumableSlotType::None; ++free)
        if (Slots::TypeOf(free) == item.SlotType && vehicle.ItemIn(free) == 0)
            slot = free;
    Require(slot.has_value());
    // A free slot counts 0, so this sum is right in both cases.
    vehicle.Put(*slot, item, vehicle.CountIn(*slot) + count);
}

void TakeGoods(Exchange& exchange)
{
    const Catalogue& goods = exchange.Books.Content.Goods;
    Player& player = exchange.Player();
    const Json& production = Asked(exchange, GlobalMapTypeProduct::buyingConsumable);
    Json& progress = Productions::Progress(player, production);
    int64_t ready = progress["startTimeReceipt"].Whole();
    // No open order and one not ready yet give different errors. An order can be fetched from the
    // very second it is ready.
    Require(ready != 0, Error::INDIVIDUAL_PRODUCTION_AWARD_RECEIVED);
    Require(ready <= exchange.Books.Now, Error::INDIVIDUAL_PRODUCTION_RECEIVING_NOT_ALLOWED);

    // The order is closed here for all the ways out below: money, a refund or goods.
    progress.Set("startTimeReceipt", 0);
    if (const Json& money = production["award"]; money.IsObject())
        return player.Earn(Amount(money));
    const Item* item = goods.FindItem(production["consumableId"].Int());
    if (item && IsUseless(player, *item))
        return PayBack(player, progress["paid"].IsObject() ? progress["paid"] : production);   // older orders lack it
    // The vehicle is read only now, as money and refunds need none.
    int vehicle = exchange.Whole("tankId");
    Require(player.Owns(vehicle));
    const Json& shells = production["ammunition"];
    if (shells.IsObject())
    {
        // Any currency other than "silver" means golden shells.
        int kind = shells["currency"].Text() == "silver" ? Item::SilverShells : Item::GoldShells;
        player.VehicleToChange(vehicle).AddShells(goods, kind, shells["value"].Number());
    }
    else
    {
        Require(item && item->Fits(vehicle));
        Deliver(player.VehicleToChange(vehicle), *item, production["amount"].Int());
    }
}

const Json& PriceOfBuff(const Books& books, int id)
{
    for (const Json& buff : books.Content.Options["TavroData"]["buffs"].Items())
        if (buff["id"].Int() == id && buff["levels"].Count() > 0)
            return buff["levels"].Items().front()["unlockCost"];
    throw Refusal{Error::INDIVIDUAL_PRODUCTION_NOT_FOUND};
}

/// The effect ends at "cooldown", the pause after it at "deathTime".
void BuyBuff(Exchange& exchange)
{
    const Books& books = exchange.Books;
    Player& player = exchange.Player();
    const Json& production = Asked(exchange, GlobalMapTypeProduct::buyingBuff);
    Json& progress = Productions::Progress(player, production);
    // A new one can be bought once the pause is over, not when the effect ends. Bought at 1000
    // with a duration of 600 and a timeout of 300, the effect ends at 1600 and the next purchase
    // is possible from 1900.
    Require(progress["deathTime"].Whole() <= books.Now, Error::INDIVIDUAL_PRODUCTION_ALREADY_INSTALLED);
    Pay(player, PriceOfBuff(books, production["buffId"].Int()));
    int64_t end = books.Now + production["duration"].Whole();
    progress.Set("cooldown", end);
    progress.Set("deathTime", end + production["timeout"].Whole());
}

/// A mine pays once in each 24 hours of its time. The client's card follows the same rule.
void TakeIncome(Exchange& exchange)
{
    const Books& books = exchange.Books;
    Player& player = exchange.Player();
    const Json& mine = Asked(exchange, GlobalMapTypeProduct::currencyMine);
    Json& progress = Productions::Progress(player, mine);
    int64_t end = progress["deathTime"].Whole();
    Require(end > books.Now, Error::INDIVIDUAL_PRODUCTION_NOT_FOUND);
    // Numbers the days from the mine's start, not from midnight. After a take in hour 23, which is
    // day 0, hour 25 is day 1 and pays again, though only two hours have passed.
    auto dayOf = [start = end - mine["duration"].Whole()](int64_t time) { return (time - start) / Day; };
    int64_t lastTake = progress["lastGetTime"].Whole();
    Require(lastTake == 0 || dayOf(lastTake) < dayOf(books.Now), Error::INDIVIDUAL_PRODUCTION_AWARD_RECEIVED);

    // One award is paid however many days have gone by since the last take; missed days aren't
    // made up.
    player.Earn(Amount(mine["award"]));
    progress.Set("lastGetTime", books.Now);
}

}

void AddProductionRequests(Routes& routes)
{
    routes.Add(DataKey::BuyingConsumGet, StartExchange);
    routes.Add(DataKey::BuyingConsumApply, TakeGoods);
    routes.Add(DataKey::BuffGet, BuyBuff);
    routes.Add(DataKey::CurrencyMine, TakeIncome);
}

}
