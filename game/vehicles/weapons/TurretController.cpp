/*
 * Keeps two angles, the yaw of the turret and the pitch of the shot point, and writes them to the
 * parts as local turns. On a simulated vehicle the rotation methods step these angles towards a
 * target point or a turret direction at a limited speed, while copies are given angles to take
 * over. Both routes end in the one-argument SetTurretAngle and SetCannonAngle, where m_yaw and
 * m_pitch change together with the parts. After a reset, TurretRotation and CannonRotation wait
 * for a new target point.
 */
#include "game/vehicles/weapons/TurretController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/vehicles/common/FindPart.h"
#include "game/vehicles/common/VehicleRules.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TurretController)

void TurretController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("turret", m_turret)("shotPoint", m_shotPoint)("cannon", m_cannon)("cannonEnd", m_cannonEnd);
    fields("turretCollider", m_turretCollider)("verticalAngles", m_verticalAngles)("cannonSpeed", m_cannonSpeed);
    fields("allowHorizontalAngles", m_allowHorizontalAngles)("horizontalAngles", m_horizontalAngles);
    fields("turretRotationSpeedQualifier", m_turretRotationSpeedQualifier);
}

void TurretController::Init()
{
    FindPart(m_shotPoint, Here(), {"Body/Turret/ShotPoint", "Body/Turret/Cannon/ShotPoint"});
    FindPart(m_turret, Here(), {"Body/Turret", "Turret"});
    FindPart(m_cannon, Here(), {"Body/Turret/Cannon", "Cannon"});
    FindPart(m_cannonEnd, Here(), {"Body/Turret/CannonEnd"});
    // A collider that is already set stays. The search starts from the turret, so it has to come
    // after the turret has been looked up.
    if (!m_turretCollider && m_turret)
        m_turretCollider = m_turret->GetBelow<Collider>(Inactive::Skip);
}

void TurretController::Init(Ref<SceneObject> turret, Ref<SceneObject> cannon, Ref<SceneObject> cannonEnd,
    Ref<SceneObject> shotPoint, Ref<Collider> turretCollider)
{
    m_turret = turret;
    m_cannon = cannon;
    m_cannonEnd = cannonEnd;
    m_shotPoint = shotPoint;
    m_turretCollider = turretCollider;
}

void TurretController::Init(KV::Settings& settings)
{
    m_settings = settings;
    ResetTurret();
}

void TurretController::ResetTurret()
{
    if (!m_turret)
        return;
    SetTurretAngle(0);
    SetCannonAngle(0);
    // Makes TurretRotation and CannonRotation ignore the old target point, which would otherwise
    // pull the parts away from zero again.
    m_canMove = false;
}

float TurretController::TurretSpeed() const
{
    constexpr float speedWithoutSettings = 10;
    return m_settings ? (*m_settings)[Setting::TurretSpeed]->Current() : speedWithoutSettings;
}

void TurretController::SetTargetPoint(Vec3 point)
{
    m_targetPoint = point;
    m_canMove = true;
}

float TurretController::AngleToTarget(const SceneObject& part, Vec3 axis) const
{
    // The direction is taken into the part's own frame, so the result is what is left to turn from
    // the present pose, not an absolute angle. That is why the rotation methods add it to m_yaw or
    // m_pitch.
    return AngleAbout(Vec3::Forward, part.DirectionToLocal(AimingDirection(part.Position())), axis);
}

float TurretController::TurretAxisControl() const { return Limit(AngleToTarget(*m_turret, Vec3::Up), -1.f, 1.f); }

float TurretController::CannonAxisControl() const { return Limit(AngleToTarget(*m_shotPoint, Vec3::Right), -1.f, 1.f); }

void TurretController::TurretRotation(float deltaTime)
{
    if (!m_canMove || !m_turret)
        return;
    // With the fallback speed of 10, the default qualifier of 0.7 and a frame of 0.02 s, the
    // turret turns at most 0.14 degrees.
    float step = TurretSpeed() * m_turretRotationSpeedQualifier * deltaTime;
    float yaw = m_yaw + Limit(AngleToTarget(*m_turret, Vec3::Up), -step, step);
    SetTurretAngle(m_allowHorizontalAngles ? Limit(yaw, m_horizontalAngles.Min(), m_horizontalAngles.Max()) : yaw);
}

void TurretController::TurretJoystickRotation()
{
    // Needs no target point, unlike TurretRotation, and applies neither the speed qualifier nor
    // the horizontal limits.
    if (!m_turret)
        return;
    float step = TurretSpeed() * Time().FrameTime();
    float error = AngleAbout(HorizontalDirection(m_turret->Forward()), m_turretDirection, Vec3::Up);
    SetTurretAngle(m_yaw + Limit(error, -step, step));
}

void TurretController::CannonRotation(float deltaTime)
{
    if (!m_canMove || !m_shotPoint)
        return;
    float error = AngleToTarget(*m_shotPoint, Vec3::Right);
    // Below one degree a step of 1 lets the whole error through. Above it, 50 degrees a second
    // over 0.02 s make a step of 1 degree.
    float step = std::abs(error) < 1 ? 1 : m_cannonSpeed * deltaTime;   // the last degree is closed at once
    SetCannonAngle(Limit(m_pitch + Limit(error, -step, step), m_verticalAngles.Min(), m_verticalAngles.Max()));
}

float TurretController::CannonError() const
{
    if (!m_canMove || !m_shotPoint)
        return 0;
    // Counts only what the limits let the cannon reach: at pitch 10 with 20 degrees to go and a
    // maximum of 15, the error is 5. Once the pitch is 15 it is 0, even if the target lies higher.
    float wanted = m_pitch + AngleToTarget(*m_shotPoint, Vec3::Right);
    return Limit(wanted, m_verticalAngles.Min(), m_verticalAngles.Max()) - m_pitch;
}

void TurretController::SetTurretAngle(float angle)
{
    // Wraps the angle into the half turn on either side of zero, so 190 is stored as -170. Limits
    // are applied by the callers that want them.
    m_yaw = AngleDifference(0, angle);
    if (m_turret)
        m_turret->SetLocalTurn(Rotation::About(Vec3::Up, m_yaw));
}

void TurretController::SetTurretAngle(float velocity, float angle)
{
    float step = TurretSpeed() * Time().FrameTime();
    // Goes the short way round: from 170 to -170 the difference is 20, not -340, and the
    // one-argument overload wraps a sum beyond 180.
    SetTurretAngle(m_yaw + Limit(AngleDifference(m_yaw, angle), -step, step));
}

void TurretController::SetCannonAngle(float angle)
{
    m_pitch = AngleDifference(0, angle);
    if (m_shotPoint)
        m_shotPoint->SetLocalTurn(Rotation::About(Vec3::Right, m_pitch));
}

void TurretController::SetCannonAngle(float deltaTime, float angle)
{
    float rate = Limit01(float(Time().Time()));
    SetCannonAngle(m_pitch + AngleDifference(m_pitch, angle) * rate * Time().FrameTime());
}
}
