#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace engine
{
class RigidBody;

/// A wheel with its suspension, on an object below a body. It holds on to the body at the place that its object has
/// when it is created, so the object itself may then be moved to show the wheel. Code steers by turning the body.
class PhysicsWheel final : public Component
{
public:
    void Fields(FieldList& fields) override;

    Vec3 Centre;   // of the wheel with the spring pressed together, local to the object
    float Radius = 0.4f;
    float Travel = 0.3f;
    float Spring = 35000;   // newtons for each metre
    float Damper = 4500;   // newtons for each metre in a second
    float ForwardGrip = 1;   // how much of its load it can push along the ground
    float SideGrip = 2;
    /// The side grip while the body touches a wall or another body, and shortly after. With its full grip a car that
    /// meets a wall at a flat angle stops dead instead of sliding along it.
    float ScrapingGrip = 2;
    float TiltDamping = 0;   // the share of the body's pitch and roll rate that it takes away in a second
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
    Vec3 m_place;   // below the body
    Rotation m_facing;

    Vec3 m_centre;   // these two in the world, in the present step
    Vec3 m_up;
    Hit m_ground;
    float m_hang = 0;   // how far the wheel hangs below its centre
    float m_skidTime = 0;   // seconds until it has its full side grip again
    float m_turnSpeed = 0;   // radians in a second
    float m_angle = 0;   // degrees
};
}
