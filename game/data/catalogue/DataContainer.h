/*
 * Declares the service that holds the catalogue and the sales and writes them onto vehicles and
 * consumables. Reaction replaces this state, and the Apply methods read it. The offer accessors
 * return the maps themselves, so a reference kept by a caller shows the new sales after the next
 * summary. The private Apply methods are const because they change the object passed in and not
 * the service.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/economy/SaleEnd.h"

namespace engine
{
class Json;
}

namespace KV::UnitsDB
{
class Unit;
class UnitsDB;
}

namespace KV
{
class IConsole;
class IGameData;
class ILogger;
class IMainData;
class IProfile;
class VehicleModule;
enum class ModuleType : int;

/// Keeps the game server's catalogue and offers, and joins them with the player's upgrades on each vehicle.
class DataContainer final : public NodeSenderBase, public virtual IDataContainer
{
public:
    engine::Ref<VehicleUpgrades> GetModulesByUnitID(int unitID) const override;
    // Needs a received catalogue. FindBuff is the variant that gives null when the lookup throws.
    UnitsDB::IBuff& GetBuff(int id) const override;
    std::optional<double> ResearchSeconds(int level) const override;
    void ApplyUnit(VehicleHangar& vehicle) override;
    // Camouflages and decals take nothing from the catalogue here, only their sale; the first
    // argument is ignored.
    void ApplyCamouflage(int, ConsumableEntity& entity) override { ApplyDiscount(entity); }
    void ApplyDecal(int, ConsumableEntity& entity) override { ApplyDiscount(entity); }
    void ApplyConsumable(ConsumableEntity& entity) override;

    // The current sales by vehicle or consumable id. Discounts are fractions, end times Unix seconds.
    const engine::OrderedMap<int, float>& UnitOffers() const { return m_unitOffers; }
    const engine::OrderedMap<int, float>& UnitOffersDiscountExp() const { return m_unitOffersDiscountExp; }
    const engine::OrderedMap<int, float>& ConsumableOffers() const { return m_consumableOffers; }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    void AnnounceSlots(const engine::Json& slots);
    void AnnounceDays(const engine::Json& days);
    void ReadOffers();

    // Runs only when the vehicle's unit differs from the catalogue's, unlike ApplyStatus and
    // ApplyModule.
    void ApplyCatalogue(VehicleHangar& vehicle, const engine::Ref<UnitsDB::Unit>& unit) const;
    void ApplyStatus(VehicleHangar& vehicle, const UnitsDB::Unit& unit) const;
    void ApplyModule(VehicleHangar& vehicle, ModuleType type) const;
    void FillLevels(VehicleModule& module, const UnitsDB::Unit& unit) const;
    void ApplyDiscount(ConsumableEntity& entity) const;

    engine::Ref<UnitsDB::UnitsDB> m_unitsDb;   // null until the options arrive
    // ReadOffers fills this map and the next two with the same ids. ApplyUnit relies on that: it
    // looks for the id here and then reads the others without a test.
    engine::OrderedMap<int, float> m_unitOffers;
    engine::OrderedMap<int, float> m_unitOffersDiscountExp;
    engine::OrderedMap<int, SaleEnd> m_unitOffersEnd;
    // One map for consumables, camouflages and decals alike, by entity id.
    engine::OrderedMap<int, float> m_consumableOffers;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IConsole> m_console{engine::Optional};
    engine::Injected<IProfile> m_profile;
    engine::Injected<ILogger> m_logger{"gameData"};
};
}
