/*
 * Fires the main weapon, takes shell hits and deals ram damage for one vehicle. TurnTurretToTarget
 * sets the wanted turret direction, and the aim check behind PrimaryFire measures the turret's
 * error against it. A burst is sent to all clients, and those that don't simulate the vehicle
 * repeat the shot from the sent position and direction. Hits, pushes and rams work the other way
 * round: only the simulating client handles them, so that each counts once, and it then tells the
 * others the new health.
 */
#include "game/vehicles/control/TankControllerVN.h"

#include "engine/input/Pointer.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/DamageCalculator.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/common/VehicleRules.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
// Firing

void TankControllerVN::TurnTurretToTarget()
{
    ITurretController& turret = *TurretController();
    Ref<IUnitBehaviour> target = AimPoint().Target();
    // Without a target the turret swings back to the hull's heading.
    Vec3 direction = target && turret.Turret() ? target->Position() - turret.Turret()->Position() : Here().Forward();
    turret.SetTurretDirection(HorizontalDirection(direction));
    turret.TurretJoystickRotation();
}

/// The allowed error of turret and gun shrinks with the target's distance.
bool TankControllerVN::TargetInAffctedAngleArea() const
{
    constexpr float errorAtPointBlank = 5;   // degrees
    constexpr float errorAtFullRange = 0.05f;

    Ref<IUnitBehaviour> target = AimPoint().Target();
    if (!target)
        return false;
    const ITurretController& turret = *TurretController();
    // This is the error about the vertical axis only. The gun's own error is compared separately
    // below, and the larger of the two has to pass.
    float error = AngleAbout(HorizontalDirection(turret.Turret()->Forward()), turret.TurretDirection(), Vec3::Up);
    // At point-blank range 5 degrees are allowed, at half the attack length 2.525, and at the full
    // length 0.05, so a distant target needs nearly exact aim.
    float share = Share(0, Settings()[Setting::AttackLength]->Max(), Distance(target->Position(), Position()));
    return std::max(std::abs(error), std::abs(turret.CannonError())) <=
        Lerp(errorAtPointBlank, errorAtFullRange, share);
}

bool TankControllerVN::PrimaryFire(Vec3 position, Rotation rotation)
{
    // On a desktop a visible cursor means that the player is using the interface, so a click there
    // must not fire. The aim check, which also fails without a target, applies only where the
    // vehicle is simulated; a repeated burst shot elsewhere skips it.
    const bool mouseIsInInterface = IsMine() && !m_input->IsMobile() && Cursor::IsVisible();
    if (!MayFire() || mouseIsInInterface || (IsSimulated() && !TargetInAffctedAngleArea()))
        return false;

    m_logger->Verbose(this, "Primary fire, shell {0}, pos:{1}, rot:{2}",
        MainWeapon().PrimaryShellInfo().shellTemplateName, position, rotation);
    FireMainWeapon(position, rotation, m_currentAcceleration);
    if (IsMine())
        Dispatcher::Send(EventId::MyTankShots, EventInfo_I(int(DefaultShellType())), EventTargetType::Local);
    return true;
}

// The order of the items is a contract with OnStartBurstFire, which reads the position as item 2
// and the direction as item 3.
void TankControllerVN::StartBurst()
{
    m_logger->Verbose(this, "Start burst send. PlayerId:{0}", OwnerID());
    const SceneObject& shotPoint = *TurretController()->ShotPoint();
    Dispatcher::Send(EventId::StartBurstFireWithPos,
        EventInfo_U({OwnerID(), int(MainWeapon().PrimaryShellInfo().type), shotPoint.Position(), shotPoint.Forward()}),
        EventTargetType::ToAll);
}

void TankControllerVN::OnStartBurstFire(EventId, const EventInfo& info)
{
    // The message reaches all clients, but the one that simulates the vehicle must not fire again
    // because of it.
    if (!IsAboutMe(info) || IsSimulated())
        return;
    const auto& shot = info.As<EventInfo_U>();
    PrimaryFire(shot.Item(2).As<Vec3>(), Rotation::Facing(shot.Item(3).As<Vec3>()));
}

// Being hit

/// Hits go to the client that drives the vehicle. A bot's may arrive when this client is no longer the master.
void TankControllerVN::OnShellHit(EventId, const EventInfo& info)
{
    const auto& hit = info.As<EventInfo_IIIIV>();
    // int1 is the vehicle that was hit. Hits on a wreck or on a vehicle that is switched off are
    // dropped.
    if (hit.int1 != OwnerID() || IsDestroyed() || !SwitchedOn() || !IsSimulated())
        return;
    const int damage = hit.int2;
    const int attacker = hit.int3;
    const int shellType = hit.int4;
    // The hit point arrives in the vehicle's own space, so it stays on the same spot of the hull
    // however far the vehicle has moved meanwhile.
    const Vec3 hitPoint = Transform()->ToWorld(hit.vector);
    // The hit points have to change first, because the health message below carries the value of
    // the HP setting.
    HPSystem()->ChangeHitPoints(damage, attacker, false);

    std::vector<int> critZones;
    for (CritZoneType zone : DamagedCritZones())
        critZones.push_back(int(zone));
    Dispatcher::Send(EventId::TankTakesDamage,
        EventInfo_U({OwnerID(), damage, attacker, shellType, hitPoint, false, critZones}), EventTargetType::Local);
    for (EventTargetType target : {EventTargetType::ToOthers, EventTargetType::Local})
        Dispatcher::Send(EventId::UnitHealthChanged,
            EventInfo_U({OwnerID(), attacker, damage, Settings()[Setting::HP]->Vector3(), true}), target);
}

void TankControllerVN::OnRamAddForce(EventId, const EventInfo& info)
{
    if (!IsAboutMe(info) || !IsSimulated())
        return;
    // Item 1 is the point of attack in the world, item 2 the direction and item 3 the strength of
    // the push.
    const auto& push = info.As<EventInfo_U>();
    RigidBody().AddForceAt(push.Item(2).As<Vec3>() * push.Item(3).As<float>(), push.Item(1).As<Vec3>());
}

// Ramming

void TankControllerVN::CollisionEnter(const Contact& contact)
{
    constexpr double ramCooldown = 0.75;   // seconds, for each victim
    TankController::CollisionEnter(contact);
    // The base class gets every contact, but only something with a rigid body can be a ram victim.
    if (!IsSimulated() || !contact.Other.Get<engine::RigidBody>())
        return;
    Ref<VehicleController> other = contact.Other.GetBelow<VehicleController>(Inactive::Skip);
    if (!other || other->IsDestroyed() || !AreEnemies(*this, *other))
        return;

    auto lastRam = m_ramHistory.find(other->Serial());
    // After a ram at 10 seconds the same victim is spared until 10.75, while another one can be
    // rammed at once. Only a successful ram is recorded, so a light touch doesn't start the
    // cooldown.
    if ((lastRam != m_ramHistory.end() && lastRam->second > Time().Time() - ramCooldown) || !IsRam(*other, contact))
        return;
    RamEffectProcess(*other);
    m_ramHistory[other->Serial()] = Time().Time();
}

void TankControllerVN::CollisionExit(const Contact& contact)
{
    if (UnitOptions().wheelColliders.empty())
        TankController::CollisionExit(contact);
}

/// A ram is a contact at the front, at a closing speed above a margin.
bool TankControllerVN::IsRam(const VehicleController& other, const Contact& contact) const
{
    constexpr float widestAngle = 85;
    constexpr float leastClosingSpeed = 1.8f;

    const Vec3 heading = HorizontalDirection(Here().Forward());
    // The flattened normal, negated, is compared with the heading, so contacts at the tail are
    // refused. Only the first contact point counts.
    if (contact.Points.empty() || Angle(-HorizontalDirection(contact.Points.front().Normal), heading) > widestAngle)
        return false;
    const Vec3 toOther = HorizontalDirection(other.Position() - Position());
    const float ownSpeed = Length(VelocityInMemory()) * std::abs(Dot(heading, toOther));
    const float otherSpeed =
        Length(other.VelocityInMemory()) * Dot(HorizontalDirection(other.Here().Forward()), toOther);
    // The other's speed is positive when it drives away and negative when it comes closer. At 5
    // straight ahead, a victim fleeing at 4 isn't rammed, since 5 is below 5.8; one approaching at
    // 4 is, since 5 is above -2.2.
    return ownSpeed > otherSpeed + leastClosingSpeed;
}

void TankControllerVN::RamEffectProcess(IUnitBehaviour& victim)
{
    // The setting loses its fraction before the scaling: a maximum of 41.8 counts as 41. The
    // damage is worked out before the moving speed is reset below.
    int damage = Cut(SpeedPercent() * std::trunc(Settings()[Setting::BatteringDamage]->Max()));
    damage = DamageCalculator::CalculateDamageWithDamageAbsorption(damage, victim);
    Settings()[Setting::MovingSpeed]->Reset();
    victim.ChangeHitPoints(OwnerID(), damage, victim.Position(), ShellType::Buff, false);
    GiveDamage(victim, float(damage), -1, {Setting::BatteringDamage});
}
}
