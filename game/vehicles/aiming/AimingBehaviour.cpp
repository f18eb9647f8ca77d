/*
 * Decides which enemy the player's vehicle is locked on and publishes that choice to the battle
 * data. Two sources feed the lock: Aiming() searches among the units while idle, and the camera's
 * ray arrives through OnCameraPointChanged. Both pass through SetNewAimPointInfo, which sets the
 * state and the published target, while m_aimPointInfo is the record that AimPoint() hands out.
 * Init has to run before the other calls, because it supplies the unit, the shot point and the
 * range.
 */
#include "game/vehicles/aiming/AimingBehaviour.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/render/DebugDraw.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "game/vehicles/aiming/DummyAimingBehaviour.h"
#include "game/vehicles/common/VehicleRules.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AimingBehaviour)
ENGINE_CLASS(DummyAimingBehaviour)

void AimingBehaviour::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("aimCapture", m_aimCapture)("checkingVectors", m_checkingVectors);
}

std::string AimingBehaviour::Description() const { return Here().Name; }

void AimingBehaviour::SetDescription(const std::string& name) { Here().Name = name; }

// The unit needs its turret controller and settings by now. The subscriptions come last, so that
// the first message or camera point finds the unit, the range and the option in place.
void AimingBehaviour::Init(IUnitBehaviour& unit)
{
    m_unit = unit;
    m_shotPoint = unit.TurretController()->ShotPoint();
    m_aimPointInfo = {};
    m_aimingDistance = unit.Settings()[Setting::AttackLength]->Max();
    ApplyAutoAimOption();
    m_options->AddSubscriber(*this);
    m_battleData->CameraPointChangedAction.Add(Bind<&AimingBehaviour::OnCameraPointChanged>(this));
}

int AimingBehaviour::Team() const { return m_unit->Team(); }

Ref<SceneObject> AimingBehaviour::Turret() const { return m_unit->TurretController()->Turret(); }

void AimingBehaviour::Reaction(Message message, Params& parameters)
{
    if (message == Message::Death)
    {
        ResetGunsight();
        SetNewAimPointInfo({});
    }
    else if (message == Message::SettingsChanged &&
        PickByValue<GameSettingsParameter>(parameters) == GameSettingsParameter::AutoAim)
        ApplyAutoAimOption();
}

// The record is cleared before the state changes, because going idle runs FollowCamera, which may
// store a fresh lock in it. The opposite order would wipe that record.
void AimingBehaviour::ApplyAutoAimOption()
{
    m_isAutoAim = m_options->AutoAim();
    m_aimPointInfo.SetTarget(nullptr);
    SetLockingState(LockingStates::Idle);
    m_battleData->SetAimedTarget(nullptr);
}

// The lock

void AimingBehaviour::SetLockingState(LockingStates state)
{
    // The new state is stored before the test, so what follows runs only on a change to Idle. That
    // also ends the recursion: FollowCamera comes back here through SetNewAimPointInfo, and a
    // second Idle equals the stored state and returns.
    if (std::exchange(m_lockingState, state) == state || state != LockingStates::Idle)
        return;
    // The release is booked for the unit that the battle data holds at this moment, so the
    // published target has to be replaced after this call, not before it.
    if (Ref<IUnitBehaviour> released = m_battleData->Target())
        m_releaseTimes[released] = Time().RealTime();
    FollowCamera();
}

bool AimingBehaviour::WasReleasedRecently(const Ref<IUnitBehaviour>& unit) const
{
    auto found = m_releaseTimes.find(unit);
    return found != m_releaseTimes.end() && Time().RealTime() - found->second <= m_gameData->AutoAimThreshold();
}

// Without AutoAim this does nothing, so neither the state nor the published target changes. The
// state goes first, since SetLockingState still has to read the old published target.
void AimingBehaviour::SetNewAimPointInfo(AimPointInfo pointInfo)
{
    if (!m_isAutoAim)
        return;
    SetLockingState(pointInfo.IsEmpty() ? LockingStates::Idle : LockingStates::Locked);
    m_battleData->SetAimedTarget(pointInfo.Target());
}

// Idle searches, Locked checks that the target is alive and in range, MovePoint leaves everything
// to the camera's ray. Without AutoAim a search does not lead to Locked, so the next call searches
// again and can pick another enemy.
void AimingBehaviour::Aiming()
{
    if (m_lockingState == LockingStates::MovePoint)
        return;
    if (m_lockingState == LockingStates::Idle)
        return FindTarget();

    // The range is measured to where the target is now, not to where it was locked.
    Ref<IUnitBehaviour> target = m_aimPointInfo.Target();
    if (target && !target->IsDestroyed() && Distance(m_shotPoint->Position(), target->Position()) <= m_aimingDistance)
        return;
    // Cleared first, for FollowCamera may put the enemy under the ray into the record during the
    // state change.
    m_aimPointInfo.SetTarget(nullptr);
    SetLockingState(LockingStates::Idle);
}

void AimingBehaviour::ResetGunsight()
{
    // Stays 0 in the announcement when there was no target. The id has to be read before the
    // record is cleared.
    int targetId = 0;
    if (Ref<IUnitBehaviour> target = m_aimPointInfo.Target())
    {
        targetId = target->OwnerID();
        m_battleData->SetAimedTarget(nullptr);
        m_aimPointInfo.SetTarget(nullptr);
        SetNewAimPointInfo(m_aimPointInfo);
    }
    AnnounceAim(targetId, false);
}

void AimingBehaviour::AnnounceAim(int targetId, bool isAimed) const
{
    Dispatcher::Send(EventId::TargetAimed,
        EventInfo_U({m_unit->OwnerID(), targetId, isAimed, m_unit->Weapon()->IsReady()}), EventTargetType::Local);
}

// The choice of a target

void AimingBehaviour::FindTarget()
{
    Ref<IUnitBehaviour> target = BestCandidate();
    // Stored even when null, so a search without result also removes the previous target from the
    // record. Without AutoAim this record is all that the search leaves behind, apart from the
    // announcement.
    m_aimPointInfo.SetTarget(target);
    if (!target)
        return;
    AnnounceAim(target->OwnerID(), true);
    SetNewAimPointInfo(m_aimPointInfo);
}

// Works in the vehicle's own frame, so the hull's direction counts and not the turret's. A unit at
// local (2, 0, 40) is ahead; (4, 0, 40) lies outside the lane and (1, 0, -5) behind.
bool AimingBehaviour::IsStraightAhead(const IUnitBehaviour& other) const
{
    constexpr float halfLaneWidth = 3;
    const Vec3 place = m_unit->Transform()->ToLocal(other.Position());
    return place.z > 0 && std::abs(place.x) <= halfLaneWidth;
}

/// Of the nearest enemies in range, the one closest to the barrel's direction. Walls are not considered.
Ref<IUnitBehaviour> AimingBehaviour::BestCandidate() const
{
    constexpr float ringThickness = 0.5f;   // enemies this much farther than the nearest count as equally near
    auto distanceTo = [this](const IUnitBehaviour& unit) { return Distance(m_shotPoint->Position(), unit.Position()); };

    std::vector<Ref<IUnitBehaviour>> enemies;
    // Starting at the range instead of infinity lets the second pass drop what is too far: with a
    // range of 100 and a single enemy at 130 this stays 100, and 130 exceeds 100.5.
    float closest = m_aimingDistance;
    for (const auto& [id, unit] : m_battleController->Units())
        if (unit && !unit->IsDestroyed() && AreEnemies(*m_unit, *unit) && (m_isAutoAim || IsStraightAhead(*unit)))
        {
            enemies.push_back(unit);
            closest = std::min(closest, distanceTo(*unit));
        }
    // A second pass is needed because the smallest distance is known only after the loop. Enemies
    // at 60, 60.4 and 61 give a limit of 60.5, so the first two remain.
    std::erase_if(enemies, [&](const auto& enemy) { return distanceTo(*enemy) > closest + ringThickness; });

    // Both directions are flattened, so a difference in height does not count against an enemy. On
    // equal angles the first one found wins.
    auto best = std::ranges::min_element(enemies, {}, [this](const Ref<IUnitBehaviour>& enemy) {
        return Angle(
            HorizontalDirection(m_shotPoint->Forward()), HorizontalDirection(enemy->Position() - m_unit->Position()));
    });
    return best == enemies.end() ? nullptr : *best;
}

// The order matters: null is caught before it is used, and the costly rays come last. The angle
// includes height here; at a distance of 100, the default 0.05 degrees allows a miss of about
// 0.09.
bool AimingBehaviour::CheckTarget2(const Ref<IUnitBehaviour>& candidate) const
{
    return candidate && !candidate->IsDestroyed() &&
        Angle(m_shotPoint->Forward(), candidate->Position() - m_shotPoint->Position()) <= m_aimCapture.x &&
        FirstVisibleVector(*candidate);
}

AimPointInfo AimingBehaviour::VisiblePointOf(const Ref<IUnitBehaviour>& candidate, AimPointInfo otherwise) const
{
    std::optional<Vec3> local = candidate ? FirstVisibleVector(*candidate) : std::nullopt;
    if (!local)
        return otherwise;
    // The cast is dereferenced, so a candidate has to be an ICollider as well. The local point is
    // kept beside the world point, in the vehicle's frame.
    AimPointInfo info(candidate->Transform()->ToWorld(*local), *candidate.As<ICollider>());
    info.LocalPoint = *local;
    return info;
}

std::optional<Vec3> AimingBehaviour::FirstVisibleVector(const IUnitBehaviour& candidate) const
{
    constexpr float farthestDetail = 300;   // beyond it only the first vector is probed

    const Vec3 muzzle = m_shotPoint->Position();
    // The order of the vectors is their priority, as the first clear one is returned. An empty
    // list means not visible.
    for (const Vec3& probe : m_checkingVectors)
    {
        const Vec3 way = candidate.Transform()->ToWorld(probe) - muzzle;
        // The address tells whether this is the first vector, which is probed at any distance.
        if (&probe != m_checkingVectors.data() && Length(way) > farthestDetail)
            break;
        // Visible means that the ray hits nothing on its way to the probe, so the unit's obstacle
        // mask decides what blocks the view.
        if (Hit obstacle; !Physics::Ray(muzzle, way, Length(way), m_unit->CheckObstacleMask(), obstacle))
            return probe;
    }
    return std::nullopt;
}

// The camera's ray

void AimingBehaviour::OnCameraPointChanged()
{
    // Stored first, because FollowCamera and MovePoint read the hit from the member.
    m_hitFromCamera = m_battleData->CameraRaycastHit();
    if (!m_isAutoAim || m_lockingState == LockingStates::Idle)
        FollowCamera();
    else if (m_lockingState == LockingStates::MovePoint)
        MovePoint();
    else
    {
        // While locked, the ray does not choose a new target. It updates the flag, and the same
        // record is published again.
        m_aimPointInfo.IsCameraOnTarget = !GetAimPointFromHit(m_hitFromCamera).IsEmpty();
        SetNewAimPointInfo(m_aimPointInfo);
    }
}

/// Locks the enemy under the camera's ray, if there is one.
void AimingBehaviour::FollowCamera()
{
    AimPointInfo underRay = GetAimPointFromHit(m_hitFromCamera);
    // An empty result is published below but does not overwrite the stored record.
    if (m_isAutoAim && !underRay.IsEmpty())
        m_aimPointInfo = underRay;
    SetNewAimPointInfo(underRay);
}

void AimingBehaviour::MovePoint()
{
    Ref<IUnitBehaviour> target = m_aimPointInfo.Target();
    if (!target || target == GetAimPointFromHit(m_hitFromCamera).Target())
        return FollowCamera();

    const Rectangle onScreen = GetScreenRect(target->GetEntireAimBounds());
    const Vec2 centre{float(Screen::Size().width) / 2, float(Screen::Size().height) / 2};
    if (!onScreen.Contains(centre))
        return;
    // The centre as a share of the rectangle. On a 1920x1080 screen with a rectangle from (900,
    // 500) and 200x100 in size, (60, 40) becomes (0.3, 0.4).
    m_aimPointInfo.ScreenPoint = (centre - onScreen.Min()) / onScreen.Size();
    m_aimPointInfo.IsCameraOnTarget = false;
    SetNewAimPointInfo(m_aimPointInfo);
}

// The target is filled in for enemies alone; for other things the record carries just the hit
// point. A wrecked own vehicle gets an empty record, so it cannot lock anything.
AimPointInfo AimingBehaviour::GetAimPointFromHit(const Hit& hit) const
{
    if (m_unit->IsDestroyed())
        return {};
    AimPointInfo info;
    info.Point = hit.Point;
    Ref<ICollider> owner = hit.What ? m_collidersContainer->GetCollider(hit.What) : nullptr;
    if (!owner)
        return info;

    m_logger->Verbose("My team: {0}, target team: {1}", Team(), owner->Team());
    if (AreEnemies(*m_unit, *owner->Unit()))
    {
        info = AimPointInfo(hit.Point, *owner);
        info.LocalPoint = owner->Transform()->ToLocal(hit.Point);
    }
    return info;
}

/// The rectangle's y counts from the top of the screen.
Rectangle AimingBehaviour::GetScreenRect(const Bounds& bounds) const
{
    const Camera& camera = m_mainCamera->Camera();
    // Seeded with a projected corner rather than zero, which would stretch the rectangle to the
    // screen's origin. All eight corners are needed, since after projection any of them can be the
    // outermost.
    Bounds seen = Bounds::Around(camera.ToScreen(bounds.Min), Vec3::Zero);
    for (float x : {bounds.Min.x, bounds.Max.x})
        for (float y : {bounds.Min.y, bounds.Max.y})
            for (float z : {bounds.Min.z, bounds.Max.z})
                seen = seen.With(camera.ToScreen({x, y, z}));
    // Flips y: on a screen 1080 high, an upper edge at 700 from the bottom becomes 380 from the
    // top.
    return {seen.Min.x, float(Screen::Size().height) - seen.Max.y, seen.Size().x, seen.Size().y};
}

void AimingBehaviour::DrawGizmos()
{
    Ref<IUnitBehaviour> target = m_aimPointInfo.Target();
    if (m_lockingState != LockingStates::Locked || !target)
        return;
    DebugDraw::Line(m_shotPoint->Position(), target->Position(), Colour{1, 0, 1});
    DebugDraw::Sphere(target->Position(), 1, Colour::Red);
    for (const auto& [id, unit] : m_battleController->Units())
        if (unit && !unit->IsDestroyed() && AreEnemies(*m_unit, *unit))
            DebugDraw::Box(unit->GetEntireAimBounds(), Colour{0, 0, 1});
}
}
