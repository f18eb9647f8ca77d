#pragma once

#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"

namespace engine
{
class Json;
}

namespace KV
{
enum class ModuleType : int;
enum class Status : int;

/// The player's upgrades of one vehicle, as the game server stores them.
class VehicleUpgrades final : public engine::Object
{
public:
    using Levels = engine::OrderedMap<ModuleType, int>;   // 0: no level yet

    VehicleUpgrades(int vehicleId, int battlesCount, std::optional<Levels> levels, ModuleType awaitedModule,
        double moduleReadyTime);
    static engine::Ref<VehicleUpgrades> FromDictionary(const engine::Json& dictionary);

    int vehicleId;
    int battlesCount;
    ModuleType awaitedModule;   // the one that is being upgraded
    double moduleReadyTime;   // game clock

    KV::Status Status() const { return m_status; }
    void SetStatus(KV::Status status) { m_status = status; }
    const Levels& ModuleLevels() const { return m_moduleLevels; }
    int GetModuleLevel(ModuleType type) const { return m_moduleLevels.Get(type); }

private:
    KV::Status m_status = KV::Status(-1);
    Levels m_moduleLevels;
};
}
