/*
 * Handles researching, buying, selling and upgrading vehicles, and buying slots for them. A
 * vehicle goes from Unlocked through Examined to Bought, and a sale takes it back to Examined.
 * Handlers that act on a vehicle first fetch it through Asked, which ties each step to the status
 * it starts from, so a repeated purchase or sale is refused. The two module handlers share
 * Upgrade, which gathers and checks what both need.
 */
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/books/Offers.h"
#include "server/books/Time.h"
#include "server/requests/Routes.h"

using namespace engine;
using KV::CurrencyType;
using KV::DataKey;
using KV::Status;

namespace server
{

namespace
{

/// Returns the vehicle that the request names. Refused unless it has this status for the player.
const VehicleModel& Asked(Exchange& exchange, Status status)
{
    const VehicleModel* model = exchange.Books.Content.Goods.FindVehicle(exchange.Whole("unitId"));
    Require(model && exchange.Player().StatusOf(*model) == status);
    return *model;
}

/// Researches the vehicle and unlocks its successors. The client still sends its own unlock requests for those.
void Research(Exchange& exchange)
{
    const Books& books = exchange.Books;
    Player& player = exchange.Player();
    const VehicleModel& model = Asked(exchange, Status::Unlocked);
    player.Pay(Offers(books, player).ResearchPrice(model.Id, model.ResearchPrice));
    player.SetStatus(model.Id, Status::Examined);
    player.UnlockSuccessors(model, books.Content.Goods);
    // The client's unlock request follows, and TellVehicles answers that one with the vehicles.
    player.LeaveOutOfChanges("Tavro");
}

void TellVehicles(Exchange& exchange) { exchange.Player().Change("Tavro"); }

void Buy(Exchange& exchange)
{
    const Books& books = exchange.Books;
    Player& player = exchange.Player();
    const VehicleModel& model = Asked(exchange, Status::Examined);
    // Needs a free slot: with 3 slots, a player who has 3 vehicles is refused.
    Require(int(player.OwnVehicles().size()) < player["TavroSlots"].Int());
    player.Pay(Offers(books, player).VehiclePrice(model.Id, model.Price));
    player.SetStatus(model.Id, Status::Bought);
    if (exchange.Whole("fillClip") == 1)
        player.VehicleToChange(model.Id).AddShells(books.Content.Goods, Item::SilverShells);
}

/// Modules, paints, wheels and body parts are kept in case the vehicle is bought again.
void Sell(Exchange& exchange)
{
    const Catalogue& goods = exchange.Books.Content.Goods;
    Player& player = exchange.Player();
    const VehicleModel& model = Asked(exchange, Status::Bought);
    // The last vehicle can't be sold, which also guarantees a successor for CurrentTank below.
    Require(player.OwnVehicles().size() > 1);
    player.Earn(model.SellPrice);

    Vehicle vehicle = player.VehicleToChange(model.Id);
    // The predicate pays as well as decides. An entry that outlasts the sale stays unpaid; any
    // other is removed, and earns its sell price times its count. Unknown items and those without
    // a price for this vehicle are removed for nothing.
    std::erase_if(vehicle.Edit().At("consumables").Items(), [&](const Json& entry) {
        const Item* item = goods.FindItem(entry["id"].Int());
        if (item && KV::OutlastsSale(item->SlotType))
            return false;
        if (const Item::Price* price = item ? item->PriceFor(model.Id) : nullptr)
            player.Earn(price->Sell * entry["count"].Int());
        return true;
    });
    // Examined rather than Unlocked, so buying it again needs no new research. This comes before
    // the choice of a new current vehicle, so that the sold one is no longer among the player's
    // own.
    player.SetStatus(model.Id, Status::Examined);
    if (player["CurrentTank"].Int() == model.Id)
        player.Change("CurrentTank") = player.OwnVehicles().front();
}

void BuySlot(Exchange& exchange)
{
    Player& player = exchange.Player();
    const Json& rules = exchange.Books.Content.Options["TavroSlots"];
    int slots = player["TavroSlots"].Int();
    const int ofKits = int(player["DisabledInnaps"].Count());   // each bought kit has brought a place of its own
    // Index of the next slot for sale. With 3 at the start, 6 now and 1 of them from a kit, it is
    // 2, the third price. A negative result turns into a huge unsigned number and fails the check
    // below.
    size_t next = slots - rules["startAmount"].Int() - ofKits;
    Require(next < rules["slots"].Count());
    player.Pay({CurrencyType::Gold, rules["slots"].Items()[next]["price"]["value"].Whole()});
    player.Change("TavroSlots") = slots + 1;
}

/// The module that an upgrade or speed-up request refers to.
struct Upgrade
{
    explicit Upgrade(Exchange& exchange)
        : Model(Asked(exchange, Status::Bought)),
          Module(Parse<KV::ModuleType>(exchange.Text("module")).value_or(KV::ModuleType::None)),
          Record(exchange.Player().VehicleToChange(Model.Id).Edit()),
          Level(Record["moduleLevels"][NameOf(Module)].Int())
    {
        auto prices = Model.UpgradePrices.find(Module);
        // With 3 prices, levels 0 to 2 can be upgraded and level 3 is the highest. The check also
        // keeps the index below within the list.
        Require(prices != Model.UpgradePrices.end() && Level < int(prices->second.size()));
        Price = prices->second[Level];
    }

    bool IsWaiting() const { return Record["awaitedModule"].Text() == NameOf(Module); }

    // Members are initialised in the order of declaration, and that order matters: Record needs
    // Model, and Level needs both Module and Record.
    const VehicleModel& Model;
    KV::ModuleType Module;
    Json& Record;
    int Level;   // the present one; that of the first upgrade is 0
    int64_t Price;
};

void UpgradeModule(Exchange& exchange)
{
    const Books& books = exchange.Books;
    Upgrade upgrade(exchange);
    // One module at a time: a vehicle that still awaits one can't start another.
    Require(upgrade.Record["awaitedModule"].Text() == NameOf(KV::ModuleType::None));
    exchange.Player().Pay({CurrencyType::Silver, upgrade.Price});
    upgrade.Record.Set("awaitedModule", NameOf(upgrade.Module));
    upgrade.Record.Set(
        "moduleReadyTime", GameTime(books.Now) + books.Content.Goods.ResearchSeconds().at(upgrade.Level));
}

/// The price is proportional to the remaining time. It falls each second, so the player pays the one that he saw.
void SpeedUpModule(Exchange& exchange)
{
    const Books& books = exchange.Books;
    Upgrade upgrade(exchange);
    Require(upgrade.IsWaiting());
    // At least 1, as it is the divisor below.
    const int64_t whole = std::max<int64_t>(1, books.Content.Goods.ResearchSeconds().at(upgrade.Level));
    const int64_t left = upgrade.Record["moduleReadyTime"].Whole() - GameTime(books.Now);
    const int64_t priceOfWhole = books.Content.Goods.SpeedupPrices().at(upgrade.Level);
    auto priceOf = [=](int64_t seconds) {
        // Rounds up. At 10 gold for 3,600 seconds, 1,800 left cost 5 and 1,801 cost 6. With no
        // time left the price is still 1, due to the max below.
        const int64_t roundedUp = (priceOfWhole * std::clamp<int64_t>(seconds, 0, whole) + whole - 1) / whole;
        return std::max<int64_t>(1, roundedUp);
    };
    const int64_t seen = exchange.Agreed(CurrencyType::Gold).value_or(priceOf(left));
    // A price outside the range is moved to its nearer end, not refused. If PressDelay were 360 in
    // the example above, 1,800 seconds left would allow 4 to 6 gold, so an agreed 1 would become
    // 4.
    const int64_t price = std::clamp(seen, priceOf(left - PressDelay), priceOf(left + PressDelay));
    exchange.Player().Pay({CurrencyType::Gold, price});
    Vehicle(upgrade.Record).FinishUpgrade();
}

}

void AddVehicleRequests(Routes& routes)
{
    routes.Add(DataKey::ResearchUnit, Research);
    routes.Add(DataKey::UnlockVehicle, TellVehicles);
    routes.Add(DataKey::BuyUnit, Buy);
    routes.Add(DataKey::SellUnit, Sell);
    routes.Add(DataKey::BuyHangarSlot, BuySlot);
    routes.Add(DataKey::UpgradeModule, UpgradeModule);
    routes.Add(DataKey::BoostModule, SpeedUpModule);
}

}
