#pragma once

#include "game/core/values/Settings.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// A vehicle of the battle that stands where the test puts it.
class FakeUnitBehaviour final : public FakeService<IUnitBehaviour>
{
public:
    std::string name;
    bool isDetected{};
    bool isBot{};
    bool isMine{};
    bool isMineForEvents{};
    int ownerID{};
    int team{};
    engine::Bounds bodyMeshBounds;
    engine::LayerMask checkObstacleMask;
    engine::Ref<engine::SceneObject> transform;
    engine::Vec3 velocity;
    engine::Ref<engine::SceneObject> cameraPoint;
    engine::Vec3 frontPoint;
    engine::Vec3 targetPosition;
    engine::Ref<IUnitIndicator> indicator;
    engine::Ref<IBuffController> buffController;
    engine::Ref<ICritZoneController> critZoneController;
    engine::Ref<IUnitBattle> unitBattle;
    engine::Ref<TankData> data = engine::New<TankData>();
    engine::Ref<Consumables> installedBattleConsumables = engine::New<Consumables>();
    engine::Ref<KV::Settings> settings = engine::New<KV::Settings>();
    engine::Ref<IUnitWeapon> weapon;
    engine::Ref<IAimingBehaviour> aimingBehaviour;
    engine::Ref<ISight> aimer;
    std::vector<engine::Ref<BattleBuff>> activeBuffs;
    std::vector<engine::Ref<UnitsDB::IBuff>> blockedBuffs;
    engine::Ref<ITurretController> turretController;
    AimPointInfo aimPoint;
    bool isDestroyed{};
    engine::Ref<IHPSystem> hpSystem;
    engine::Ref<engine::SharedView> sharedView;
    engine::Ref<engine::TransformSync> transformSync;
    engine::Vec3 position;
    engine::Ref<IUIPlayer> playerData;
    engine::Ref<engine::SceneObject> body;
    engine::Vec3 localAngularVelocity;
    engine::Vec3 potentialPoint;
    engine::Bounds entireAimBounds;
    float odometer{};
    engine::Ref<KV::BotAI> botAI;
    float weaponReloadingProgress{};
    bool isRequirePrimaryFire{};
    bool burst{};
    float currentTurn{};

    std::string Name() const override { return name; }
    bool IsDetected() const override { return isDetected; }
    void SetIsDetected(bool value) override { isDetected = value; }
    bool IsBot() const override { return isBot; }
    bool IsMine() const override { return isMine; }
    bool IsMineForEvents() const override { return isMineForEvents; }
    int OwnerID() const override { return ownerID; }
    int Team() const override { return team; }
    engine::Bounds BodyMeshBounds() const override { return bodyMeshBounds; }
    engine::LayerMask CheckObstacleMask() const override { return checkObstacleMask; }
    engine::Ref<engine::SceneObject> Transform() const override { return transform; }
    void SetTransform(engine::Ref<engine::SceneObject> root) override { transform = root; }
    engine::Vec3 Velocity() const override { return velocity; }
    engine::Ref<engine::SceneObject> CameraPoint() const override { return cameraPoint; }
    engine::Vec3 FrontPoint() const override { return frontPoint; }
    engine::Vec3 TargetPosition() const override { return targetPosition; }
    engine::Ref<IUnitIndicator> Indicator() override { return indicator; }
    engine::Ref<IBuffController> BuffController() override { return buffController; }
    engine::Ref<ICritZoneController> CritZoneController() const override { return critZoneController; }
    engine::Ref<IUnitBattle> UnitBattle() const override { return unitBattle; }
    engine::Ref<IUnitWeapon> Weapon() const override { return weapon; }
    engine::Ref<IAimingBehaviour> AimingBehaviour() const override { return aimingBehaviour; }
    engine::Ref<ISight> Aimer() const override { return aimer; }
    TankData& Data() const override { return *data; }
    const std::vector<engine::Ref<BattleBuff>>& ActiveBuffs() const override { return activeBuffs; }
    std::vector<engine::Ref<UnitsDB::IBuff>>& BlockedBuffs() override { return blockedBuffs; }
    KV::Settings& Settings() const override { return *settings; }
    engine::Ref<ITurretController> TurretController() const override { return turretController; }
    AimPointInfo AimPoint() const override { return aimPoint; }
    bool IsDestroyed() const override { return isDestroyed; }
    void SetIsDestroyed(bool value) override { isDestroyed = value; }
    engine::Ref<IHPSystem> HPSystem() const override { return hpSystem; }
    Consumables& InstalledBattleConsumables() const override { return *installedBattleConsumables; }
    engine::Ref<engine::SharedView> SharedView() const override { return sharedView; }
    void SetSharedView(engine::Ref<engine::SharedView> view) override { sharedView = view; }
    engine::Ref<engine::TransformSync> TransformSync() const override { return transformSync; }
    void SetTransformSync(engine::Ref<engine::TransformSync> sync) override { transformSync = sync; }
    KV::UnitOptions& UnitOptions() const override { Unused(); }
    void AddDamagedCritZones(const std::vector<CritZoneType>& zoneTypes) override {}
    void InitComponents(bool force) override {}
    void GiveDamage(
        IUnitBehaviour& victim, float damage, int consumableId, const std::vector<Setting>& debuffs) override
    {
    }
    int CalcDamage(int attack, engine::Ref<engine::Collider> collider, engine::Ref<IUnitBehaviour> performer) override
    {
        return {};
    }
    void ChangeHitPoints(int attackerID, int delta, engine::Vec3 hitPoint, ShellType shellType, bool crit) override {}
    void SendMessageToFX(Message message, engine::Params parameters) override {}
    void SetMarkedStatus(bool marked, bool byMe) override {}
    engine::Vec3 Position() const override { return position; }
    engine::Ref<IUIPlayer> PlayerData() const override { return playerData; }
    engine::Ref<engine::SceneObject> Body() const override { return body; }
    engine::Vec3 LocalAngularVelocity() const override { return localAngularVelocity; }
    engine::Vec3 PotentialPoint() const override { return potentialPoint; }
    engine::Bounds GetEntireAimBounds() const override { return entireAimBounds; }
    float Odometer() const override { return odometer; }
    engine::Ref<KV::BotAI> BotAI() const override { return botAI; }
    float WeaponReloadingProgress() const override { return weaponReloadingProgress; }
    bool IsRequirePrimaryFire() const override { return isRequirePrimaryFire; }
    bool Burst() const override { return burst; }
    engine::Ref<IUnitWeapon> GetWeapon(ShellType shellType) const override { return {}; }
    bool PrimaryFire(engine::Vec3 position, engine::Rotation rotation) override { return {}; }
    bool UseConsumable(int consumableId) override { return {}; }
    void DamageCritZones(int damage, const std::vector<CritZoneType>& zones) override {}
    void Explode() override {}
    void Respawn(engine::Vec3 position, engine::Rotation rotation, bool restoreLife, bool firstTime) override {}
    void SendMessageToOnlySound(Message message, engine::Params parameters) override {}
    float CurrentTurn() const override { return currentTurn; }
    void Turn(float value) override {}
    void TriggerEnter(engine::Collider& collider) override {}
    void TriggerExit(engine::Collider& collider) override {}
    void CollisionEnter(const engine::Contact& contact) override {}
    void CollisionExit(const engine::Contact& contact) override {}
};
}
