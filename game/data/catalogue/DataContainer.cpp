/*
 * Takes the game server's summary apart: it keeps the catalogue and the current sales, and sends
 * the slot prices, daily bonuses and rewards on as events of their own. ApplyUnit then joins
 * catalogue, player upgrades and sales on one hangar vehicle, and ApplyConsumable does the like
 * for a consumable. Both check for the catalogue, so they can run before a summary has come, while
 * GetBuff and ResearchSeconds need one first. Reaction applies nothing to vehicles itself; they
 * show a new summary after their next ApplyUnit.
 */
#include "game/data/catalogue/DataContainer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/VehicleParameter.h"
#include "game/data/catalogue/ReadList.h"
#include "game/data/consumables/ConsumableEntity.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/interfaces/progression/DailyBonus.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DataContainer)

void DataContainer::StepCreate()
{
    m_gameData->AddSubscriber(*this);
    // The console is an optional injection and may be absent; the game data service is required.
    if (m_console)
        m_console->AddSubscriber(*this);
}

void DataContainer::StepDestroy()
{
    if (m_gameData)
        m_gameData->RemoveSubscriber(*this);
    if (m_console)
        m_console->RemoveSubscriber(*this);
}

/// Distributes the parts of the options' summary to the services that keep them.
void DataContainer::Reaction(Message message, Params& parameters)
{
    // The type has to be tested too, because the slots, bonuses and rewards that this class sends
    // out use the same message.
    if (message != Message::ServerDataReceived ||
        PickByValue<ServerDataType>(parameters) != ServerDataType::SummaryData)
        return;
    // Slots and bonuses can throw for an entry of the wrong kind, so each runs under a guard of
    // its own, apart from the catalogue and the offers.
    World::Guard("the hangar slots can't be read", this,
        [&] { AnnounceSlots(PickByName<Message::ServerDataReceived, Json>(parameters, "slots")); });
    // The Slots event has gone out by now, so a receiver that handled it at once still found the
    // previous catalogue here. RewardsData follows after both catalogue and offers are replaced.
    m_unitsDb = PickByValue<UnitsDB::UnitsDB>(parameters);
    ReadOffers();
    World::Guard("the daily bonus can't be read", this,
        [&] { AnnounceDays(PickByName<Message::ServerDataReceived, Json>(parameters, "dailyBonus")); });
    Event(Message::ServerDataReceived, {ServerDataType::RewardsData, PickByValue<CurrencyValue>(parameters)});
}

// An entry without a price counts as 0 gold, so that the prices stay in step with the slots. A bad
// entry throws before the event is sent, and no partial list goes out.
void DataContainer::AnnounceSlots(const Json& slots)
{
    std::vector<Ref<CurrencyValue>> prices;   // one for each slot that can be bought
    for (const Json& slot : slots["slots"].Items())
        prices.push_back(
            New<CurrencyValue>(CurrencyType::Gold, ExtractOrDefault(ObjectOrNull(slot, "slots")["price"], "value", 0)));
    Event(Message::ServerDataReceived, {ServerDataType::Slots, ExtractOrDefault(slots, "startAmount", 0), prices});
}

void DataContainer::AnnounceDays(const Json& days)
{
    std::vector<Ref<IUIDailyBonus>> bonuses;
    for (const Json& day : days.Items())
        bonuses.push_back(New<DailyBonus>(ObjectOrNull(day, "days")));
    Event(Message::ServerDataReceived, {ServerDataType::BonusesData, bonuses});
}

// Rebuilds the sales from nothing, so an offer that is no longer in the summary disappears from
// the maps.
void DataContainer::ReadOffers()
{
    // The server sends percentages: 25 becomes 0.25, and a missing discount becomes 0.
    auto fraction = [](const Json& offer, const char* key) { return ExtractOrDefault(offer, key, 0.f) / 100; };
    m_unitOffers.Clear();
    m_unitOffersDiscountExp.Clear();
    m_unitOffersEnd.Clear();
    for (const Json& offer : GameData::options->vehicleOffersList.Items())
    {
        const int id = ExtractOrDefault(offer, "id", 0);
        m_unitOffers.Set(id, fraction(offer, "discount"));
        m_unitOffersDiscountExp.Set(id, fraction(offer, "discountExp"));
        m_unitOffersEnd.Set(id, SaleEnd(offer));
    }
    m_consumableOffers.Clear();
    // The discount is a whole number here, and only the float divisor keeps the fraction: 15 /
    // 100.f is 0.15, where 15 / 100 would be 0.
    for (const Json& offer : GameData::ConsumableOffers())
        m_consumableOffers.Set(ExtractOrDefault(offer, "id", 0), ExtractOrDefault(offer, "discount", 0) / 100.f);
}

// ApplyStatus and ApplyModule take a null result to mean that the player has no upgrades on the
// vehicle.
Ref<VehicleUpgrades> DataContainer::GetModulesByUnitID(int unitID) const
{
    return m_profile->VehiclesUpgrades().Get(unitID);
}

UnitsDB::IBuff& DataContainer::GetBuff(int id) const { return m_unitsDb->GetBuff(id); }

// Expects a level of 0 or more. With times of 0 and 30 minutes, level 1 gives 1800 seconds and
// level 2, past the end of the table, gives no value.
std::optional<double> DataContainer::ResearchSeconds(int level) const
{
    const std::vector<float>& minutes = m_unitsDb->Modules()->InventionTime();
    return level < int(minutes.size()) ? std::optional(minutes[size_t(level)] * 60.) : std::nullopt;
}

// Turns the exception of a failed lookup into null, for callers that can go on without the buff.
Ref<UnitsDB::IBuff> FindBuff(const IDataContainer& catalogue, int id)
{
    try
    {
        return catalogue.GetBuff(id);
    }
    catch (const std::exception&)
    {
        return {};
    }
}

void DataContainer::ApplyUnit(VehicleHangar& vehicle)
{
    constexpr int placeholderVehicle = 999;   // known to be missing in the catalogue
    int id = vehicle.ID();
    Ref<UnitsDB::Unit> unit = m_unitsDb ? m_unitsDb->GetUnit(id) : nullptr;
    if (!unit)
    {
        if (id == placeholderVehicle)
            m_logger->Log(this, "Unit 999 is not found in server units! Но это нормально ;)");
        else
            m_logger->Error(this, "Unit {0} is not found in server units!", id);
        // Reached for any vehicle while there is no catalogue. The empty unit keeps vehicle.Unit()
        // from being null, and because it differs from the catalogue's unit, a later call that
        // finds the vehicle applies it in full.
        vehicle.SetIsUnderdone(true);
        return vehicle.SetUnit(New<UnitsDB::Unit>());
    }

    if (vehicle.Unit() != unit)   // the catalogue's part only changes with a new catalogue
        ApplyCatalogue(vehicle, unit);
    // Status and modules depend on the player's progress, so they are refreshed at each call.
    // ApplyCatalogue comes before them because it fills the levels that ApplyModule's index points
    // into.
    ApplyStatus(vehicle, *unit);
    for (ModuleType type : m_unitsDb->Modules()->ModulesTypes())
        ApplyModule(vehicle, type);

    const std::vector<int>& doubled = m_profile->DoubleExpVehicles();
    // Set in both cases, so a vehicle that has left the list goes back to 1.
    vehicle.SetExpaFactor(std::ranges::find(doubled, id) != doubled.end() ? 2 : 1);
    if (m_unitOffers.Has(id))
    {
        vehicle.SetSalePercent(m_unitOffers.At(id));
        vehicle.SetSalePercentDiscountExp(m_unitOffersDiscountExp.At(id));
        vehicle.SetSaleEnd(m_unitOffersEnd.At(id));
    }
}

void DataContainer::ApplyCatalogue(VehicleHangar& vehicle, const Ref<UnitsDB::Unit>& unit) const
{
    vehicle.SetUnit(unit);
    vehicle.SetIsUnderdone(unit->IsHidden());
    // The limit is stored under the vehicle's id, since one shell entity serves several vehicles.
    for (const Ref<IConsumableEntity>& shell :
        m_mainData->GetConsumablesBySlotType(ConsumableSlotType::Ammunition, true))
        shell->SetAmountLimit(vehicle.ID(), shell->IsGolden() ? unit->MaxGoldShells() : unit->MaxSilverShells());
    for (ModuleType type : m_unitsDb->Modules()->ModulesTypes())
        FillLevels(vehicle.Modules().Item(type), *unit);
}

// The player's own record wins over the catalogue. Without one, the catalogue's status is used,
// except that Default becomes Examined.
void DataContainer::ApplyStatus(VehicleHangar& vehicle, const UnitsDB::Unit& unit) const
{
    if (Ref<VehicleUpgrades> upgrades = GetModulesByUnitID(vehicle.ID()))
        return vehicle.ChangeStatus(upgrades->Status());
    vehicle.ChangeStatus(unit.Status() == Status::Default ? Status::Examined : unit.Status());
}

void DataContainer::ApplyModule(VehicleHangar& vehicle, ModuleType type) const
{
    Ref<VehicleUpgrades> upgrades = GetModulesByUnitID(vehicle.ID());
    // A stored level of 3 becomes index 2; a vehicle without upgrades gets -1.
    int level = (upgrades ? upgrades->GetModuleLevel(type) : 0) - 1;   // index into the levels; -1 before the first
    ModuleType awaited = upgrades ? upgrades->awaitedModule : ModuleType::None;

    VehicleModule& module = vehicle.Modules().Item(type);
    if (upgrades)
        module.SetLevel(level);
    // While one module is awaited, the others skip this block. When none is awaited, each module
    // passes through it with a remaining time of 0.
    if (awaited == type || awaited == ModuleType::None)
    {
        module.Init(vehicle.ID());
        module.SetRemainTime(awaited == type ? upgrades->moduleReadyTime : 0, vehicle);
    }
    module.SetLevel(level);
}

// Joins the vehicle's own gains and prices with the times and speed-up prices common to all
// vehicles. Those common tables must be at least as long as the vehicle's list, or their lookups
// throw.
void DataContainer::FillLevels(VehicleModule& module, const UnitsDB::Unit& unit) const
{
    constexpr float secondsPerMinute = 60;
    UnitsDB::UnitModulesInfo& tables = *m_unitsDb->Modules();
    const UnitsDB::UnitUpgrades& upgrades = unit.GetUpgrades(module.Type());
    Setting parameter = GetSettingName(tables.GetModule(module.Type()).Primary());

    // Without this, a second catalogue would append its levels behind the old ones.
    module.Levels().clear();
    for (int i = 0; i < upgrades.Length(); ++i)
    {
        Settings gain;
        gain.Add(parameter, Clamper(upgrades.GetPrimary(i)));
        module.Levels().push_back(New<ModuleLevel>(upgrades.GetPrice(i), tables.GetSpeedupPrice(i),
            New<Clamper>(tables.GetInventionTime(i) * secondsPerMinute), gain));
    }
}

void DataContainer::ApplyConsumable(ConsumableEntity& entity)
{
    // An unknown consumable is left as it is and gets no discount either.
    if (!m_unitsDb || !m_unitsDb->HasConsumable(entity.ID()))
        return;
    entity.SetBaseConsumable(m_unitsDb->GetConsumable(entity.ID()));
    ApplyDiscount(entity);
}

void DataContainer::ApplyDiscount(ConsumableEntity& entity) const
{
    if (const float* discount = m_consumableOffers.Find(entity.ID()))
        entity.SetDiscount(*discount);
}
}
