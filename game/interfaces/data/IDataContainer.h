#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV::UnitsDB
{
class IBuff;
}

namespace KV
{
class ConsumableEntity;
class VehicleHangar;
class VehicleUpgrades;

/// Keeps the game server's catalogue and applies it to vehicles and consumable definitions.
class IDataContainer : public virtual ISender, public virtual ISubscriber
{
public:
    virtual engine::Ref<VehicleUpgrades> GetModulesByUnitID(int unitID) const = 0;
    virtual UnitsDB::IBuff& GetBuff(int id) const = 0;   // throws when the catalogue lacks it
    /// How long the research of a module takes, or none for a level that the catalogue lacks. The first level is 0.
    virtual std::optional<double> ResearchSeconds(int level) const = 0;
    virtual void ApplyUnit(VehicleHangar& vehicle) = 0;
    virtual void ApplyCamouflage(int unitID, ConsumableEntity& entity) = 0;
    virtual void ApplyDecal(int unitID, ConsumableEntity& entity) = 0;
    virtual void ApplyConsumable(ConsumableEntity& entity) = 0;
};

/// Returns none for an id that the catalogue lacks. The catalogue logs the error.
engine::Ref<UnitsDB::IBuff> FindBuff(const IDataContainer& catalogue, int id);
}
