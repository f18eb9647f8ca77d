#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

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
    using Levels = engine::OrderedMap<ModuleType, int>;   // 1 is the first level, 0 none

    VehicleUpgrades(int vehicleId, std::optional<Levels> levels, ModuleType awaitedModule, double moduleReadyTime);
    static engine::Ref<VehicleUpgrades> FromDictionary(const engine::Json& dictionary);
    /// Reads module names and their levels. Pairs that can't be read are skipped with a warning.
    static Levels ParseModules(const engine::Json& dictionary);
    /// Without `levels`, all five modules start at 0.
    void Init(std::optional<Levels> levels, ModuleType awaited, double readyTime);

    int vehicleId;
    ModuleType awaitedModule;   // the module being upgraded, or None
    double moduleReadyTime;   // game clock seconds

    KV::Status Status() const { return m_status; }
    void SetStatus(KV::Status status) { m_status = status; }
    const Levels& ModuleLevels() const { return m_moduleLevels; }
    int GetModuleLevel(ModuleType type) const { return m_moduleLevels.Get(type); }

private:
    KV::Status m_status = KV::Status(-1);
    Levels m_moduleLevels;
};
}
