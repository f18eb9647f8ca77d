#pragma once

#include "engine/scene/Component.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/vehicles/ITurretController.h"

namespace KV
{
/// Turns a vehicle's turret in yaw and its shot point in pitch.
class TurretController final : public engine::Component, public virtual ITurretController
{
public:
    engine::Vec3 TurretDirection() const override { return m_turretDirection; }
    void SetTurretDirection(engine::Vec3 direction) override { m_turretDirection = direction; }
    engine::Ref<engine::Collider> TurretCollider() const override { return m_turretCollider; }
    engine::Ref<engine::SceneObject> Turret() const override { return m_turret; }
    engine::Ref<engine::SceneObject> ShotPoint() const override { return m_shotPoint; }
    engine::Ref<engine::SceneObject> CannonEnd() const override { return m_cannonEnd; }
    engine::Ref<engine::SceneObject> Cannon() const override { return m_shotPoint; }
    float TurretSpeed() const override;
    const Clamper& VerticalAngles() const { return m_verticalAngles; }
    void SetVerticalAngles(const Clamper& angles) override { m_verticalAngles = angles; }

    void Init() override;
    /// Sets the parts that Init() would look for by name.
    void Init(engine::Ref<engine::SceneObject> turret, engine::Ref<engine::SceneObject> cannon,
        engine::Ref<engine::SceneObject> cannonEnd, engine::Ref<engine::SceneObject> shotPoint,
        engine::Ref<engine::Collider> turretCollider);
    void Init(KV::Settings& settings) override;
    void ResetTurret() override;

    // For vehicles that this client simulates
    void SetTargetPoint(engine::Vec3 point) override;
    engine::Vec3 AimingDirection(engine::Vec3 position) const { return m_targetPoint - position; }
    // The way to the target point as axes of -1 to 1, full from one degree on
    float TurretAxisControl() const;
    float CannonAxisControl() const;
    void TurretRotation(float deltaTime) override;   // bots: towards the target point
    void TurretJoystickRotation() override;   // the player: towards the turret direction
    void CannonRotation(float deltaTime) override;
    float CannonError() const override;

    // For copies, with angles from the network
    void SetTurretAngle(float angle) override;
    void SetTurretAngle(float velocity, float angle) override;
    void SetCannonAngle(float angle) override;
    void SetCannonAngle(float deltaTime, float angle) override;

    void Fields(engine::FieldList& fields) override;

private:
    /// The angle by which a part has to turn about one of its axes to face the target point.
    float AngleToTarget(const engine::SceneObject& part, engine::Vec3 axis) const;

    engine::Ref<engine::SceneObject> m_turret;
    engine::Ref<engine::SceneObject> m_shotPoint;
    engine::Ref<engine::SceneObject> m_cannon;
    engine::Ref<engine::SceneObject> m_cannonEnd;
    engine::Ref<engine::Collider> m_turretCollider;
    Clamper m_verticalAngles{-60, 0, 15};
    bool m_allowHorizontalAngles = false;   // limits the yaw of a bot's turret
    Clamper m_horizontalAngles{-5, 0, 5};
    float m_turretRotationSpeedQualifier = 0.7f;
    float m_cannonSpeed = 50;   // degrees a second

    engine::Ref<KV::Settings> m_settings;
    bool m_canMove = false;   // a target point has been set since the last reset
    engine::Vec3 m_targetPoint;
    engine::Vec3 m_turretDirection;
    float m_yaw = 0;   // local angles, -180 to 180
    float m_pitch = 0;
};
}
