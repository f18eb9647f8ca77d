/*
 * Builds the tables of vehicles and items from one JSON document in the constructor and afterwards
 * only looks them up by id. The modules are read first, because ReadVehicle needs their types to
 * find the upgrade prices. Some values are derived while reading, such as the damage per second
 * and speed from which BattleTotals sets its limits. The order of an item's prices is kept, since
 * its methods depend on it.
 */
#include "server/books/Catalogue.h"

#include "game/core/values/Setting.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "server/books/Slots.h"
#include "server/books/Time.h"

using namespace engine;

namespace server
{

namespace
{

std::vector<int> Numbers(const Json& list)
{
    std::vector<int> numbers;
    for (const Json& entry : list.Items())
        numbers.push_back(entry.Int());
    return numbers;
}

// The pointer leads into the map itself, so it is valid as long as the catalogue lives, and
// callers must not keep it longer.
template<class T> const T* Find(const std::map<int, T>& all, int id)
{
    auto found = all.find(id);
    return found == all.end() ? nullptr : &found->second;
}

// Takes the greatest maximum if a setting is listed more than once, and 0 if it is absent.
double HighestOf(const Json& vehicle, KV::Setting setting)
{
    double highest = 0;
    for (const Json& entry : vehicle["settings"].Items())
        if (entry["setting"].Int(-1) == int(setting))
            highest = std::max(highest, entry["value"]["max"].Number());
    return highest;
}

double DamagePerSecondOf(const Json& vehicle)
{
    // A shot uses at least one shell, so a vehicle without this setting doesn't end up with a
    // damage of 0.
    const double shellsOfShot = std::max(1.0, HighestOf(vehicle, KV::Setting::Spending));
    // RPM counts by the minute, hence the 60: a damage of 50, 2 shells and an RPM of 120 give 50 *
    // 2 * 120 / 60 = 200.
    return HighestOf(vehicle, KV::Setting::Damage) * shellsOfShot * HighestOf(vehicle, KV::Setting::RPM) / 60;
}

}

int VehicleModel::MostShells(const Item& shells) const { return shells.IsGolden() ? MaxGoldShells : MaxSilverShells; }

bool Item::Fits(int vehicle) const { return std::ranges::find(Vehicles, vehicle) != Vehicles.end(); }

const Item::Price* Item::PriceFor(int vehicle) const
{
    for (auto price = Prices.rbegin(); price != Prices.rend(); ++price)
        if (std::ranges::find(price->Vehicles, vehicle) != price->Vehicles.end())
            return &*price;
    return nullptr;
}

// The first price alone decides, whichever vehicles it names. An item without prices isn't golden.
bool Item::IsGolden() const { return !Prices.empty() && Prices.front().Buy.Currency == KV::CurrencyType::Gold; }

int Item::ShellSlot() const { return IsGolden() ? Slots::GoldShells : Slots::SilverShells; }

bool Item::StaysOwned() const { return KV::IsPaint(SlotType); }

Catalogue::Catalogue(const Json& tavroData)
{
    ReadModules(tavroData["tankModulesInfo"].Items().at(0));
    for (const Json& vehicle : tavroData["tavro"].Items())
        ReadVehicle(vehicle);
    for (const Json& item : tavroData["consumables"].Items())
        ReadItem(item);
}

const VehicleModel* Catalogue::FindVehicle(int id) const { return Find(m_vehicles, id); }

const Item* Catalogue::FindItem(int id) const { return Find(m_items, id); }

void Catalogue::ReadModules(const Json& modules)
{
    for (const Json& price : modules["speedupPrices"].Items())
        m_speedupPrices.push_back(price.Whole());
    for (const Json& minutes : modules["inventionTime"].Items())
        m_researchSeconds.push_back(int64_t(minutes.Number() * 60));
    for (const auto& [key, module] : modules.Members())
        if (key.ends_with("Info"))
            m_modules.push_back(Parse<KV::ModuleType>(module["type"].Text()).value());
}

void Catalogue::ReadVehicle(const Json& json)
{
    VehicleModel model{
        .Id = json["id"].Int(),
        .FirstStatus = KV::Status(json["status"].Int()),
        .Price = Amount(json["price"]),
        .SellPrice = Amount(json["sellPrice"]),
        .ResearchPrice = Amount(json["researchPrice"]),
        .Unlocks = Numbers(json["unlockUnits"]),
        .MaxSilverShells = json["maxSilverShells"].Int(),
        .MaxGoldShells = json["maxGoldShells"].Int(),
        .DamagePerSecond = DamagePerSecondOf(json),
        .Speed = HighestOf(json, KV::Setting::MovingSpeed),
        .Multipliers = json["multipliers"],
    };
    for (KV::ModuleType module : m_modules)
    {
        // The key starts with a small letter: a module named "Engine" would have its prices under
        // "engineUpgrades".
        std::string key = NameOf(module) + "Upgrades";
        key[0] = char(std::tolower(key[0]));
        for (const Json& level : json[key].Items())
            model.UpgradePrices[module].push_back(level["price"].Whole());
    }
    // If an id occurs twice, the first entry stays, as emplace doesn't replace. The same holds for
    // items.
    m_vehicles.emplace(model.Id, std::move(model));
}

void Catalogue::ReadItem(const Json& json)
{
    Item item{
        .Id = json["id"].Int(),
        .SlotType = KV::ConsumableSlotType(json["slotType"].Int()),
        .Vehicles = Numbers(json["units"]),
        .Lifetime = int64_t(json["lifetime"].Number() * Hour),
        .IsForSale = !json["isHidden"].Bool() && !json["isComingSoon"].Bool(),
        .IsForClans = json["isClansOnly"].Bool(),
    };
    // Keep the order of the list: PriceFor prefers the last match, while IsGolden looks at the
    // first price.
    for (const Json& price : json["prices"].Items())
        item.Prices.push_back({Numbers(price["units"]), Amount(price["price"]), Amount(price["sellPrice"])});
    m_items.emplace(item.Id, std::move(item));
}

}
