#pragma once

#include <map>
#include <vector>

#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "server/books/Amount.h"

namespace server
{

struct Item;

struct VehicleModel
{
    int Id = 0;
    KV::Status FirstStatus = KV::Status::Locked;   // of a player who has no record of it
    Amount Price;
    Amount SellPrice;
    Amount ResearchPrice;
    std::vector<int> Unlocks;
    int MaxSilverShells = 0;
    int MaxGoldShells = 0;
    double DamagePerSecond = 0;   // without upgrades and without a pause to reload
    double Speed = 0;   // in the unit of its settings; an upper bound for metres per second
    std::map<KV::ModuleType, std::vector<int64_t>> UpgradePrices;   // silver, from the first level up
    engine::Json Multipliers;   // its own award table, often empty

    int MostShells(const Item& shells) const;
};

struct Item
{
    static constexpr int SilverShells = 1;
    static constexpr int GoldShells = 2;

    struct Price
    {
        std::vector<int> Vehicles;
        Amount Buy;
        Amount Sell;
    };

    int Id = 0;
    KV::ConsumableSlotType SlotType = KV::ConsumableSlotType::None;
    std::vector<int> Vehicles;
    std::vector<Price> Prices;
    int64_t Lifetime = 0;   // seconds, 0 for ever
    bool IsForSale = true;
    bool IsForClans = false;   // sold to members of clans that have researched it

    bool Fits(int vehicle) const;
    /// The last price that names the vehicle counts. None means that it can't be bought for it.
    const Price* PriceFor(int vehicle) const;
    bool IsGolden() const;
    int ShellSlot() const;   // of shells only
    /// True for camouflages and decals, which a vehicle keeps when they are replaced.
    bool StaysOwned() const;
};

/// All vehicles and items, with their authoritative prices.
class Catalogue
{
public:
    explicit Catalogue(const engine::Json& tavroData);

    /// None for an unknown id. Players may still own what a newer catalogue no longer has.
    const VehicleModel* FindVehicle(int id) const;
    const Item* FindItem(int id) const;
    /// Throw for an unknown id, so that the request fails.
    const VehicleModel& GetVehicle(int id) const { return m_vehicles.at(id); }
    const Item& GetItem(int id) const { return m_items.at(id); }
    const std::map<int, VehicleModel>& Vehicles() const { return m_vehicles; }

    /// One entry for each module level.
    const std::vector<int64_t>& SpeedupPrices() const { return m_speedupPrices; }
    const std::vector<int64_t>& ResearchSeconds() const { return m_researchSeconds; }

private:
    void ReadModules(const engine::Json& modules);
    void ReadVehicle(const engine::Json& json);
    void ReadItem(const engine::Json& json);

    std::map<int, VehicleModel> m_vehicles;
    std::map<int, Item> m_items;
    std::vector<KV::ModuleType> m_modules;
    std::vector<int64_t> m_speedupPrices;
    std::vector<int64_t> m_researchSeconds;
};

}
