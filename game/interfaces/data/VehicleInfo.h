#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/values/Price.h"

namespace engine
{
class Json;
}

namespace KV
{
enum class ModuleType : int;

/// The catalogue record that a hangar model carries.
class VehicleInfo final : public engine::Object
{
public:
    enum class TankType : int
    {
        Light,
        Medium,
        Heavy,
        Killer,
    };

    /// A level's gains for the module's primary and secondary parameter.
    struct ModuleUpgrade
    {
        float primaryGain = 0;
        float secondaryGain = 0;

        static ModuleUpgrade FromDictionary(const engine::Json& dictionary);   // throws unless it is an object
        engine::Json ToDictionary() const;
    };

    int id = 0;
    int position = 0;
    std::string vehicleName;
    bool isHidden = false;
    bool isVip = false;
    bool isComingSoon = false;
    bool isIgnoringCritHits = false;
    int vehicleGroup = 0;
    int availabilityLevel = 0;
    std::optional<Price> price;
    float baseArmor = 0;
    float baseDamage = 0;
    float baseRocketDamage = 0;
    float baseSpeed = 0;
    float baseROF = 0;
    float baseIRCMROF = 0;
    std::vector<ModuleUpgrade> cannonUpgrades;
    std::vector<ModuleUpgrade> reloaderUpgrades;
    std::vector<ModuleUpgrade> armorUpgrades;
    std::vector<ModuleUpgrade> engineUpgrades;
    std::vector<ModuleUpgrade> tracksUpgrades;
    TankType tankType = TankType::Light;

    void LoadFromDictionary(const engine::Json& dictionary);
    /// Also rewrites the five upgrade lists of the dictionary in their normal form.
    void LoadFromDictionary(engine::Json& dictionary);
    engine::Json ToDictionary() const;
    const std::vector<ModuleUpgrade>& Upgrades(ModuleType type) const;   // entry i is level i + 1
    int GetMaxUpgradeLevel(ModuleType type) const { return int(Upgrades(type).size()); }
};
}
