#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/data/IUnit.h"

namespace KV
{
class VehicleModules;
enum class ConsumableSlotType : int;
enum class ModuleType : int;
enum class VehicleParameter : int;

/// The vehicle record from which the battle and the bots build a battle vehicle.
class IUnitBattle : public virtual IUnit
{
public:
    virtual int VehicleGroup() const = 0;
    virtual std::string TemplatePath() const = 0;
    virtual bool IsUnderdone() const = 0;   // hidden in the server's catalogue, or missing from it
    virtual bool HasAmmo() const = 0;
    virtual void ApplyModule(
        engine::OrderedMap<VehicleParameter, float>& parameters, ModuleType type, int level, bool positive) const = 0;
    virtual void SetAutoBuy(ConsumableSlotType slotType, bool value, int slotID) = 0;
    virtual std::optional<engine::OrderedMap<int, bool>> GetAutoBuy(ConsumableSlotType slotType) const = 0;
    virtual int GetMaxUpgradeLevel(ModuleType type) const = 0;
    virtual VehicleModules& Modules() const = 0;
};
}
