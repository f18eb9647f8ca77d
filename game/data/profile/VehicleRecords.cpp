/*
 * Reads the vehicle records twice over, for two different holders. GetVehiclesFromDict fills
 * m_upgrades, and StatusOf, TakeBought and ClampModuleReadyTimes work from that map, so they need
 * it loaded first. ApplyToHangar keeps nothing here: for each record it finds the hangar's vehicle
 * and sets its status, refill choices and consumables. Forget empties both sides when the player
 * changes.
 */
#include "game/data/profile/VehicleRecords.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/ui/KELDebug.h"

using namespace engine;

namespace KV
{
namespace
{
/// Switches auto-refill off for the ammunition slots that are not among the filled ones. VehicleHangar refills them all
/// the same.
void SetAmmunationTouggle(const std::vector<int>& filledSlotIDs, IUnitHangar& vehicle)
{
    // With only the first slot filled, the second is switched off. With an empty list both are.
    for (int slotID : {SlotId::FirstAmmunition, SlotId::SecondAmmunition})
        if (std::ranges::find(filledSlotIDs, slotID) == filledSlotIDs.end())
            vehicle.SetAutoBuyResponse(ConsumableSlotType::Ammunition, false, slotID);
}
}

Status VehicleRecords::StatusOf(int id) const
{
    const Ref<VehicleUpgrades>* upgrades = m_upgrades.Find(id);
    return upgrades ? (*upgrades)->Status() : Status::None;
}

void VehicleRecords::GetVehiclesFromDict(const Json& units)
{
    // Missing or empty data leaves the earlier records standing. Forget is the way to empty them.
    if (!units.IsObject() || units.Count() == 0)
        return m_logger->Error("No user vehicles loaded");
    m_upgrades.Clear();
    for (const auto& [key, record] : units.Members())
        if (std::optional<int> id = Convert<int>(Json(key)); id && record.IsObject())
            m_upgrades.Set(*id, VehicleUpgrades::FromDictionary(record));
        else
            m_logger->Error("the profile's vehicle {0} can't be read", key);
}

// Compares the loaded records with the hangar. Each vehicle found is marked at once, so a second
// call with the same records does not return it again.
std::vector<Ref<IUnitHangar>> VehicleRecords::TakeBought()
{
    std::vector<Ref<IUnitHangar>> bought;
    for (const auto& [id, upgrades] : m_upgrades)
    {
        if (upgrades->Status() != Status::Bought)
            continue;
        Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(id);
        // The records may name a vehicle that the hangar does not have, and there is nothing to
        // mark then.
        if (!vehicle || vehicle->Status() == Status::Bought)
            continue;
        m_logger->Log("Load units changes: Got change unit {0}-{1} status to Bought", id, vehicle->Name());
        vehicle->ChangeStatus(Status::Bought);
        bought.push_back(vehicle);
    }
    return bought;
}

void VehicleRecords::Forget()
{
    m_upgrades.Clear();
    // This goes through the whole hangar and not through the records, because ApplyToHangar later
    // reaches only the vehicles that the new records name.
    for (const Ref<IUnitHangar>& vehicle : m_mainData->HangarUnits())
    {
        vehicle->Init();
        vehicle->InstalledConsumables().RemoveAll(false);
        vehicle->ClearBoughtConsumable();
    }
}

void VehicleRecords::ApplyToHangar(const Json& units)
{
    KELDebug::Log(KELDebugSource::Logic, "Received units: {0}", int(units.Count()));
    if (m_debug)
        Log::Error(Format("Received units: {0}", int(units.Count())), &m_profile);
    for (const auto& [key, record] : units.Members())
        if (record.IsObject())
            Apply(record);
}

// The steps build on each other: first the refill choices by type, then the emptied load, then the
// consumables with the choices for their own slots.
void VehicleRecords::Apply(const Json& record)
{
    // The id is taken from inside the record, not from its key. A record without tankId is looked
    // up as 0.
    int id = ExtractOrDefault(record, "tankId", 0);
    Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(id);
    if (!vehicle)
        return Log::Error(Format("Unit '{0}' is null", id), &m_profile);

    vehicle->Init();
    // A record without these choices leaves the vehicle's refill settings by type as Init left
    // them.
    if (const Json* choices = record.Find("autoRefill"))
        ApplyAutoRefill(*choices, *vehicle);
    vehicle->SetStatus(Status(ExtractOrDefault(record, "status", 0)));
    // InstallConsumables only adds, so what the record no longer lists has to go first.
    vehicle->InstalledConsumables().RemoveAll(false);
    InstallConsumables(record["consumables"], *vehicle);
}

void VehicleRecords::ApplyAutoRefill(const Json& choices, IUnitHangar& vehicle) const
{
    constexpr int everySlot = -1;
    if (m_debug)
        Log::Error(
            Format("Unit [{0}] {1} autoRefill: {2}", vehicle.ID(), vehicle.Name(), int(choices.Count())), &m_profile);
    // The slot types are keys and therefore text. One that is no number is logged, and the others
    // still apply.
    for (const auto& [slotType, isOn] : choices.Members())
        if (std::optional<int> type = Convert<int>(Json(slotType)))
            vehicle.SetAutoBuyResponse(ConsumableSlotType(*type), isOn.Bool(), everySlot);
        else
            m_logger->Error("Unit [{0}] {1} can't parce autoRefill", vehicle.ID(), vehicle.Name());
}

void VehicleRecords::InstallConsumables(const Json& items, IUnitHangar& vehicle) const
{
    std::vector<int> slotIDs;
    for (const Json& item : items.Items())
    {
        auto number = [&](const char* key) { return ExtractOrDefault(item, key, 0); };
        const int slotID = number("slotId"), id = number("id"), count = number("count");
        vehicle.SetAutoBuyResponse(
            ConsumableSlotType(number("slotType")), ExtractOrDefault(item, "autoRefill", false), slotID);
        // Each listed slot is noted, whatever its autoRefill says, so an item's own choice is not
        // overruled at the end.
        slotIDs.push_back(slotID);
        if (m_debug)
            Log::Warning(
                Format("Installing consumables to unit '{0}' => [{1}][{2}][{3}]", vehicle.Name(), slotID, id, count),
                &m_profile);
        vehicle.OnInstallConsumable(slotID, id, count, count, number("deathTime"), true);
    }
    // Has to come last. A choice for the whole ammunition type may have switched refill on for
    // slots that hold nothing, and this takes it back there.
    SetAmmunationTouggle(slotIDs, vehicle);
}

/// Shortens upgrades whose end time is impossibly far away because a device's clock was wrong.
void VehicleRecords::ClampModuleReadyTimes()
{
    // In seconds, as are the timestamps: 1,209,600. An end exactly that far away is still
    // accepted.
    constexpr double longest = 14 * 86400;
    for (const auto& [id, upgrades] : m_upgrades)
    {
        if (upgrades->awaitedModule == ModuleType::None ||
            upgrades->moduleReadyTime - GameData::CurrentTimeStamp() <= longest)
            continue;
        const int next = upgrades->GetModuleLevel(upgrades->awaitedModule);   // levels count from 1, the table from 0
        // A module at level 1 asks for entry 1, the time to level 2. Without an entry the end time
        // is left alone.
        if (std::optional<double> seconds = m_dataContainer->ResearchSeconds(next))
            upgrades->moduleReadyTime = GameData::CurrentTimeStamp() + *seconds;
    }
}
}
