/*
 * Turns JSON about the player's vehicles into the profile's upgrade records and into the state of
 * the hangar's vehicles. GetVehiclesFromDict rebuilds m_vehiclesUpgrades, which VehicleStatus and
 * ClampModuleReadyTimes read, so it has to run before them. ApplyVehicles works on the hangar
 * alone: it sets status, automatic refill and consumables there and leaves the upgrades untouched.
 */
#include "game/data/profile/Profile.h"

#include "game/data/catalogue/TankModuleInfos.h"
#include "game/interfaces/data/ConsumableSlotType.h"
#include "game/interfaces/data/Consumables.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/ModuleType.h"
#include "game/interfaces/data/Status.h"
#include "game/interfaces/data/VehicleUpgrades.h"

using namespace engine;

// The profile's vehicle records
namespace KV
{
void Profile::GetVehiclesFromDict(const Json& units, bool isChange)
{
    // Missing or empty data leaves the earlier records in place.
    if (!units.IsObject() || units.Count() == 0)
        return m_logger->Error("No user vehicles loaded");

    m_vehiclesUpgrades.Clear();   // whole before anybody asks: vehicles read their own
    for (const auto& [key, record] : units.Members())
        if (std::optional<int> id = Convert<int>(Json(key)); id && record.IsObject())
            m_vehiclesUpgrades.Set(*id, VehicleUpgrades::FromDictionary(record));
        else
            m_logger->Error("the profile's vehicle {0} can't be read", key);
    if (!isChange)
        return;

    for (const auto& [id, upgrades] : m_vehiclesUpgrades)
    {
        if (upgrades->Status() != Status::Bought)
            continue;
        Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(id);
        // A vehicle that the hangar already counts as bought is passed over, so that loading the
        // same records again does not announce the purchase again.
        if (!vehicle || vehicle->Status() == Status::Bought)
            continue;
        m_logger->Log("Load units changes: Got change unit {0}-{1} status to Bought", id, vehicle->Name());
        vehicle->ChangeStatus(Status::Bought);
        Event(Message::UnitBought, {vehicle});
    }
}

// The member's key is not used, because ApplyVehicle takes the id from the record's own tankId.
void Profile::ApplyVehicles(const Json& units)
{
    m_logger->Verbose("Received units: {0}", int(units.Count()));
    for (const auto& [key, record] : units.Members())
        if (record.IsObject())
            ApplyVehicle(record);
}

void Profile::ApplyVehicle(const Json& record)
{
    int id = ExtractOrDefault(record, "tankId", 0);
    Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(id);
    if (!vehicle)
        return m_logger->Error("Unit '{0}' is null", id);

    vehicle->Init();
    // The keys of a JSON object are text, so "2" has to be converted before it can be a slot type.
    // The -1 takes the place of a slot id, as the choice is for the type and not for one slot.
    for (const auto& [slotType, isOn] : record["autoRefill"].Members())
        if (std::optional<int> type = Convert<int>(Json(slotType)))
            vehicle->SetAutoBuyResponse(ConsumableSlotType(*type), isOn.Bool(), -1);
        else
            m_logger->Error("Unit [{0}] {1} can't parce autoRefill", id, vehicle->Name());
    vehicle->SetStatus(Status(ExtractOrDefault(record, "status", 0)));

    // The loop below only adds what the record lists. Without this step a consumable that is gone
    // from the record would stay installed.
    vehicle->InstalledConsumables().RemoveAll(false);
    for (const Json& item : record["consumables"].Items())
    {
        auto number = [&](const char* key) { return ExtractOrDefault(item, key, 0); };
        int slotID = number("slotId");
        int count = number("count");
        // This comes after the choices by type, so the item's own setting is the later one for its
        // slot.
        vehicle->SetAutoBuyResponse(
            ConsumableSlotType(number("slotType")), ExtractOrDefault(item, "autoRefill", false), slotID);
        vehicle->OnInstallConsumable(slotID, number("id"), count, count, number("deathTime"), true);
    }
}

int Profile::VehicleStatus(int id) const
{
    const Ref<VehicleUpgrades>* upgrades = m_vehiclesUpgrades.Find(id);
    return int(upgrades ? (*upgrades)->Status() : Status::None);
}

/// Shortens upgrades whose end time is impossibly far away because a device's clock was wrong.
void Profile::ClampModuleReadyTimes()
{
    constexpr double longest = 14 * 86400;
    Ref<TankModuleInfos> tables = TankModuleInfos::Instance();
    for (const auto& [id, upgrades] : m_vehiclesUpgrades)
    {
        // An end in 13 days is kept, and one in 400 days is worked out anew.
        if (upgrades->awaitedModule == ModuleType::None ||
            upgrades->moduleReadyTime - GameData::CurrentTimeStamp() <= longest)
            continue;
        size_t next = upgrades->GetModuleLevel(upgrades->awaitedModule);   // levels count from 1, the table from 0
        // At level 2 the entry at index 2 is the time for level 3. It is in minutes: 30 gives an
        // end 1800 seconds from now. Past the end of the table the old time stays.
        if (next < tables->InventionTime().size())
            upgrades->moduleReadyTime = GameData::CurrentTimeStamp() + tables->InventionTime()[next] * 60;
    }
}
}
