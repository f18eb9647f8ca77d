#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/bots/ITarget.h"
#include "game/interfaces/bots/navigation/IMovable.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/vehicles/control/VehicleFootprint.h"

namespace engine
{
class RigidBody;
class RoomClient;
struct RoomPlayer;
}

namespace KV
{
class EventInfo;
class IBattleController;
class ILogger;
class IMainData;
class IPlayerListController;
class SettingsContainer;

/// What a vehicle in battle is: its owner, the parts of its model, its parameters, its place and motion. It answers the
/// questions of the whole battle. VehicleController adds what the vehicle does.
///
/// There are three kinds on each client: the player's own vehicle, bots, and other players' vehicles. A client
/// simulates the vehicles whose shared view it owns (its own, and on the master all bots); the others are copies.
///
/// The sources: VehicleState.cpp (the answers) and VehicleStateSetup.cpp.
class VehicleState : public NodeSenderBase,
                     public virtual IUnitBehaviour,
                     public virtual ITarget,
                     public virtual IUnitIndicator,
                     public virtual ICollider,
                     public virtual IBuffController,
                     public virtual Navigation::IMovable
{
public:
    // Its owner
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
    bool IsAboutMe(const EventInfo& objectList) const;   // its first item is this vehicle's player id

    // Its parts. The component stands on the vehicle's model, below the root object that has the rigid body and the
    // shared view.
    engine::Ref<engine::SceneObject> Transform() const override { return m_transform; }   // the root
    void SetTransform(engine::Ref<engine::SceneObject> root) override { m_transform = root; }
    engine::Ref<engine::SharedView> SharedView() const override { return m_view; }
    void SetSharedView(engine::Ref<engine::SharedView> view) override { m_view = view; }
    engine::Ref<engine::TransformSync> TransformSync() const override { return m_transformSync; }
    void SetTransformSync(engine::Ref<engine::TransformSync> sync) override { m_transformSync = sync; }
    KV::UnitOptions& UnitOptions() const override { return *m_opts; }
    engine::Ref<engine::SceneObject> Body() const override { return m_body; }
    engine::Ref<engine::Collider> BodyCollider() const;
    engine::Ref<engine::SceneObject> Bumper() const { return m_bumper; }
    engine::Ref<engine::SceneObject> IndicatorPoint() const { return m_indicatorPoint; }
    engine::Ref<engine::SceneObject> CameraPoint() const override;
    engine::Ref<ITurretController> TurretController() const override { return m_turretController; }
    engine::Ref<IUnitBehaviour> Unit() override { return *this; }
    engine::Ref<IUnitIndicator> Indicator() override { return *this; }
    engine::Ref<IBuffController> BuffController() override { return *this; }

    // Its parameters
    KV::Settings& Settings() const override;
    void SetSettings(const KV::Settings& settings);   // keeps a copy
    float Percent() const override;
    float SpeedPercent() const;
    float MaxVelocity() const override;
    float MaxVelocityRotate() const override;
    bool IsDetected() const override;
    void SetIsDetected(bool value) override;
    bool IsDestroyed() const override { return m_isDestroyed; }
    bool IsHidden() const override { return m_isDestroyed; }
    void SetIsDestroyed(bool value) override;

    // Its place
    engine::Vec3 Position() const override;
    engine::Vec3 DestinationPoint() const override;
    engine::Vec3 ApproachPoint() const override;
    engine::Vec3 FrontPoint() const override;
    engine::Vec3 IndicatorPointPosition() const override;
    virtual engine::Vec3 IndicatorDeltaOffset() const { return {}; }
    virtual engine::Vec3 TargetPoint() const { return Position(); }
    engine::Vec3 PotentialPoint() const override;
    virtual float VelocityWeight() const { return 1; }   // these two make up the potential point
    virtual float ForwardWeight() const { return 1; }

    // Its motion
    engine::Vec3 Velocity() const override { return CurrentVelocity(); }
    virtual engine::Vec3 AngularVelocity() const;
    engine::Vec3 CurrentVelocity() const override;   // these two are the rigid body's
    engine::Vec3 CurrentAngularVelocity() const override;
    engine::Vec3 LocalVelocity() const;
    engine::Vec3 LocalAngularVelocity() const override;
    engine::Vec3 VelocityInMemory() const { return m_velocityMemory[0]; }   // before a collision of the last step
    float Odometer() const override { return m_odometer; }

    // Its extent
    engine::Bounds BodyMeshBounds() const override { return m_bodyMeshBounds; }
    float SqrBodyZSize() const { return m_bodyMeshBounds.Size().z * m_bodyMeshBounds.Size().z; }
    const std::vector<engine::Ref<engine::Collider>>& BoundColliders() const { return m_boundColliders; }
    engine::Bounds GetEntireAimBounds() const override;
    const std::vector<engine::Vec3>& GabaritPoints() const override { return m_footprint.Points(); }
    const std::vector<engine::Vec3>& GabaritPointsMove() const override { return m_footprint.PointsMove(); }
    float Size(engine::Vec3 axis) const override { return m_footprint.Size(axis); }
    engine::Ref<Navigation::IObstacle> Obstacle() const override { return m_footprint.Obstacle(); }
    engine::Ref<Navigation::IObstacle> ObstacleOuter() const override { return m_footprint.ObstacleOuter(); }

    // Its physics layers
    int OwnLayer() const { return m_ownLayer; }
    engine::LayerMask HitMask() const { return m_hitMask; }
    engine::LayerMask CheckObstacleMask() const override { return m_checkObstacleMask; }

    // As a target of bots
    bool AimTargetable() const override { return true; }
    bool UseApproachPoint() const override { return m_useApproachPoint; }
    void SetUseApproachPoint(bool value) override { m_useApproachPoint = value; }
    float PathUpdateInterval() const override { return 0.5f; }
    engine::Action<>& TargetDestroyed() override { return m_targetDestroyed; }

    void StepCreate() override;

protected:
    // Steps of the set-up
    void BindToView(int sender, engine::SharedView& view);
    void ReadSpawnRecord();
    void FindParts(bool force);
    void InitObstacle() { m_footprint.MakeObstacles(); }
    void InitSettings();
    void ApplySpawnParameters();
    void SetLayers();
    void CollectBoundColliders();
    void SetSimulated(bool isSimulated);

    bool IsSetUp() const { return bool(m_data); }
    engine::RigidBody& RigidBody() const;
    engine::LayerMask OthersLayerMask() const { return m_othersLayerMask; }   // of all other vehicles

    // Motion
    void StoreVelocity();   // every physics step
    void StoreVehiclePosition();   // advances the odometer
    void RestartOdometer(engine::Vec3 position) { m_storedVehiclePosition = position; }   // a jump doesn't count
    virtual float OdometerRatio() const = 0;
    void MoveObstacles() { m_footprint.MoveObstacles(); }

    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<ILogger> m_logger{"vehicles"};

private:
    void ResetMasks();

    engine::Ref<TankData> m_data;
    engine::Ref<engine::RoomPlayer> m_player;
    engine::Ref<IUIPlayer> m_playerData;
    int64_t m_id = 0;

    engine::Ref<engine::SceneObject> m_transform;
    engine::Ref<engine::SharedView> m_view;
    engine::Ref<engine::TransformSync> m_transformSync;
    engine::Ref<KV::UnitOptions> m_opts;
    engine::Ref<SettingsContainer> m_settingsContainer;
    engine::Ref<engine::SceneObject> m_body;
    engine::Ref<engine::SceneObject> m_bumper;
    engine::Ref<engine::SceneObject> m_indicatorPoint;
    engine::Ref<ITurretController> m_turretController;

    engine::Bounds m_bodyMeshBounds;
    std::vector<engine::Ref<engine::Collider>> m_boundColliders;
    VehicleFootprint m_footprint{*this};
    int m_ownLayer = 0;
    engine::LayerMask m_hitMask;
    engine::LayerMask m_othersLayerMask;
    engine::LayerMask m_checkObstacleMask;

    bool m_isDestroyed = false;
    bool m_useApproachPoint = false;
    engine::Action<> m_targetDestroyed;
    float m_odometer = 0;
    engine::Vec3 m_storedVehiclePosition;
    std::array<engine::Vec3, 2> m_velocityMemory;   // of the last two physics steps, the older one first

    engine::Injected<IPlayerListController> m_playerListController;
};
}
