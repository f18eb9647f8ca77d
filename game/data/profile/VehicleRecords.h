#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"

namespace engine
{
class Json;
}

namespace KV
{
class ILogger;
class IMainData;
class IUnitHangar;
class VehicleUpgrades;
enum class Status : int;

/// The game server's records of the player's vehicles. Their upgrades are kept here; status, load and automatic refill
/// go to the hangar's vehicles.
class VehicleRecords
{
public:
    using Upgrades = engine::OrderedMap<int, engine::Ref<VehicleUpgrades>>;   // by vehicle id

    /// Log lines name the profile. More of them are written while `debug` is set.
    VehicleRecords(const engine::Object& profile, const bool& debug) : m_profile(profile), m_debug(debug) {}

    const Upgrades& All() const { return m_upgrades; }
    Status StatusOf(int id) const;   // None for a vehicle without a record

    void GetVehiclesFromDict(const engine::Json& units);
    /// Marks the hangar's vehicles that have been bought since, and returns them.
    std::vector<engine::Ref<IUnitHangar>> TakeBought();
    void ApplyToHangar(const engine::Json& units);
    void ClampModuleReadyTimes();
    /// Takes the former player's cars and paint away. The new player's records lack the cars that only the other had.
    void Forget();

private:
    void Apply(const engine::Json& record);
    void ApplyAutoRefill(const engine::Json& choices, IUnitHangar& vehicle) const;
    void InstallConsumables(const engine::Json& items, IUnitHangar& vehicle) const;

    Upgrades m_upgrades;
    const engine::Object& m_profile;
    const bool& m_debug;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<ILogger> m_logger{"gameData"};
};
}
