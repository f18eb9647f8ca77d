#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Sprite;
}

namespace KV::UnitsDB
{
class Unit;
}

namespace KV
{
class Clamper;
class Consumables;
class HangarVehicle;
class IConsumable;
class Settings;
class VehicleUpgrades;
enum class ModuleType : int;
enum class TankOwner : int;
enum class UnitClass : int;

/// The base interface of a vehicle record, shared by hangar and battle.
class IUnit : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::string Name() const = 0;
    virtual engine::Ref<UnitsDB::Unit> Unit() const = 0;   // its entry in the game server's catalogue
    virtual int ID() const = 0;
    virtual std::string Picture() const = 0;
    virtual int Level() const = 0;
    virtual TankOwner Bloc() const = 0;
    virtual engine::Ref<KV::HangarVehicle> HangarVehicle() const = 0;
    virtual bool IsDestroyed() const = 0;   // in the current battle
    virtual void SetIsDestroyed(bool destroyed) = 0;
    virtual bool IsActive() const = 0;
    virtual void SetIsActive(bool active) = 0;
    virtual int Expa() const = 0;
    virtual float ExpaFactor() const = 0;
    virtual void SetExpaFactor(float factor) = 0;
    virtual ModuleType WaitingModuleType() const = 0;   // the module that is being upgraded
    virtual KV::UnitClass UnitClass() const = 0;
    virtual KV::Settings& Settings() const = 0;
    virtual engine::Ref<KV::Settings> BaseSettings() const = 0;   // a copy at each call
    virtual KV::Settings& UnconsumabledSettings() const = 0;   // with modules, without consumables
    virtual Consumables& InstalledConsumables() const = 0;
    virtual engine::Ref<VehicleUpgrades> Upgrades() const = 0;
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;

    virtual void ChangeExpa(int delta) = 0;
    /// Returns the damage with this ammunition. A null shell logs an error and uses the vehicle's first ammunition.
    virtual engine::Ref<Clamper> GetDamageByShell(
        engine::Ref<IConsumable> shell, bool current, bool inBattle) const = 0;
};
}
