#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace KV
{
class Wheel;

/// Marks a vehicle's hull for whoever builds its template.
class Body final : public engine::Component
{
};

/// Marks the object that holds a vehicle's suspension.
class Suspension final : public engine::Component
{
};

/// Moves the visible wheels every frame, and keeps the wheel colliders off while the battle is not on.
class SuspensionController final : public engine::Component
{
public:
    void Init();   // takes all wheels below its object
    void Init(std::vector<engine::Ref<Wheel>> wheels) { m_wheels = std::move(wheels); }   // in place of all below it
    /// Finds the wheels when it has none, and switches their wheel colliders on.
    void InitComponents();
    /// The velocities are in the vehicle's space; `isActive` tells whether the battle is on.
    void NormalUpdate(engine::Vec3 velocity, float yawVelocity, bool isActive);
    /// The same for the wheels alone, which spring back at `dampSpeed` instead of the template's value.
    void AnimateWheels(float dampSpeed, engine::Vec3 velocity, float yawVelocity, bool isActive);
    /// Returns whether one of the wheels' own colliders takes part in the contact.
    bool CheckGroundContacts(const engine::Contact& contact) const;
    engine::Ref<engine::SceneObject> Body() const;
    engine::Ref<engine::SceneObject> Suspension() const;
    /// Replaces the template's damping values by the standard ones.
    void ResetToDefaults();

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override { Init(); }

private:
    static constexpr float defaultDampSpeed = 8;
    static constexpr float defaultPullSpeed = 4;

    float m_dampValue = 0.06f;   // a template value that the wheels don't use
    float m_dampSpeed = defaultDampSpeed;   // at which wheels without a wheel collider spring back
    float m_pullSpeed = defaultPullSpeed;   // a template value that the wheels don't use
    float m_angularSpinRatio = 20;
    engine::Ref<engine::Collider> m_parkingCollider;   // carries the vehicle while its wheel colliders are off
    std::vector<engine::Ref<Wheel>> m_wheels;
};
}
