#include "game/vehicles/shells/ShellSplash.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/vehicles/common/VehicleRules.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ShellSplash)

bool ShellSplash::ShellHit(const Hit& hit)
{
    Ref<IUnitBehaviour> victim = hit.What->Here().GetAbove<IUnitBehaviour>();
    Ref<IUnitBehaviour> shooter = Shooter();
    if (!Shell::ShellHit(hit))
        return false;
    if (!shooter)
        return true;

    // The shell still stands where this frame's step began, which can be farther from the impact than the splash
    // reaches.
    Advance(MoveDirection(), hit.Distance);
    SplashDamage(*shooter, victim);
    return true;
}

void ShellSplash::RangeReached()
{
    Ref<IUnitBehaviour> shooter = Shooter();
    if (!shooter)
        return Disactivate();
    m_unitHit = false;
    SplashDamage(*shooter, nullptr);
    Explosion({});
}

/// Damages each enemy in range once, without fall-off and without the coefficients of crit zones.
void ShellSplash::SplashDamage(IUnitBehaviour& performer, const Ref<IUnitBehaviour>& directVictim)
{
    std::array<Ref<Collider>, 20> colliders;
    int count = Physics::FindInSphere(Here().Position(), m_shot.info.splashRange, m_shot.hitMask, colliders);
    int damage = Cut(m_shot.info.splashDamageRange * float(Damage()));

    std::vector<Ref<IUnitBehaviour>> damaged{directVictim};
    for (const Ref<Collider>& collider : std::span(colliders).first(count))
    {
        Ref<IUnitBehaviour> vehicle = collider->Here().GetAbove<IUnitBehaviour>();
        if (!vehicle || !AreEnemies(performer, *vehicle) || std::ranges::count(damaged, vehicle))
            continue;
        damaged.push_back(vehicle);
        ApplyDamage(performer, *vehicle, damage, collider->Here().Position());
    }
}
}
