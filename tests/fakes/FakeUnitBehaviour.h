/*
 * Supplies a vehicle whose state is whatever the test writes into its public fields. Code under
 * test reads that state through the overrides, while actions such as firing, dealing damage,
 * respawning and turning do nothing or return a fixed false or zero. No field follows from
 * another, so a test that needs a moved or destroyed vehicle sets each field concerned.
 * Controllers and weapons come back as empty references, which the code under test has to cope
 * with if it asks for them.
 */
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
    int team{};
    engine::Ref<engine::SceneObject> transform;
    engine::Vec3 velocity;
    engine::Ref<IUnitBattle> unitBattle;
    // Created up front because Data() dereferences it. A test may swap in another object but must
    // not leave this empty; the same holds for installedBattleConsumables and settings.
    engine::Ref<TankData> data = engine::New<TankData>();
    engine::Ref<Consumables> installedBattleConsumables = engine::New<Consumables>();
    engine::Ref<KV::Settings> settings = engine::New<KV::Settings>();
    std::vector<engine::Ref<BattleBuff>> activeBuffs;
    std::vector<engine::Ref<UnitsDB::IBuff>> blockedBuffs;
    AimPointInfo aimPoint;
    bool isDestroyed{};
    engine::Ref<engine::SharedView> sharedView;
    engine::Ref<engine::TransformSync> transformSync;
    // Independent of transform and body: setting this to (10, 0, 0) moves neither scene object,
    // and moving them does not change what Position() returns.
    engine::Vec3 position;
    engine::Ref<engine::SceneObject> body;

    std::string Name() const override { return name; }
    bool IsDetected() const override { return isDetected; }
    void SetIsDetected(bool value) override { isDetected = value; }
    bool IsBot() const override { return isBot; }
    bool IsMine() const override { return isMine; }
    // Fixed, so it stays false for a vehicle with isMine set.
    bool IsMineForEvents() const override { return false; }
    int OwnerID() const override { return 0; }
    int Team() const override { return team; }
    engine::Bounds BodyMeshBounds() const override { return {}; }
    engine::LayerMask CheckObstacleMask() const override { return {}; }
    engine::Ref<engine::SceneObject> Transform() const override { return transform; }
    void SetTransform(engine::Ref<engine::SceneObject> root) override { transform = root; }
    engine::Vec3 Velocity() const override { return velocity; }
    engine::Ref<engine::SceneObject> CameraPoint() const override { return {}; }
    engine::Vec3 FrontPoint() const override { return {}; }
    engine::Vec3 TargetPosition() const override { return {}; }
    engine::Ref<IUnitIndicator> Indicator() override { return {}; }
    engine::Ref<IBuffController> BuffController() override { return {}; }
    engine::Ref<ICritZoneController> CritZoneController() const override { return {}; }
    engine::Ref<IUnitBattle> UnitBattle() const override { return unitBattle; }
    engine::Ref<IUnitWeapon> Weapon() const override { return {}; }
    engine::Ref<IAimingBehaviour> AimingBehaviour() const override { return {}; }
    engine::Ref<ISight> Aimer() const override { return {}; }
    // The method is const, but the object it returns is not: changes made through the reference
    // land in the object that the data field holds.
    TankData& Data() const override { return *data; }
    const std::vector<engine::Ref<BattleBuff>>& ActiveBuffs() const override { return activeBuffs; }
    // Mutable, unlike ActiveBuffs(), so callers can add and remove entries, and the test finds the
    // result in blockedBuffs.
    std::vector<engine::Ref<UnitsDB::IBuff>>& BlockedBuffs() override { return blockedBuffs; }
    KV::Settings& Settings() const override { return *settings; }
    engine::Ref<ITurretController> TurretController() const override { return {}; }
    AimPointInfo AimPoint() const override { return aimPoint; }
    bool IsDestroyed() const override { return isDestroyed; }
    // Apart from a direct write to the field, this is what changes the flag: Explode(),
    // ChangeHitPoints() and Respawn() leave it alone.
    void SetIsDestroyed(bool value) override { isDestroyed = value; }
    engine::Ref<IHPSystem> HPSystem() const override { return {}; }
    Consumables& InstalledBattleConsumables() const override { return *installedBattleConsumables; }
    engine::Ref<engine::SharedView> SharedView() const override { return sharedView; }
    void SetSharedView(engine::Ref<engine::SharedView> view) override { sharedView = view; }
    engine::Ref<engine::TransformSync> TransformSync() const override { return transformSync; }
    void SetTransformSync(engine::Ref<engine::TransformSync> sync) override { transformSync = sync; }
    // No options object is held that could be referred to, and the body has no return statement.
    // Unused() must therefore not come back, since running off the end of a function that owes a
    // reference is undefined behaviour.
    KV::UnitOptions& UnitOptions() const override { Unused(); }
    void AddDamagedCritZones(const std::vector<CritZoneType>& zoneTypes) override {}
    void InitComponents(bool force) override {}
    // Neither touches the victim nor records the call, so a test cannot read the damage off this
    // object or off another fake.
    void GiveDamage(
        IUnitBehaviour& victim, float damage, int consumableId, const std::vector<Setting>& debuffs) override
    {
    }
    // Gives 0 whatever the attack: 100 points against any collider come out as no damage.
    int CalcDamage(int attack, engine::Ref<engine::Collider> collider, engine::Ref<IUnitBehaviour> performer) override
    {
        return {};
    }
    void ChangeHitPoints(int attackerID, int delta, engine::Vec3 hitPoint, ShellType shellType, bool crit) override {}
    void SendMessageToFX(Message message, engine::Params parameters) override {}
    void SetMarkedStatus(bool marked, bool byMe) override {}
    engine::Vec3 Position() const override { return position; }
    // Links to no player, so name, team and isBot are set on the vehicle itself, apart from those
    // of a FakeUIPlayer.
    engine::Ref<IUIPlayer> PlayerData() const override { return {}; }
    engine::Ref<engine::SceneObject> Body() const override { return body; }
    engine::Vec3 LocalAngularVelocity() const override { return {}; }
    engine::Vec3 PotentialPoint() const override { return {}; }
    engine::Bounds GetEntireAimBounds() const override { return {}; }
    float Odometer() const override { return 0; }
    engine::Ref<IBotAI> BotAI() const override { return {}; }
    float WeaponReloadingProgress() const override { return 0; }
    bool IsRequirePrimaryFire() const override { return false; }
    bool Burst() const override { return false; }
    engine::Ref<IUnitWeapon> GetWeapon(ShellType shellType) const override { return {}; }
    bool PrimaryFire(engine::Vec3 position, engine::Rotation rotation) override { return false; }
    bool UseConsumable(int consumableId) override { return false; }
    void DamageCritZones(int damage, const std::vector<CritZoneType>& zones) override {}
    void Explode() override {}
    // The parameter hides the field of the same name: the vehicle keeps its old position, and
    // isDestroyed stays set even with restoreLife.
    void Respawn(engine::Vec3 position, engine::Rotation rotation, bool restoreLife, bool firstTime) override {}
    void SendMessageToOnlySound(Message message, engine::Params parameters) override {}
    float CurrentTurn() const override { return 0; }
    // The value is dropped, so CurrentTurn() still gives 0 after Turn(1).
    void Turn(float value) override {}
    void TriggerEnter(engine::Collider& collider) override {}
    void TriggerExit(engine::Collider& collider) override {}
    void CollisionEnter(const engine::Contact& contact) override {}
    void CollisionExit(const engine::Contact& contact) override {}
};
}
