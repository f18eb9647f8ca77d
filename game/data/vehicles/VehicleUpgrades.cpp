/*
 * Builds the record of a vehicle's module levels and of the module whose upgrade is awaited.
 * FromDictionary() parses the levels, hands them to the constructor, which passes them on to
 * Init(), and sets the status last.
 */
#include "game/interfaces/data/modules/VehicleUpgrades.h"

#include "engine/base/Log.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"

using namespace engine;

namespace KV
{
VehicleUpgrades::Levels VehicleUpgrades::ParseModules(const Json& dictionary)
{
    Levels levels;
    for (const auto& [key, value] : dictionary.Members())
    {
        std::optional<ModuleType> type = Parse<ModuleType>(key, ParseRules::AnyCase);
        std::optional<int> level = Convert<int>(value);
        // Both the name and the number must parse. From {"cannon": 2, "wheel": 1} only the cannon
        // is kept if no module type is called wheel; the other entry is logged and the rest still
        // load.
        if (type && level)
            levels.Set(*type, *level);
        else
            Log::Warning("Can't parse module level: " + key + " - " + value.Write());
    }
    return levels;
}

VehicleUpgrades::VehicleUpgrades(
    int vehicleId, std::optional<Levels> levels, ModuleType awaitedModule, double moduleReadyTime)
    : vehicleId(vehicleId)
{
    Init(std::move(levels), awaitedModule, moduleReadyTime);
}

void VehicleUpgrades::Init(std::optional<Levels> levels, ModuleType awaited, double readyTime)
{
    awaitedModule = awaited;
    moduleReadyTime = readyTime;
    m_moduleLevels.Clear();
    // No levels at all means a new vehicle with five modules at 0, whereas an empty set is kept
    // empty. FromDictionary() passes a parsed set, so it does not reach the default.
    if (levels)
        m_moduleLevels = std::move(*levels);
    else
        for (ModuleType type :
            {ModuleType::Reloader, ModuleType::Armor, ModuleType::Cannon, ModuleType::Engine, ModuleType::Tracks})
            m_moduleLevels.Set(type, 0);
}

Ref<VehicleUpgrades> VehicleUpgrades::FromDictionary(const Json& dictionary)
{
    std::string awaited = ExtractOrDefault(dictionary, "awaitedModule", "None");
    Ref<VehicleUpgrades> upgrades =
        New<VehicleUpgrades>(ExtractOrDefault(dictionary, "tankId", 0), ParseModules(dictionary["moduleLevels"]),
            Parse<ModuleType>(awaited, ParseRules::Numbers).value_or(ModuleType::None),
            ExtractOrDefault(dictionary, "moduleReadyTime", 0.0));
    upgrades->SetStatus(KV::Status(ExtractOrDefault(dictionary, "status", 0)));
    return upgrades;
}
}
