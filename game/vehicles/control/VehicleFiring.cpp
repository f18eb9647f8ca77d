/*
 * Points the vehicle's gun and fires it. UpdateAiming drives the aiming component, whose AimPoint
 * the other methods read. BurstControl is the way to a shot: it advances the gun's cooldown,
 * checks the wish to fire and the aim point, and starts a burst if PrimaryFire succeeds with the
 * turret's shot point. FireMainWeapon then packs position, turn and acceleration into a shot for
 * the main weapon. GetWeaponByType builds that weapon, and the methods that read m_mainWeapon need
 * it to be in place.
 */
#include "game/vehicles/control/VehicleController.h"

#include "engine/scene/World.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/ShellType.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/aiming/Aimer.h"
#include "game/vehicles/aiming/AimingBehaviour.h"
#include "game/vehicles/aiming/DummyAimingBehaviour.h"
#include "game/vehicles/weapons/WeaponMultishot.h"
#include "game/vehicles/weapons/WeaponShotgun.h"

using namespace engine;

namespace KV
{
// Aiming

Ref<IAimingBehaviour> VehicleController::AimingBehaviour() const
{
    if (m_aimingBehaviour)
        return m_aimingBehaviour;
    // A component already on the model takes precedence. Otherwise bots get their own kind, the
    // local player the real one, and everybody else's vehicle a dummy.
    m_aimingBehaviour = Here().Get<IAimingBehaviour>();
    if (!m_aimingBehaviour && IsBot())
        m_aimingBehaviour = Here().Add("BotAimingBehaviour").As<IAimingBehaviour>();
    else if (!m_aimingBehaviour && IsMine())
        m_aimingBehaviour = Here().Add<KV::AimingBehaviour>();
    else if (!m_aimingBehaviour)
        m_aimingBehaviour = Here().Add<DummyAimingBehaviour>();
    m_aimingBehaviour->Init(*Here().Get<IUnitBehaviour>());
    return m_aimingBehaviour;
}

Ref<ISight> VehicleController::Aimer() const
{
    Ref<ISight> sight = Here().Get<ISight>();
    // Nothing is cached here, but the added component is found by the next call, so a vehicle gets
    // only one.
    return sight ? sight : Ref<ISight>(Here().Add<KV::Aimer>());
}

AimPointInfo VehicleController::AimPoint() const { return AimingBehaviour()->AimPoint(); }

Vec3 VehicleController::TargetPosition() const
{
    constexpr float aimHeight = 0.9f;
    constexpr float restDistance = 5;
    // The point is raised along the target's own up axis, so it stays on the hull when the target
    // leans. A target standing level at height 2 is aimed at height 2.9. Without a target, the gun
    // looks 5 units ahead of its shot point.
    if (Ref<IUnitBehaviour> target = AimPoint().CurrentTarget(); target && target->Transform())
        return target->Position() + target->Transform()->Up() * aimHeight;
    const SceneObject& shotPoint = *TurretController()->ShotPoint();
    return shotPoint.Position() + shotPoint.Forward() * restDistance;
}

void VehicleController::UpdateAiming()
{
    // The player's aiming follows the fire button on each call: held, it aims; released, the
    // gunsight is reset.
    if (!IsBot())
        return FireButtonPressed() ? AimingBehaviour()->Aiming() : AimingBehaviour()->ResetGunsight();

    m_aimingTimer -= Time().FrameTime();
    if (m_aimingTimer > 0)
        return;
    // The timer starts from the full period and drops any overshoot: at 0.01 left, a frame of 0.03
    // gives -0.02, and the next wait is still a whole period. The period is therefore the shortest
    // gap between two aimings.
    m_aimingTimer = BOT_AIMING_PERIOD;
    AimingBehaviour()->Aiming();
}

// The gun

Ref<KV::Weapon> VehicleController::GetWeaponByType(WeaponType type)
{
    // The shells are read from the settings at this moment, so the settings must be filled before
    // a weapon is built.
    GunShellInfo shells = GunShellInfo::GetShellInfoFromSettings(Settings(), UnitOptions().shellName);
    if (type == WeaponType::Shotgun)
        return New<WeaponShotgun>(*m_battleController, *this, shells);
    if (type == WeaponType::DoubleRailgun)
        return New<WeaponMultishot>(
            *m_battleController, *this, shells, UnitOptions().additionalShotPoints, TurretController()->ShotPoint());
    return New<KV::Weapon>(*m_battleController, *this, shells);
}

Ref<IUnitWeapon> VehicleController::Weapon() const { return m_mainWeapon; }

Ref<IUnitWeapon> VehicleController::GetWeapon(ShellType shellType) const
{
    return shellType == ShellType::Usual ? Weapon() : nullptr;
}

float VehicleController::WeaponReloadingProgress() const { return m_mainWeapon->ReloadingProgress(); }

float VehicleController::GetROF(ShellType shellType) const
{
    // Other shell types are refused with an exception, while GetWeapon answers them with null.
    if (shellType != ShellType::Usual)
        throw std::invalid_argument("shellType");
    return Settings()[Setting::RPM]->Max();
}

ShellType VehicleController::DefaultShellType() const { return ShellType::Usual; }

// The fraction is dropped, so a roll of 57.8 gives 57. Each call rolls again; keep the result if
// one hit needs it twice.
float VehicleController::GetDamage() const { return std::trunc(Settings()[Setting::Damage]->RandomValue()); }

// Firing

void VehicleController::BurstControl()
{
    // Stands before the early return so that the cooldown goes on while nobody fires.
    m_mainWeapon->AimCooldownProcess();
    if (!IsRequirePrimaryFire() || AimPoint().IsEmpty())
        return;
    const SceneObject& shotPoint = *TurretController()->ShotPoint();
    if (PrimaryFire(shotPoint.Position(), shotPoint.Turn()))
        StartBurst();
}

bool VehicleController::MayFire() const { return m_mainWeapon->IsReady() && !m_mainData->BattleEnded() && !m_stopFire; }

void VehicleController::FireMainWeapon(Vec3 position, Rotation rotation, float currentAcceleration)
{
    // IsSimulated() travels with the shot, so the weapon can tell a shot of this client's own
    // vehicle from one that is merely shown.
    m_mainWeapon->Shoot({position, rotation, currentAcceleration, HitMask(), IsSimulated()});
}
}
