/*
 * Buys, sells and installs what goes on a vehicle: shells, consumables, camouflages and decals.
 * ReadLines checks the request's lines against the vehicle, the handler applies them to the
 * Vehicle one by one, and a Bill gathers the money on the way. The handlers that buy must call
 * Settle after the last line, for nothing is paid or earned before. Installing needs no Bill, as
 * it only places what the vehicle already has.
 */
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/books/Offers.h"
#include "server/books/Slots.h"
#include "server/clans/Clan.h"
#include "server/requests/Routes.h"

using namespace engine;
using KV::ConsumableSlotType;
using KV::DataKey;

namespace server
{

namespace
{

// Bounds the count of a single line, bought or sold.
constexpr int MostAtOnce = 10'000;
constexpr size_t MostLines = 32;

/// One line of a request: an item, where it goes, and how many.
struct Line
{
    // Refers to the catalogue's item without copying it, so a Line is valid only as long as the
    // catalogue.
    const Item& Thing;
    int Slot;
    int Count;   // above 0 to buy, below 0 to sell, 0 to install
};

/// The lines of the request. Refused when one doesn't fit the vehicle or the slot.
std::vector<Line> ReadLines(Exchange& exchange, int vehicle)
{
    std::vector<Line> lines;
    const Json document = exchange.Document("json");
    for (const Json& entry : document.Items())
    {
        const Item* item = exchange.Books.Content.Goods.FindItem(entry["consumableId"].Int());
        int slot = entry["slotId"].Int(-1), count = entry["count"].Int();
        // A line without a slot reads as -1 and must pass the same test of the slot's type.
        Require(item && item->Fits(vehicle) && Slots::TypeOf(slot) == item->SlotType);
        // Consumables may go to any slot of their type, but each kind of shell has one slot of its
        // own.
        Require(item->SlotType != KV::ConsumableSlotType::Ammunition || slot == item->ShellSlot());
        // The size is tested before the line is added: 32 lines pass, the 33rd is refused.
        Require(count >= -MostAtOnce && count <= MostAtOnce && lines.size() < MostLines);
        lines.push_back({*item, slot, count});
    }
    Require(!lines.empty());
    return lines;
}

Vehicle AskedVehicle(Exchange& exchange)
{
    int id = exchange.Whole("unitId");
    Require(exchange.Player().Owns(id));
    return exchange.Player().VehicleToChange(id);
}

// 0 means without an end. A lifetime of 3600 bought at 1000 ends at 4600.
int64_t EndOf(const Item& item, int64_t now) { return item.Lifetime > 0 ? now + item.Lifetime : 0; }

/// Sums up a request's costs and refunds, so that only the net amount must be covered.
class Bill
{
public:
    Bill(Exchange& exchange, int vehicle)
        : m_books(exchange.Books),
          m_player(exchange.Player()),
          m_offers(m_books, m_player),
          m_vehicle(vehicle)
    {
    }

    void Buy(const Item& item, int count)
    {
        // An item without a price for this vehicle can't be bought. In Sell the same case is no
        // error; it just brings nothing.
        const Item::Price* price = item.PriceFor(m_vehicle);
        Require(price && item.IsForSale && (!item.IsForClans || HasClanItem(item)));
        Add(m_offers.ItemPrice(item.Id, price->Buy) * count);
    }

    void Sell(const Item& item, int count)
    {
        if (const Item::Price* price = item.PriceFor(m_vehicle))
            Add(price->Sell * -count);
    }

    void Settle()
    {
        // Each currency is settled by itself. Selling 5 pieces at 100 and buying one for 800 in
        // the same currency gives -500 + 800 = 300 to pay. A sum below 0 is a gain, so its sign is
        // turned for Earn.
        for (const auto& [currency, sum] : m_sums)
            if (sum > 0)
                m_player.Pay({currency, sum});
            else
                m_player.Earn({currency, -sum});
    }

private:
    bool HasClanItem(const Item& item)
    {
        // The outer optional tells whether the clan was looked up, the inner one whether there is
        // one. A player without a clan is thus looked up only once too.
        if (!m_clan)
            m_clan = Clan::Of(m_books, m_player.Id());
        return *m_clan && (*m_clan)->Sells(item.Id);
    }

    // Costs are added as positive values and refunds as negative ones.
    void Add(const Amount& amount) { m_sums[amount.Currency] += amount.Value; }

    Books& m_books;
    Player& m_player;
    // Must stay below m_books and m_player: members are initialised in this order, and the offers
    // are built from both.
    Offers m_offers;
    int m_vehicle;
    std::optional<std::optional<Clan>> m_clan;   // loaded once, for the first item that only clans have
    std::map<KV::CurrencyType, int64_t> m_sums;
};

void SellLine(Vehicle& vehicle, const Line& line, Bill& bill)
{
    // The count is negative here. With 7 in the slot, -3 leaves 4, while -8 is refused.
    int left = vehicle.CountIn(line.Slot) + line.Count;
    Require(vehicle.ItemIn(line.Slot) == line.Thing.Id && left >= 0);
    bill.Sell(line.Thing, -line.Count);
    vehicle.SetCount(line.Slot, left);
}

/// Returns whether another item was displaced from the slot and sold.
bool BuyLine(const Books& books, Vehicle& vehicle, const Line& line, Bill& bill)
{
    const Catalogue& goods = books.Content.Goods;
    bool isSame = vehicle.ItemIn(line.Slot) == line.Thing.Id;
    // The new total of the slot: 5 more on top of 10 of the same item make 15, but after another
    // item just 5. The limit for shells applies to this total, the price below only to the 5.
    int count = line.Count + (isSame ? vehicle.CountIn(line.Slot) : 0);
    if (line.Thing.SlotType == ConsumableSlotType::Ammunition)
        Require(count <= goods.GetVehicle(vehicle.Id()).MostShells(line.Thing));

    const Item* old = isSame ? nullptr : goods.FindItem(vehicle.ItemIn(line.Slot));
    // The displaced item is sold with its whole count, which must be read before Put fills the
    // slot anew.
    if (old)
        bill.Sell(*old, vehicle.CountIn(line.Slot));
    bill.Buy(line.Thing, line.Count);
    vehicle.Put(line.Slot, line.Thing, count, EndOf(line.Thing, books.Now));
    return old != nullptr;
}

void BuyOrSell(Exchange& exchange)
{
    Vehicle vehicle = AskedVehicle(exchange);
    Bill bill(exchange, vehicle.Id());
    bool isAnyReplaced = false;
    for (const Line& line : ReadLines(exchange, vehicle.Id()))
    {
        // Paints are bought through BuyPaint, and a count of 0 belongs to Install.
        Require(!line.Thing.StaysOwned() && line.Count != 0);
        if (line.Count < 0)
            SellLine(vehicle, line, bill);
        else if (BuyLine(exchange.Books, vehicle, line, bill))
            isAnyReplaced = true;
    }
    // Settled after all lines, so what a later line sells can help to pay for an earlier one.
    bill.Settle();
    if (!isAnyReplaced)
        exchange.Player().LeaveOutOfChanges("Tavro");   // the client changes plain amounts by itself
}

/// Camouflages and decals stay with the vehicle when another one takes their place.
void BuyPaint(Exchange& exchange, ConsumableSlotType type)
{
    Vehicle vehicle = AskedVehicle(exchange);
    Bill bill(exchange, vehicle.Id());
    for (const Line& line : ReadLines(exchange, vehicle.Id()))
    {
        // The vehicle is asked anew for each line, so a paint listed twice is refused at its
        // second line.
        Require(line.Thing.SlotType == type && line.Count == 1 && !vehicle.Has(line.Thing.Id));
        bill.Buy(line.Thing, 1);
        // The paint must belong to the vehicle before it can be installed from there.
        vehicle.AddUnused(line.Thing, EndOf(line.Thing, exchange.Books.Now));
        vehicle.Install(line.Thing.Id, line.Slot);
    }
    bill.Settle();
}

void BuyCamouflage(Exchange& exchange) { BuyPaint(exchange, ConsumableSlotType::Camouflages); }

void BuyDecal(Exchange& exchange) { BuyPaint(exchange, ConsumableSlotType::BodyKits); }

void Install(Exchange& exchange)
{
    Vehicle vehicle = AskedVehicle(exchange);
    for (const Line& line : ReadLines(exchange, vehicle.Id()))
    {
        // A count of 0 marks a line that only installs, so one meant to buy or sell isn't taken
        // for it.
        Require(line.Count == 0 && vehicle.Has(line.Thing.Id));
        vehicle.Install(line.Thing.Id, line.Slot);
    }
}

/// Auto-refill can be switched off only for consumables. Silver shells are always refilled, golden ones never.
void SetAutoRefill(Exchange& exchange)
{
    Vehicle vehicle = AskedVehicle(exchange);
    const Json document = exchange.Document("json");
    // Entries of other slot types are passed over, not refused, so the client may send its whole
    // list.
    for (const Json& entry : document.Items())
        if (ConsumableSlotType(entry["slotType"].Int()) == ConsumableSlotType::Consumables)
            vehicle.SetRefill(entry["autoRefill"].Bool());
    exchange.Player().LeaveOutOfChanges("Tavro");
}

}

// Install serves three keys, as the slot's type is already checked for each line in ReadLines.
void AddItemRequests(Routes& routes)
{
    routes.Add(DataKey::BuyConsumable, BuyOrSell);
    routes.Add(DataKey::BuyCamouflage, BuyCamouflage);
    routes.Add(DataKey::BuyDecal, BuyDecal);
    routes.Add(DataKey::InstallCamouflage, Install);
    routes.Add(DataKey::InstallDecal, Install);
    routes.Add(DataKey::InstallConsumable, Install);
    routes.Add(DataKey::AutoRefill, SetAutoRefill);
}

}
