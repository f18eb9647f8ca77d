/*
 * Reports whether a bot's gun is on target and turns physics hits into aim points. Init must come
 * first, because Aiming and the sender dereference the unit. Aiming watches the gun's direction,
 * SetNewAimPointInfo watches the chosen target, and both send their event only on a change.
 */
#include "game/bots/targets/BotAimingBehaviour.h"

#include "engine/base/objects/Creatable.h"
#include "engine/navigation/ThinkingScope.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BotAimingBehaviour)

std::string BotAimingBehaviour::Description() const { return Here().Name; }

void BotAimingBehaviour::SetDescription(const std::string& name) { Here().Name = name; }

void BotAimingBehaviour::Init(IUnitBehaviour& unit)
{
    m_unit = unit;
    m_shotPoint = unit.TurretController()->ShotPoint();
}

void BotAimingBehaviour::Aiming()
{
    constexpr float onTargetAngle = 10;
    ThinkingScope thinking("aiming");
    bool isAimed = Angle(m_shotPoint->Forward(), m_unit->TargetPosition() - m_shotPoint->Position()) < onTargetAngle;
    // Stores the new result and compares the old, so the results false, true, true, false send two
    // events. No player is named here, hence the -1.
    if (std::exchange(m_aimed, isAimed) != isAimed)
        SendTargetAimed(-1, isAimed);
}

void BotAimingBehaviour::SetNewAimPointInfo(AimPointInfo pointInfo)
{
    // Must run before the assignment below, which overwrites the old target. A new point on the
    // same target is stored without an event, and an empty info is sent as -1 and false.
    if (pointInfo.Target() != m_aimPointInfo.Target())
        SendTargetAimed(pointInfo.IsEmpty() ? -1 : pointInfo.Target()->Data().PlayerID(), !pointInfo.IsEmpty());
    m_aimPointInfo = pointInfo;
}

AimPointInfo BotAimingBehaviour::GetAimPointFromHit(const Hit& hit) const
{
    AimPointInfo info;
    if (Ref<ICollider> collider = m_collidersContainer->GetCollider(hit.What))
    {
        info = AimPointInfo(hit.Point, *collider);
        // The spot in the collider's own space still fits after the collider has moved. A hit
        // without a collider carries only the world point.
        info.LocalPoint = collider->Transform()->ToLocal(hit.Point);
    }
    info.Point = hit.Point;
    return info;
}

void BotAimingBehaviour::SendTargetAimed(int targetId, bool isAimed) const
{
    // A unit without a weapon counts as not ready.
    bool isWeaponReady = m_unit->Weapon() && m_unit->Weapon()->IsReady();
    Dispatcher::Send(EventId::TargetAimed, EventInfo_U({m_unit->Data().PlayerID(), targetId, isAimed, isWeaponReady}),
        EventTargetType::Local);
}
}
