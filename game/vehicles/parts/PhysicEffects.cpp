#include "game/vehicles/parts/PhysicEffects.h"

#include "engine/base/Creatable.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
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

std::string PhysicEffects::Description() const { return "[PhysicEffects] " + Here().Name; }

void PhysicEffects::StepStart()
{
    m_unit = Here().Get<IUnitBehaviour>();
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
    auto latestFirst = m_effects | std::views::reverse;
    auto effect = std::ranges::find(latestFirst, type, &PhysicEffect::type);
    if (effect == latestFirst.end())
        return;

    const Vec3 axis = Cross(side, Here().Up());
    StopRoutine(effect->torqueRoutine);
    if (effect->debug)
        Log::Warning(Format("'{0}' - Apply '{1}'! Time: '{2}'; Dir: '{3}'; Force: '{4}'", Here().Name, type,
            effect->duration, axis, effect->torque));
    if (IsLive() && axis != Vec3::Zero)
        effect->torqueRoutine =
            RunRoutine(TorqueForce(effect->duration, axis * effect->torque, Push(effect->forceMode)));
}

Routine PhysicEffects::TorqueForce(float duration, Vec3 torque, Push push)
{
    for (float remaining = duration; remaining >= 0;)
    {
        remaining -= Clock::FixedStep();
        m_unit->UnitOptions().rigidbody->AddTorque(torque * remaining, push);
        co_await PhysicsStep();
    }
}
}
