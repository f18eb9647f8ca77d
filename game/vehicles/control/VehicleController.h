#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/rooms/ISpawned.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/bots/ITarget.h"
#include "game/interfaces/bots/navigation/IMovable.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/interfaces/vehicles/IVehicleLogic.h"
#include "game/vehicles/weapons/IWeaponCarrier.h"

namespace engine
{
class RigidBody;
class RoomClient;
struct RoomPlayer;
}

namespace Navigation
{
class IGabaritPointsCalculator;
}

namespace KV
{
class EventInfo;
class IBaseDispatcher;
class IBattleController;
class IBattleStatistics;
class IBattleTutorial;
class ICollidersContainer;
class IConsole;
class IDataContainer;
class IEffectsSettings;
class IGameController;
class IInput;
class ILogger;
class IMainData;
class IOptions;
class IPlayerListController;
class IProfile;
class ISceneManager;
class ISoundSettings;
class IStatistics;
class ITeamManager;
class IUI;
class IVehicleMarker;
class SettingsContainer;
class Weapon;
enum class ConsumableSlotType : int;
enum class EventId : int;
enum class WeaponType : int;

/// A vehicle in battle. The component stands on the vehicle's model, below the root object that has the rigid body and
/// the shared view. There are three kinds on each client: the player's own vehicle, bots, and other players' vehicles.
/// A client simulates the vehicles whose view it owns (its own, and on the master all bots); the others are copies.
///
/// The sources: VehicleSetup.cpp (creation and removal), VehicleUpdate.cpp (input and the frame), VehicleBuffs.cpp,
/// VehicleDamage.cpp and VehicleQueries.cpp. Subclasses add the driving.
class VehicleController : public NodeSenderBase,
                          public virtual engine::ISpawned,
                          public virtual IWeaponCarrier,
                          public virtual IVehicleLogic,
                          public virtual ITarget,
                          public virtual IUnitIndicator,
                          public virtual ICollider,
                          public virtual IBuffController,
                          public virtual Navigation::IMovable
{
public:
    // Identity and ownership
    std::string Name() const override;
    std::string Nick() const override;
    int64_t ID() const override { return m_id; }
    int Id() const;   // of the model
    TankData& Data() const override { return *m_data; }
    int OwnerID() const override;
    engine::Ref<IUIPlayer> PlayerData() const override { return m_playerData; }
    engine::Ref<engine::RoomPlayer> Player() const { return m_player; }   // who spawned it, unless they had left
    bool IsBot() const override;
    bool IsMine() const override { return !IsBot() && IsSimulated(); }
    bool IsMineForEvents() const override;
    bool IsSimulated() const;   // this client owns the vehicle's view
    int Team() const override;
    bool IsAlly() const override;
    bool IsMainsFriend() const;
    engine::Ref<IUnitBattle> UnitBattle() const override;
    UnitClass Class() const override;
    std::string ModelTank() const override;
    int Level() const override;
    TypeMapIndicator CurrentTypeMapIndicator() const override;

    // Parts
    engine::Ref<engine::SceneObject> Transform() const override { return m_transform; }
    void SetTransform(engine::Ref<engine::SceneObject> root) override { m_transform = root; }
    engine::Ref<engine::SharedView> SharedView() const override { return m_view; }
    void SetSharedView(engine::Ref<engine::SharedView> view) override { m_view = view; }
    engine::Ref<engine::TransformSync> TransformSync() const override { return m_transformSync; }
    void SetTransformSync(engine::Ref<engine::TransformSync> sync) override { m_transformSync = sync; }
    KV::UnitOptions& UnitOptions() const override { return *m_opts; }
    engine::Ref<engine::SceneObject> Body() const override { return m_body; }
    engine::Ref<engine::SceneObject> CameraPoint() const override;
    engine::Ref<ITurretController> TurretController() const override { return m_turretController; }
    engine::Ref<IHPSystem> HPSystem() const override { return m_hpSystem; }
    engine::Ref<ICritZoneController> CritZoneController() const override { return m_critZoneController; }
    engine::Ref<IAimingBehaviour> AimingBehaviour() const override;   // these two are added at their first use
    engine::Ref<ISight> Aimer() const override;
    engine::Ref<KV::BotAI> BotAI() const override { return {}; }
    engine::Ref<IUnitBehaviour> Unit() override { return *this; }
    engine::Ref<IUnitIndicator> Indicator() override { return *this; }
    engine::Ref<IBuffController> BuffController() override { return *this; }
    engine::LayerMask CheckObstacleMask() const override { return m_checkObstacleMask; }
    engine::LayerMask HitMask() const { return m_hitMask; }
    int OwnLayer() const { return m_ownLayer; }
    engine::Ref<engine::SceneObject> Bumper() const { return m_bumper; }
    engine::Ref<engine::SceneObject> IndicatorPoint() const { return m_indicatorPoint; }
    engine::Ref<engine::Collider> BodyCollider() const;
    const std::vector<engine::Ref<engine::Collider>>& BoundColliders() const { return m_boundColliders; }

    // Parameters
    KV::Settings& Settings() const override;
    void SetSettings(const KV::Settings& settings);   // keeps a copy
    float Percent() const override;
    float SpeedPercent() const;
    float MaxVelocity() const override;
    float MaxVelocityRotate() const override;

    // Points and velocities
    engine::Vec3 Position() const override;
    engine::Vec3 DestinationPoint() const override;
    engine::Vec3 ApproachPoint() const override;
    engine::Vec3 FrontPoint() const override;
    engine::Vec3 IndicatorPointPosition() const override;
    virtual engine::Vec3 IndicatorDeltaOffset() const { return {}; }
    virtual engine::Vec3 TargetPoint() const { return Position(); }
    virtual float VelocityWeight() const { return 1; }   // these two make up the potential point
    virtual float ForwardWeight() const { return 1; }
    engine::Vec3 PotentialPoint() const override;
    engine::Vec3 TargetPosition() const override;
    AimPointInfo AimPoint() const override;
    engine::Vec3 Velocity() const override { return CurrentVelocity(); }
    virtual engine::Vec3 AngularVelocity() const;
    engine::Vec3 CurrentVelocity() const override;   // these two are the rigid body's
    engine::Vec3 CurrentAngularVelocity() const override;
    engine::Vec3 LocalVelocity() const;
    engine::Vec3 LocalAngularVelocity() const override;
    engine::Vec3 VelocityInMemory() const { return m_velocityMemory[0]; }   // before a collision of the last step
    float Odometer() const override { return m_odometer; }

    // Extent, and the vehicle as a target and obstacle of bots
    engine::Bounds BodyMeshBounds() const override { return m_bodyMeshBounds; }
    float SqrBodyZSize() const { return m_bodyMeshBounds.Size().z * m_bodyMeshBounds.Size().z; }
    engine::Bounds GetEntireAimBounds() const override;
    const std::vector<engine::Vec3>& GabaritPoints() const override;
    const std::vector<engine::Vec3>& GabaritPointsMove() const override;
    engine::Ref<Navigation::IObstacle> Obstacle() const override { return m_obstacle; }
    engine::Ref<Navigation::IObstacle> ObstacleOuter() const override { return m_obstacleOuter; }
    float Size(engine::Vec3 axis) const override;
    bool AimTargetable() const override { return true; }
    bool UseApproachPoint() const override { return m_useApproachPoint; }
    void SetUseApproachPoint(bool value) override { m_useApproachPoint = value; }
    float PathUpdateInterval() const override { return 0.5f; }
    engine::Action<>& TargetDestroyed() override { return m_targetDestroyed; }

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

    // Firing
    engine::Ref<IUnitWeapon> Weapon() const override;
    engine::Ref<IUnitWeapon> GetWeapon(ShellType shellType) const override;
    float WeaponReloadingProgress() const override;
    float GetROF(ShellType shellType) const override;
    float ROF() const { return GetROF(DefaultShellType()); }
    float GetHeating(ShellType shellType) const override { return 0; }
    float GetDamage() const override;
    bool PrimaryFire(engine::Vec3 position, engine::Rotation rotation) override { return false; }
    virtual void SecondaryFire(ShellType shellType, int targetId) {}
    virtual ShellType DefaultShellType() const;
    bool StopFire() const { return m_stopFire; }
    void SetStopFire(bool value) { m_stopFire = value; }
    bool Burst() const override { return false; }   // every shot is announced on its own
    void StartBurst() override {}
    void StopBurst() override {}

    // Consumables and buffs
    Consumables& InstalledBattleConsumables() const override { return *m_installedBattleConsumables; }
    void InitConsumables(const Consumables& hangarConsumables);
    void ConsumableUse(int slotID);
    void UseConsumablesByType(ConsumableSlotType slotType);
    void AutoConsumablesApply();   // uses the equipment
    void ResetConsumables();
    bool UseConsumable(int consumableId) override;
    IBuffDispatcher& BuffDispatcher() const override { return *m_buffDispatcher; }
    const std::vector<engine::Ref<BattleBuff>>& ActiveBuffs() const override { return m_activeBuffs; }
    std::vector<engine::Ref<UnitsDB::IBuff>>& BlockedBuffs() override { return m_blockedBuffs; }
    engine::Ref<BattleBuff> GetActiveBuff(int buffID) const override;
    engine::Ref<BattleBuff> GetActiveBuffByType(Setting buffType, bool isNegative) const override;
    void AddActiveBuff(engine::Ref<BattleBuff> buff) override { m_activeBuffs.push_back(buff); }
    void RemoveActiveBuff(engine::Ref<BattleBuff> buff) override;
    bool IsDetected() const override;
    void SetIsDetected(bool value) override;

    // Damage, death and respawn
    int CalcDamage(int attack, engine::Ref<engine::Collider> collider, engine::Ref<IUnitBehaviour> performer) override;
    void ChangeHitPoints(int attackerID, int delta, engine::Vec3 hitPoint, ShellType shellType, bool crit) override;
    void GiveDamage(
        IUnitBehaviour& victim, float damage, int consumableId, const std::vector<Setting>& debuffs) override;
    void AddDamagedCritZones(const std::vector<CritZoneType>& zoneTypes) override;
    void DamageCritZones(int damage, const std::vector<CritZoneType>& zones) override;
    bool IsDestroyed() const override { return m_isDestroyed; }
    bool IsHidden() const override { return m_isDestroyed; }
    void SetIsDestroyed(bool value) override;
    void Explode() override;
    void Respawn(engine::Vec3 position, engine::Rotation rotation, bool restoreLife, bool firstTime) override;

    // Looks and sounds
    bool IsMarked() const override { return m_isMarked; }
    void SetMarkedStatus(bool marked, bool byMe) override;
    void SendMessageToFX(Message message, engine::Params parameters) override;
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
    virtual float OdometerRatio() const = 0;
    virtual void Death(int attackerId);
    /// Gives a bot its AI on the master client.
    virtual void ReanimateBot();
    virtual void Unsubscribes();

    virtual void OnUnitTakesDamage(EventId id, const EventInfo& info);
    virtual void OnTargetAimed(EventId id, const EventInfo& info) {}
    virtual void OnIamMaster(EventId id, const EventInfo& info);
    virtual void OnMasterSwitched(EventId id, const EventInfo& info);

    engine::RigidBody& RigidBody() const;
    KV::Weapon& MainWeapon() const { return *m_mainWeapon; }
    bool MayFire() const;   // the battle goes on and the weapon is ready
    void FireMainWeapon(engine::Vec3 position, engine::Rotation rotation, float currentAcceleration);
    void StoreVehiclePosition();   // advances the odometer
    int CheckBotStat(const std::string& propertyKey) const;   // a number among the room's properties, else 0
    bool IsAboutMe(const EventInfo& objectList) const;   // its first item is this vehicle's player id

    engine::LayerMask m_othersLayerMask;
    engine::Ref<engine::Collider> m_lowQualityCollider;
    std::vector<CritZoneType> m_damagedCritZones;   // by the last hit

    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<ICollidersContainer> m_collidersContainer;
    engine::Injected<IInput> m_input;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IOptions> m_options;
    engine::Injected<ILogger> m_logger{"vehicles"};

private:
    static constexpr float BOT_AIMING_PERIOD = 0.25f;   // seconds

    // Steps of the set-up
    void BindToSpawnRecord();
    void FindParts(bool force);
    void AddMinimapMarker();
    void InitObstacle();
    void InitSettings();
    void ApplySpawnParameters();
    void SetSimulated(bool isSimulated);
    engine::Ref<KV::Weapon> GetWeaponByType(WeaponType type);
    void SetLayers();
    void ResetMasks();
    void CollectBoundColliders();
    void Subscribes();
    template<class Function> void ForEachHandler(Function function);
    std::vector<engine::Ref<ISender>> HeardServices() const;
    void SetUpOwnVehicle();
    void JoinBattle();
    void AnnounceOwnVehicle();

    // Input and the frame
    void OnButton(const engine::Params& parameters);
    void OnAxis(engine::Params& parameters);
    void RelayHit(const engine::Params& parameters);
    void BurstControl();
    void UpdateAiming();
    void OnBattleStart(EventId id, const EventInfo& info);
    void OnDisconnect(EventId id, const EventInfo& info);
    void RoomPropsChanged(EventId id, const EventInfo& info);

    // Consumables and buffs
    void InstallOwnConsumables();
    void InstallBotConsumables();
    void ActivateBuffFromIndividualProduction();
    void ActivateClanBuff();
    void OnBuffStart(EventId id, const EventInfo& info);
    void OnBuffStop(EventId id, const EventInfo& info);
    void OnBlockBuffs(EventId id, const EventInfo& info);
    void OnPlayerDisconnected(EventId id, const EventInfo& info);
    void EndLocalBuffsOfBots();

    void AnnounceOwnDeath(int attackerId);
    void AnnounceKillByMe();

    engine::Ref<TankData> m_data;
    engine::Ref<engine::RoomPlayer> m_player;
    engine::Ref<IUIPlayer> m_playerData;
    int64_t m_id = 0;

    engine::Ref<engine::SceneObject> m_transform;   // the root
    engine::Ref<engine::SharedView> m_view;
    engine::Ref<engine::TransformSync> m_transformSync;
    engine::Ref<KV::UnitOptions> m_opts;
    engine::Ref<SettingsContainer> m_settingsContainer;
    engine::Ref<engine::SceneObject> m_body;
    engine::Ref<engine::SceneObject> m_bumper;
    engine::Ref<engine::SceneObject> m_indicatorPoint;
    engine::Ref<ITurretController> m_turretController;
    engine::Ref<KV::Weapon> m_mainWeapon;
    engine::Ref<IHPSystem> m_hpSystem;
    engine::Ref<ICritZoneController> m_critZoneController;
    engine::Ref<IVehicleMarker> m_vehicleMarker;
    mutable engine::Ref<IAimingBehaviour> m_aimingBehaviour;
    std::vector<engine::Ref<ISoundSettings>> m_soundsSettings;
    std::vector<engine::Ref<IEffectsSettings>> m_effectsSettings;

    engine::Bounds m_bodyMeshBounds;
    std::vector<engine::Ref<engine::Collider>> m_boundColliders;
    engine::Ref<Navigation::IObstacle> m_obstacle;
    engine::Ref<Navigation::IObstacle> m_obstacleOuter;
    int m_ownLayer = 0;
    engine::LayerMask m_hitMask;
    engine::LayerMask m_checkObstacleMask;

    float m_xAxis = 0;
    float m_yAxis = 0;
    engine::Vec2 m_rightStick;
    bool m_fireButtonPressed = false;
    bool m_backInverse = false;
    bool m_cruiseControl = false;
    bool m_stopFire = false;   // after a disconnection
    bool m_proceedJump = false;
    bool m_inWater = false;
    bool m_isDestroyed = false;
    bool m_isMarked = false;
    bool m_useApproachPoint = false;
    float m_aimingTimer = BOT_AIMING_PERIOD;
    float m_odometer = 0;
    engine::Vec3 m_storedVehiclePosition;
    std::array<engine::Vec3, 2> m_velocityMemory;   // of the last two physics steps, the older one first
    engine::Action<> m_targetDestroyed;

    engine::Ref<Consumables> m_installedBattleConsumables = engine::New<Consumables>();
    std::vector<engine::Ref<BattleBuff>> m_activeBuffs;
    std::vector<engine::Ref<UnitsDB::IBuff>> m_blockedBuffs;

    engine::Injected<IBaseDispatcher> m_baseDispatcher{engine::Optional};
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IBattleTutorial> m_battleTutorial{engine::Optional};
    engine::Injected<IBuffDispatcher> m_buffDispatcher;
    engine::Injected<IConsole> m_console{engine::Optional};
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IGameController> m_gameController;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IProfile> m_profile;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<ITeamManager> m_teamManager;
    engine::Injected<IUI> m_ui;
    engine::Injected<Navigation::IGabaritPointsCalculator> m_gabaritPoints{"GabaritPointsCalculatorFour"};
    engine::Injected<Navigation::IGabaritPointsCalculator> m_gabaritPointsByMove{"GabaritPointsCalculatorByMove"};
};
}
