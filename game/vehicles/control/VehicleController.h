#pragma once

#include "engine/rooms/ISpawned.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/vehicles/IVehicleLogic.h"
#include "game/vehicles/control/VehicleBuffs.h"
#include "game/vehicles/control/VehicleConsumables.h"
#include "game/vehicles/control/VehicleDamage.h"
#include "game/vehicles/control/VehicleLooks.h"
#include "game/vehicles/control/VehicleState.h"
#include "game/vehicles/weapons/IWeaponCarrier.h"

namespace KV
{
class IBaseDispatcher;
class ICollidersContainer;
class IConsole;
class IGameController;
class IInput;
class IOptions;
class ISceneManager;
class IStatistics;
class ITeamManager;
class Weapon;
enum class EventId : int;
enum class WeaponType : int;

/// A vehicle in battle: what it does, from its creation over input, firing and damage to its death and removal. What it
/// is stands in VehicleState. Subclasses add the driving.
///
/// The sources: VehicleSetup.cpp (creation and removal), VehicleUpdate.cpp (input, the frame, ramps and water),
/// VehicleFiring.cpp and VehicleDeath.cpp (being hit, death, respawn and the change of the master).
class VehicleController : public VehicleState,
                          public virtual engine::ISpawned,
                          public virtual IWeaponCarrier,
                          public virtual IVehicleLogic
{
public:
    // Input
    void Reaction(Message message, engine::Params& parameters) override;
    virtual float XAxisControl() const { return m_xAxis; }
    virtual float YAxisControl() const { return m_cruiseControl ? 1 : m_yAxis; }
    float ThrottleAxis() const { return m_yAxis; }   // as the player holds it, whatever cruise control does
    float XAxisRightStick() const { return m_rightStick.x; }
    float YAxisRightStick() const { return m_rightStick.y; }
    virtual bool FireButtonPressed() const { return m_fireButtonPressed; }
    bool IsRequirePrimaryFire() const override { return FireButtonPressed(); }
    bool BackInverse() const override { return m_backInverse; }
    bool CruiseControl() const { return m_cruiseControl; }
    void SetCruiseControl(bool isOn);

    // Driving: subclasses fill these in
    float XAxisAcceleration() const override { return 0; }
    float YAxisAcceleration() const override { return 0; }
    virtual float Gravity() const { return 0; }   // an extra pull, as a factor of the body's drag
    virtual void SetGravity(float gravity) {}
    void MovePlayer() override {}
    void AnimateClone() override {}
    void StoreCloneRotation() override {}
    float CurrentTurn() const override { return 0; }
    void Turn(float value) override {}
    void TriggerEnter(engine::Collider& collider) override {}
    void TriggerExit(engine::Collider& collider) override;
    void CollisionEnter(const engine::Contact& contact) override {}
    void CollisionExit(const engine::Contact& contact) override {}
    void BlockAllMoves();

    // Ramps and deep water
    engine::Routine SpringboardJump(float jumpDistance, float force, float jumpTime);
    bool InWater() const { return m_inWater; }
    void SetInWater(bool inWater) { m_inWater = inWater; }
    /// Applies the water debuff after a second. A vehicle that stays in the water for ten more keeps it.
    engine::Routine WaterRoutine();

    // Aiming. The behaviour and the sight are added at their first use.
    engine::Ref<IBotAI> BotAI() const override { return {}; }
    engine::Ref<IAimingBehaviour> AimingBehaviour() const override;
    engine::Ref<ISight> Aimer() const override;
    AimPointInfo AimPoint() const override;
    engine::Vec3 TargetPosition() const override;

    // Firing
    engine::Ref<IUnitWeapon> Weapon() const override;
    engine::Ref<IUnitWeapon> GetWeapon(ShellType shellType) const override;
    virtual ShellType DefaultShellType() const;
    float WeaponReloadingProgress() const override;
    float GetROF(ShellType shellType) const override;
    float ROF() const { return GetROF(DefaultShellType()); }
    float GetHeating(ShellType shellType) const override { return 0; }
    float GetDamage() const override;
    bool PrimaryFire(engine::Vec3 position, engine::Rotation rotation) override { return false; }
    virtual void SecondaryFire(ShellType shellType, int targetId) {}
    bool StopFire() const { return m_stopFire; }
    void SetStopFire(bool value) { m_stopFire = value; }
    bool Burst() const override { return false; }   // every shot is announced on its own
    void StartBurst() override {}
    void StopBurst() override {}

    // Consumables
    Consumables& InstalledBattleConsumables() const override { return m_consumables.Installed(); }
    void InitConsumables(const Consumables& hangarConsumables) { m_consumables.Install(hangarConsumables); }
    void ConsumableUse(int slotID) { m_consumables.UseSlot(slotID, *m_mainWeapon); }
    void UseConsumablesByType(ConsumableSlotType slotType) { m_consumables.UseAll(slotType); }
    void AutoConsumablesApply() { UseConsumablesByType(ConsumableSlotType::Equipment); }
    void ResetConsumables() { m_consumables.Reset(); }
    bool UseConsumable(int consumableId) override { return m_consumables.Use(consumableId); }

    // Buffs
    IBuffDispatcher& BuffDispatcher() const override { return *m_buffDispatcher; }
    const std::vector<engine::Ref<BattleBuff>>& ActiveBuffs() const override { return m_buffs.Active(); }
    std::vector<engine::Ref<UnitsDB::IBuff>>& BlockedBuffs() override { return m_buffs.Blocked(); }
    engine::Ref<BattleBuff> GetActiveBuff(int buffID) const override { return m_buffs.Find(buffID); }
    engine::Ref<BattleBuff> GetActiveBuffByType(Setting buffType, bool isNegative) const override
    {
        return m_buffs.Find(buffType, isNegative);
    }
    void AddActiveBuff(engine::Ref<BattleBuff> buff) override { m_buffs.Add(buff); }
    void RemoveActiveBuff(engine::Ref<BattleBuff> buff) override { m_buffs.Remove(buff); }

    // Damage
    engine::Ref<IHPSystem> HPSystem() const override { return m_hpSystem; }
    engine::Ref<ICritZoneController> CritZoneController() const override { return m_damage.CritZones(); }
    int CalcDamage(int attack, engine::Ref<engine::Collider> collider, engine::Ref<IUnitBehaviour> performer) override
    {
        return m_damage.ScaledByZone(attack, collider);
    }
    void ChangeHitPoints(int attackerID, int delta, engine::Vec3 hitPoint, ShellType shellType, bool crit) override;
    void GiveDamage(
        IUnitBehaviour& victim, float damage, int consumableId, const std::vector<Setting>& debuffs) override
    {
        m_damage.CountGiven(victim, damage, consumableId, debuffs);
    }
    void AddDamagedCritZones(const std::vector<CritZoneType>& zoneTypes) override
    {
        m_damage.SetDamagedZones(zoneTypes);
    }
    void DamageCritZones(int damage, const std::vector<CritZoneType>& zones) override
    {
        m_damage.DamageZones(damage, zones);
    }
    void Explode() override;
    void Respawn(engine::Vec3 position, engine::Rotation rotation, bool restoreLife, bool firstTime) override;

    // Looks and sounds
    bool IsMarked() const override { return m_looks.IsMarked(); }
    void SetMarkedStatus(bool marked, bool byMe) override { m_looks.Mark(marked, byMe); }
    void SendMessageToFX(Message message, engine::Params parameters) override;   // to both
    void SendMessageToOnlyFX(Message message, engine::Params parameters);
    void SendMessageToOnlySound(Message message, engine::Params parameters) override;

    // Life cycle
    void InitComponents(bool force) override;
    void SendToContainer() override;
    /// Runs SetUp. A failure is logged and reported to the game server.
    void OnSpawned(int sender, double time, engine::SharedView& view) final;
    void StepCreate() override;
    void StepPhysics() override;
    void StepFrame() override;
    void StepDestroy() override;

protected:
    /// Binds the vehicle to its spawn record and registers it with the battle.
    virtual void SetUp();
    virtual void NormalUpdate();   // every frame while the vehicle lives and the battle has not ended
    virtual void MinePhysicsUpdate() {}   // these two while the battle is on
    virtual void NotMinePhysicsUpdate() {}
    virtual void Death(int attackerId);
    /// Gives a bot its AI on the master client.
    virtual void ReanimateBot();
    virtual void Unsubscribes();

    virtual void OnUnitTakesDamage(EventId id, const EventInfo& info);
    virtual void OnTargetAimed(EventId id, const EventInfo& info) {}
    virtual void OnIamMaster(EventId id, const EventInfo& info);
    virtual void OnMasterSwitched(EventId id, const EventInfo& info);

    KV::Weapon& MainWeapon() const { return *m_mainWeapon; }
    bool MayFire() const;   // the battle goes on and the weapon is ready
    void FireMainWeapon(engine::Vec3 position, engine::Rotation rotation, float currentAcceleration);
    const std::vector<CritZoneType>& DamagedCritZones() const { return m_damage.DamagedZones(); }   // by the last hit
    int CheckBotStat(const std::string& propertyKey) const;   // a number among the room's properties, else 0

    engine::Injected<ICollidersContainer> m_collidersContainer;
    engine::Injected<IInput> m_input;
    engine::Injected<IOptions> m_options;

private:
    static constexpr float BOT_AIMING_PERIOD = 0.25f;   // seconds

    // Creation
    engine::Ref<KV::Weapon> GetWeaponByType(WeaponType type);
    void SetUpOwnVehicle();
    void JoinBattle();
    void AnnounceOwnVehicle();
    void Subscribes();
    template<class Function> void ForEachHandler(Function function);
    std::vector<engine::Ref<ISender>> HeardServices() const;

    // Input and the frame
    void OnButton(const engine::Params& parameters);
    void OnAxis(const engine::Params& parameters);
    void RelayHit(const engine::Params& parameters);
    void BurstControl();
    void UpdateAiming();

    // The battle's events
    void OnBattleStart(EventId id, const EventInfo& info);
    void OnDisconnect(EventId id, const EventInfo& info);
    void RoomPropsChanged(EventId id, const EventInfo& info);
    void OnBuffStarted(engine::Ref<UnitsDB::IBuff> buff);
    void AnnounceOwnDeath(int attackerId);

    VehicleConsumables m_consumables{*this};
    VehicleBuffs m_buffs{*this};
    VehicleDamage m_damage{*this};
    VehicleLooks m_looks{*this};
    engine::Ref<IHPSystem> m_hpSystem;
    engine::Ref<KV::Weapon> m_mainWeapon;
    mutable engine::Ref<IAimingBehaviour> m_aimingBehaviour;
    float m_aimingTimer = BOT_AIMING_PERIOD;
    bool m_stopFire = false;   // after a disconnection

    float m_xAxis = 0;
    float m_yAxis = 0;
    engine::Vec2 m_rightStick;
    bool m_fireButtonPressed = false;
    bool m_backInverse = false;
    bool m_cruiseControl = false;

    bool m_proceedJump = false;
    bool m_inWater = false;

    engine::Injected<IBaseDispatcher> m_baseDispatcher{engine::Optional};
    engine::Injected<IBuffDispatcher> m_buffDispatcher;
    engine::Injected<IConsole> m_console{engine::Optional};
    engine::Injected<IGameController> m_gameController;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<ITeamManager> m_teamManager;
    engine::Injected<IUI> m_ui;
};
}
