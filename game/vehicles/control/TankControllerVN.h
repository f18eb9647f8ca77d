#pragma once

#include "game/vehicles/control/ObservedMotion.h"
#include "game/vehicles/control/TankController.h"
#include "game/vehicles/parts/EngineState.h"

namespace engine
{
class PhysicsWheel;
class Template;
}

namespace KV
{
class IMainCamera;
class ISkidmarksPoint;
class TransmissionController;

/// The arcade car. It drives forward by itself and the player only steers: the turn rate is set on the rigid body, and
/// the grip of the wheels makes the car go where it points.
///
/// The sources: TankControllerVN.cpp (set-up, looks and sounds), ArcadeDriving.cpp and ArcadeCombat.cpp.
class TankControllerVN : public TankController
{
public:
    /// With `realWheels` the wheel colliders drive the car; without, its velocity is set directly.
    void InitWheels(bool realWheels);
    /// Switches between full wheel physics and a car that slides on its hull.
    void SwitchPhysics(bool enablePhysics);
    float Gravity() const override { return m_gravity; }
    void SetGravity(float gravity) override { m_gravity = gravity; }

    using SkidmarksByWheel = std::unordered_map<engine::Ref<engine::PhysicsWheel>, engine::Ref<ISkidmarksPoint>>;
    const std::vector<engine::Ref<ISkidmarksPoint>>& SkidmarksPoints() const { return m_skidmarksPoints; }
    const SkidmarksByWheel& SkidmarksDictionary();   // the emitters that have a wheel collider
    void ChopSkidMarks();   // the next marks begin new tracks
    engine::Ref<KV::TransmissionController> TransmissionController() const { return m_transmission; }

    engine::Vec3 Velocity() const override;
    engine::Vec3 AngularVelocity() const override;

    float XAxisAcceleration() const override { return m_xAxisAcceleration; }
    float YAxisAcceleration() const override { return m_yAxisAcceleration; }
    bool IsBackwardInverted() const { return BackInverse(); }
    virtual float AccelerateWheels(float oldSpeed, float newSpeed) const { return newSpeed; }
    void MovePlayer() override;
    void AnimateClone() override;
    void StoreCloneRotation() override;
    float CurrentTurn() const override;
    void Turn(float value) override;

    bool PrimaryFire(engine::Vec3 position, engine::Rotation rotation) override;
    void StartBurst() override;   // announces a shot to the other clients
    void CollisionEnter(const engine::Contact& contact) override;
    void CollisionExit(const engine::Contact& contact) override;
    void Respawn(engine::Vec3 position, engine::Rotation rotation, bool restoreLife, bool firstTime) override;

    void InitComponents(bool force) override;
    void StepCreate() override;
    void StepLate() override;

protected:
    void SetUp() override;
    void NormalUpdate() override;
    void MinePhysicsUpdate() override { MovePlayer(); }
    void NotMinePhysicsUpdate() override;
    void Death(int attackerId) override;
    void Unsubscribes() override;
    void OnIamMaster(EventId id, const EventInfo& info) override;

private:
    // Driving
    void StandStill();
    bool HasRealWheels() const;
    void ReadAxes();
    float Accelerate(float oldValue, float newValue, float step, float inertionRatio) const;
    static int DirectionOf(float axis);
    void AnnounceSteering(float value);
    void AnnounceThrottle(float value);
    bool SteersByJoystick() const;
    float JoystickTurn();
    float DriveValue();
    void CheckOnGround();
    void Drive(float turnRate);
    void MoveWheels();
    engine::Routine CheckStuckTime();

    // Looks and sounds
    void ChooseLowQualityCollider();
    void OnMoveHelperLoaded(const engine::Ref<engine::Template>& helper);
    void UpdateHelpers();
    void ShowMovement(float turn);
    void SetEngineState(EngineState state);
    void DrawSkidmarks();
    void CheckForMoveEffect();
    void PlayMovementSounds(float turn);

    // Combat
    void TurnTurretToTarget();
    bool TargetInAffctedAngleArea() const;
    bool IsRam(const VehicleController& other, const engine::Contact& contact) const;
    void RamEffectProcess(IUnitBehaviour& victim);
    void OnShellHit(EventId id, const EventInfo& info);
    void OnStartBurstFire(EventId id, const EventInfo& info);
    void OnRamAddForce(EventId id, const EventInfo& info);

    static constexpr float DEAD_ZONE = 0.05f;   // of axes and of the drive value
    static constexpr float BRAKE_DELAY = 0.5f;   // seconds of rolling against the drive before the brakes act

    bool m_realWheels = true;
    float m_gravity = 0;
    float m_verticalKoefficient = 1;   // 1 on level ground, smaller uphill
    float m_brakeTimer = BRAKE_DELAY;
    float m_xAxisAcceleration = 0;
    float m_yAxisAcceleration = 0;
    float m_oldXAxis = 0;
    float m_oldYAxis = 0;
    engine::Vec3 m_needDirection;   // the heading that the joystick or the bot asks for
    engine::Run m_stuckCheck;

    engine::Ref<KV::TransmissionController> m_transmission;
    std::vector<engine::Ref<ISkidmarksPoint>> m_skidmarksPoints;
    SkidmarksByWheel m_skidmarksDictionary;   // built at its first use
    engine::Ref<engine::SceneObject> m_moveHelper;
    EngineState m_lastEngineState = EngineState::Idle;
    bool m_isMoveEffectOn = false;
    std::optional<double> m_soundRepeatTime;   // from when the movement sound is sent every step
    double m_nextTurnEffectTime = 0;

    ObservedMotion m_cloneMotion;

    std::map<uint64_t, double> m_ramHistory;   // the time of the last ram, by the victim's serial number

    engine::Injected<IMainCamera> m_mainCamera{engine::Optional};
};
}
