#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/physics/RigidBody.h"
#include "game/core/bus/SubscriberComponent.h"

namespace KV
{
class IInput;
class IUnitBehaviour;

ENGINE_ENUM(PhysicEffectType, None = 0, Shot = 1, Hit = 2, Acceleration = 3, Steering = 4)
ENGINE_ENUM(ForceMode, Force, Impulse, Acceleration, Velocity)   // engine::Push, as templates write it

/// A short kick of torque that fades to zero.
struct PhysicEffect
{
    static constexpr const char* KeyField = "type";

    std::string name;
    PhysicEffectType type = PhysicEffectType::None;
    float duration = 0;   // seconds
    float torque = 0;   // for each second that remains
    ForceMode forceMode = ForceMode::Impulse;
    bool debug = false;
    engine::Run torqueRoutine;

    void Fields(engine::FieldList& fields);
};

/// Rocks a vehicle's body when it fires, is hit, starts, stops or steers. It is off on mobile devices.
class PhysicEffects final : public SubscriberComponent<>
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

    /// The body that is rocked: the vehicle's, unless another one was set.
    engine::Ref<engine::RigidBody> Rigidbody() const;
    void SetRigidbody(engine::Ref<engine::RigidBody> body) { m_rigidbody = body; }

    /// A kick with explicit values, for the caller to run: an impulse in each physics step, fading over `time` seconds.
    engine::Routine TorqueForce(float time, float direction, float torque, engine::Vec3 axis);

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    /// Lifts that side of the body. A new kick replaces a running one of the same type.
    void Apply(PhysicEffectType type, engine::Vec3 side);
    engine::Routine Kick(PhysicEffect effect, engine::Vec3 axis);
    void LogKick(const PhysicEffect& effect, std::string_view step, engine::Vec3 axis) const;

    std::vector<PhysicEffect> m_effects;
    engine::Ref<IUnitBehaviour> m_unit;
    engine::Ref<engine::RigidBody> m_rigidbody;
    engine::Injected<IInput> m_input;
};
}
