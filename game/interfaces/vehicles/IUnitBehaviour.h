#pragma once

#include "engine/base/Value.h"
#include "engine/base/maths/Math.h"
#include "engine/resources/Layers.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Collider;
struct Contact;
class SceneObject;
class SharedView;
class TransformSync;
}

namespace KV
{
class BattleBuff;
class Consumables;
class IAimingBehaviour;
class IBotAI;
class IBuffController;
class ICritZoneController;
class IHPSystem;
class ISight;
class ITurretController;
class IUIPlayer;
class IUnitBattle;
class IUnitIndicator;
class IUnitWeapon;
class Settings;
class TankData;
class UnitOptions;
class AimPointInfo;
enum class CritZoneType : int;
enum class Message : int;
enum class Setting : int;
enum class ShellType : int;

namespace UnitsDB
{
class IBuff;
}

/// A vehicle in battle: the own one, another player's or a bot's. What else it is (ITarget, ICollider, IMovable …) is
/// reached with `unit.As<ITarget>()`.
class IUnitBehaviour : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::string Name() const = 0;
    virtual bool IsDetected() const = 0;
    virtual void SetIsDetected(bool value) = 0;
    virtual bool IsBot() const = 0;
    virtual bool IsMine() const = 0;   // never true for a bot
    virtual bool IsMineForEvents() const = 0;   // also true for a bot while this client is master
    virtual int OwnerID() const = 0;
    virtual int Team() const = 0;   // -1 without a player
    virtual engine::Bounds BodyMeshBounds() const = 0;
    virtual engine::LayerMask CheckObstacleMask() const = 0;
    virtual engine::Ref<engine::SceneObject> Transform() const = 0;
    virtual void SetTransform(engine::Ref<engine::SceneObject> root) = 0;
    virtual engine::Vec3 Velocity() const = 0;
    virtual engine::Ref<engine::SceneObject> CameraPoint() const = 0;
    virtual engine::Vec3 FrontPoint() const = 0;
    virtual engine::Vec3 TargetPosition() const = 0;   // where the turret aims
    virtual engine::Ref<IUnitIndicator> Indicator() = 0;
    virtual engine::Ref<IBuffController> BuffController() = 0;
    virtual engine::Ref<ICritZoneController> CritZoneController() const = 0;
    virtual engine::Ref<IUnitBattle> UnitBattle() const = 0;
    virtual engine::Ref<IUnitWeapon> Weapon() const = 0;
    virtual engine::Ref<IAimingBehaviour> AimingBehaviour() const = 0;
    virtual engine::Ref<ISight> Aimer() const = 0;
    virtual TankData& Data() const = 0;
    virtual const std::vector<engine::Ref<BattleBuff>>& ActiveBuffs() const = 0;
    virtual std::vector<engine::Ref<UnitsDB::IBuff>>& BlockedBuffs() = 0;   // as in IBuffController
    virtual KV::Settings& Settings() const = 0;
    virtual engine::Ref<ITurretController> TurretController() const = 0;
    virtual AimPointInfo AimPoint() const = 0;
    virtual bool IsDestroyed() const = 0;
    virtual void SetIsDestroyed(bool value) = 0;
    virtual engine::Ref<IHPSystem> HPSystem() const = 0;
    virtual Consumables& InstalledBattleConsumables() const = 0;
    virtual engine::Ref<engine::SharedView> SharedView() const = 0;
    virtual void SetSharedView(engine::Ref<engine::SharedView> view) = 0;
    virtual engine::Ref<engine::TransformSync> TransformSync() const = 0;
    virtual void SetTransformSync(engine::Ref<engine::TransformSync> sync) = 0;
    virtual KV::UnitOptions& UnitOptions() const = 0;
    virtual void AddDamagedCritZones(const std::vector<CritZoneType>& zoneTypes) = 0;
    virtual void InitComponents(bool force) = 0;
    virtual void GiveDamage(
        IUnitBehaviour& victim, float damage, int consumableId, const std::vector<Setting>& debuffs) = 0;
    virtual int CalcDamage(
        int attack, engine::Ref<engine::Collider> collider, engine::Ref<IUnitBehaviour> performer) = 0;
    virtual void ChangeHitPoints(int attackerID, int delta, engine::Vec3 hitPoint, ShellType shellType, bool crit) = 0;
    virtual void SendMessageToFX(Message message, engine::Params parameters) = 0;
    virtual void SetMarkedStatus(bool marked, bool byMe) = 0;

    virtual engine::Vec3 Position() const = 0;   // zero once the vehicle has no object any more
    virtual engine::Ref<IUIPlayer> PlayerData() const = 0;
    virtual engine::Ref<engine::SceneObject> Body() const = 0;
    virtual engine::Vec3 LocalAngularVelocity() const = 0;   // radians per second
    virtual engine::Vec3 PotentialPoint() const = 0;   // where it is about to drive, seen from the vehicle
    virtual engine::Bounds GetEntireAimBounds() const = 0;
    virtual float Odometer() const = 0;
    virtual engine::Ref<IBotAI> BotAI() const = 0;   // bots only

    virtual float WeaponReloadingProgress() const = 0;   // 1 is loaded
    virtual bool IsRequirePrimaryFire() const = 0;
    virtual bool Burst() const = 0;
    virtual engine::Ref<IUnitWeapon> GetWeapon(ShellType shellType) const = 0;
    virtual bool PrimaryFire(engine::Vec3 position, engine::Rotation rotation) = 0;   // whether a shot went off
    virtual bool UseConsumable(int consumableId) = 0;   // whether the vehicle has it and lives

    virtual void DamageCritZones(int damage, const std::vector<CritZoneType>& zones) = 0;
    virtual void Explode() = 0;
    virtual void Respawn(engine::Vec3 position, engine::Rotation rotation, bool restoreLife, bool firstTime) = 0;
    virtual void SendMessageToOnlySound(Message message, engine::Params parameters) = 0;

    /// The steering of the wheels, as the owner shares it with the vehicle's copies.
    virtual float CurrentTurn() const = 0;
    virtual void Turn(float value) = 0;

    /// Contacts of the vehicle's root object, which its controller stands below.
    virtual void TriggerEnter(engine::Collider& collider) = 0;
    virtual void TriggerExit(engine::Collider& collider) = 0;
    virtual void CollisionEnter(const engine::Contact& contact) = 0;
    virtual void CollisionExit(const engine::Contact& contact) = 0;
};
}
