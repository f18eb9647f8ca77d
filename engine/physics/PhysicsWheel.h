#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace engine
{
class RigidBody;

/// A wheel with its suspension, on an object below a body. It is attached to the body where its object is at creation,
/// so the object can then be moved to display the wheel. Code steers by rotating the body.
class PhysicsWheel final : public Component
{
public:
    void Fields(FieldList& fields) override;

    Vec3 Centre;   // at full spring compression, local to the object
    float Radius = 0.4f;
    float Travel = 0.3f;
    float Spring = 35000;   // N/m
    float Damper = 4500;   // N·s/m
    float ForwardGrip = 1;   // longitudinal friction coefficient
    float SideGrip = 2;
    /// The side grip while the body touches a wall or another body, and shortly after. With its full grip a car that
    /// meets a wall at a flat angle stops dead instead of sliding along it.
    float ScrapingGrip = 2;
    float TiltDamping = 0;   // the fraction of the body's pitch and roll rate that is removed per second
    float WheelMass = 20;

    float MotorTorque = 0;   // newton metres
    float BrakeTorque = 0;

    /// Returns whether the wheel touched the ground in the last physics step.
    bool OnGround(Hit* hit = nullptr) const;
    float Rpm() const;   // negative backwards
    void Pose(Vec3& position, Rotation& turn) const;

    void StepCreate() override;
    void StepActivate() override;
    void StepDeactivate() override;

private:
    friend class PhysicsWorld;

    struct Footing;
    static void DriveBody(RigidBody& body, float step);
    static void FindGround(RigidBody& body);
    static void Hold(RigidBody& body, const Footing& footing, float step);
    void Drive(RigidBody& body, Footing& footing);
    void Roll(const RigidBody& body, float step);
    float Reach() const { return Travel + Radius; }

    Ref<RigidBody> m_body;
    Vec3 m_place;   // in the body's space
    Rotation m_facing;

    Vec3 m_centre;   // this and the next: in world space, for the current step
    Vec3 m_up;
    Hit m_ground;
    float m_hang = 0;   // the current suspension extension
    float m_skidTime = 0;   // seconds until it has its full side grip again
    float m_turnSpeed = 0;   // radians per second
    float m_angle = 0;   // degrees
};
}
