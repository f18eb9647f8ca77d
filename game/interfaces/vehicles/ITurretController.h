#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Collider;
class SceneObject;
}

namespace KV
{
class Clamper;
class Settings;

/// Turns the turret in yaw and the gun in pitch. All angles are in degrees.
class ITurretController
{
public:
    virtual ~ITurretController() = default;

    virtual engine::Vec3 TurretDirection() const = 0;
    virtual void SetTurretDirection(engine::Vec3 direction) = 0;
    virtual engine::Ref<engine::Collider> TurretCollider() const = 0;
    virtual engine::Ref<engine::SceneObject> Turret() const = 0;
    virtual engine::Ref<engine::SceneObject> ShotPoint() const = 0;
    virtual engine::Ref<engine::SceneObject> CannonEnd() const = 0;
    virtual engine::Ref<engine::SceneObject> Cannon() const = 0;   // the part that pitches: the shot point
    virtual float TurretSpeed() const = 0;
    virtual void Init() = 0;   // finds the parts
    virtual void Init(KV::Settings& settings) = 0;   // takes the vehicle's parameters and looks ahead
    virtual void ResetTurret() = 0;
    virtual void TurretRotation(float deltaTime) = 0;
    virtual void TurretJoystickRotation() = 0;
    virtual void SetVerticalAngles(const Clamper& angles) = 0;
    virtual void CannonRotation(float deltaTime) = 0;
    virtual float CannonError() const = 0;   // how far the gun still has to pitch, within its limits
    virtual void SetTargetPoint(engine::Vec3 point) = 0;
    virtual void SetTurretAngle(float angle) = 0;   // at once
    virtual void SetTurretAngle(float velocity, float angle) = 0;   // a step towards it
    virtual void SetCannonAngle(float angle) = 0;
    virtual void SetCannonAngle(float deltaTime, float angle) = 0;
};
}
