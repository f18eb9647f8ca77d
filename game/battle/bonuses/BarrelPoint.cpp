/*
 * Turns a spawn point into an exploding one by overriding steps of BonusSpawnPoint. The base class
 * keeps control of spawning and collecting; here the group of targets grows from the collector to
 * the vehicles around it, and each target is pushed on the client that drives it. In the tutorial
 * the bonus is also easier to touch.
 */
#include "game/battle/bonuses/BarrelPoint.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/CapsuleShape.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/bonuses/MapBonusBase.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/UnitOptions.h"

using namespace engine;

namespace KV::Dustline::SpecialPoints
{
ENGINE_CLASS(BarrelPoint)

namespace
{
constexpr float ramForceCoefficient = 38;
constexpr float explosionRadius = 3;
constexpr float tutorialTriggerScale = 2;   // easier to hit
}

void BarrelPoint::Reset()
{
    // The search also finds this component, since a BarrelPoint is a BonusSpawnPoint itself.
    // Without a second point the fields stay as they are.
    for (const Ref<BonusSpawnPoint>& point : Here().GetAll<BonusSpawnPoint>())
        if (&*point != this)
            return CopyFields(*point);
}

void BarrelPoint::CreateBonus()
{
    BonusSpawnPoint::CreateBonus();
    // The base class creates no bonus when it does not know the buff id.
    if (!CurrentBonus() || !m_battleController->IsTutorial())
        return;
    if (Ref<CapsuleShape> trigger = CurrentBonus()->Here().GetBelow<CapsuleShape>(Inactive::Skip))
    {
        trigger->SetRadius(trigger->Radius() * tutorialTriggerScale);
        trigger->SetHeight(trigger->Height() * tutorialTriggerScale);
    }
}

BarrelPoint::Units BarrelPoint::GetTargets(int playerId) const
{
    Units targets = BonusSpawnPoint::GetTargets(playerId);
    // A vehicle with two bumpers in the sphere is added once, so it gets one buff and one push.
    for (const Ref<Collider>& bumper : BumpersWithin(explosionRadius))
        if (auto unit = bumper->Here().GetAbove<IUnitBehaviour>(); unit && std::ranges::count(targets, unit) == 0)
            targets.push_back(unit);
    return targets;
}

void BarrelPoint::ApplyLocalSpecialEffects(IUnitBehaviour& vehicle)
{
    Vec3 barrel = Here().Position();
    // An Accelerate of 2 and a mass of 10 give 2 * 10 * 38 = 760.
    float force = vehicle.Settings()[Setting::Accelerate]->Current() * vehicle.UnitOptions().rigidbody->Mass *
        ramForceCoefficient;
    Dispatcher::Send(EventId::RamAddForce,
        EventInfo_U({vehicle.OwnerID(), barrel, Normalised(vehicle.Position() - barrel), force}),
        EventTargetType::Local);
}
}
