/*
 * Turns vehicle events into short torque kicks on a rigid body. StepStart subscribes to the unit
 * and its weapon, Reaction translates each message into a kick type and a direction, and Apply
 * looks up the matching effect and starts Kick as a routine. Kick then pushes the body once per
 * physics step until its time runs out. TorqueForce stands apart from this path and uses no effect
 * from the list.
 */
#include "game/vehicles/parts/PhysicEffects.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "game/interfaces/vehicles/UnitOptions.h"

#include <ranges>

using namespace engine;

namespace KV
{
ENGINE_CLASS(PhysicEffects)

void PhysicEffect::Fields(FieldList& fields)
{
    fields("name", name)("type", type)("duration", duration)("torque", torque)("forceMode", forceMode)("debug", debug);
}

void PhysicEffects::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("effects", m_effects);
}

// Unless a body was set, this needs the unit that StepStart finds.
Ref<RigidBody> PhysicEffects::Rigidbody() const { return m_rigidbody ? m_rigidbody : m_unit->UnitOptions().rigidbody; }

void PhysicEffects::StepStart()
{
    m_unit = Here().Get<IUnitBehaviour>();
    // Leaving before the subscriptions means that no message arrives and no kick starts.
    if (m_input->IsMobile() || !m_unit || !m_unit->Weapon())
        return SwitchOn(false);
    m_unit->Weapon()->AddSubscriber(*this);
    m_unit->AddSubscriber(*this);
}

void PhysicEffects::Reaction(Message message, Params& parameters)
{
    constexpr float brakingShare = 0.7f;
    auto direction = [&] { return float(PickByValue<int>(parameters)); };
    switch (message)
    {
    case Message::Hit:
        // The vector in the message is a world position, turned here into a direction from the
        // vehicle to the point of the hit.
        if (PickByValue<bool>(parameters))
            Apply(PhysicEffectType::Hit, Normalised(PickByValue<Vec3>(parameters) - Here().Position()));
        return;
    case Message::WeaponUsed:
        return Apply(PhysicEffectType::Shot, m_unit->TurretController()->Turret()->Forward());
    case Message::MoveStateChange:
        return Apply(PhysicEffectType::Acceleration,
            Here().Forward() * direction() * (PickByValue<bool>(parameters) ? brakingShare : 1));
    case Message::SteerStateChange:
        return Apply(PhysicEffectType::Steering, Here().Right() * direction() * PickByValue<float>(parameters));
    default:
        return;
    }
}

void PhysicEffects::Apply(PhysicEffectType type, Vec3 side)
{
    // If several effects share a type, the last one in the list is used.
    auto latestFirst = m_effects | std::views::reverse;
    auto effect = std::ranges::find(latestFirst, type, &PhysicEffect::type);
    if (effect == latestFirst.end())
        return;

    // The axis is level with the body and at right angles to the side. It is zero when the side is
    // zero, as with a direction of 0, or points along the body's up.
    const Vec3 axis = Cross(side, Here().Up());
    // Stopping comes before the check of the axis, so even a zero axis ends the running kick of
    // this type.
    StopRoutine(effect->torqueRoutine);
    LogKick(*effect, "Apply", axis);
    if (IsLive() && axis != Vec3::Zero)
        effect->torqueRoutine = RunRoutine(Kick(*effect, axis));
}

// The effect is taken by value because the routine outlives the call that starts it.
Routine PhysicEffects::Kick(PhysicEffect effect, Vec3 axis)
{
    LogKick(effect, "TorqueForce", axis);
    for (float remaining = effect.duration; remaining >= 0;)
    {
        remaining -= Clock::FixedStep();
        // The time left scales the push: with a duration of 0.1, a torque of 10 and steps of 0.02,
        // the first impulses are 0.8, 0.6 and 0.4.
        Rigidbody()->AddTorque(axis * effect.torque * remaining, Push(effect.forceMode));
        co_await PhysicsStep();
    }
}

Routine PhysicEffects::TorqueForce(float time, float direction, float torque, Vec3 axis)
{
    while (time > 0)
    {
        time -= Clock::FixedStep();
        Rigidbody()->AddTorque(axis * torque * direction * time, Push::Impulse);
        co_await PhysicsStep();
    }
}

void PhysicEffects::LogKick(const PhysicEffect& effect, std::string_view step, Vec3 axis) const
{
    if (effect.debug)
        Log::Warning(Format("'{0}' - {1} '{2}'! Time: '{3}'; Dir: '{4}'; Force: '{5}'", Here().Name, std::string(step),
            effect.type, effect.duration, axis, effect.torque));
}
}
