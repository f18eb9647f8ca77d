/*
 * Answers other code's questions about a vehicle: whose it is, which side it is on, what its
 * settings are, where it is, how it moves and how much room it takes. The answers are read from
 * the spawn data, the options, the network view, the settings container and the transform, so most
 * methods make sense only after these have been filled. Several methods fall back to a neutral
 * value such as Vec3::Zero, an empty name or team -1 when a part is absent. AimingBehaviour and
 * Aimer do more than read, as they add the missing component on first use.
 */
#include "game/vehicles/control/VehicleController.h"

#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Setting.h"
#include "game/core/values/SettingsContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/bots/navigation/IGabaritPointsCalculator.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/TypeMapIndicator.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/ShellType.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/aiming/Aimer.h"
#include "game/vehicles/aiming/AimingBehaviour.h"
#include "game/vehicles/aiming/DummyAimingBehaviour.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
// Identity and ownership

std::string VehicleController::Name() const { return Here().Name; }

int VehicleController::Id() const { return m_opts->id; }

std::string VehicleController::Nick() const { return m_playerData ? m_playerData->Name() : ""; }

int VehicleController::OwnerID() const { return m_data->PlayerID(); }

// A vehicle without a network view counts as a bot, like one that belongs to the room and not to a
// player.
bool VehicleController::IsBot() const { return !m_view || m_view->IsRoomOwned(); }

// Without a view this is false, so such a vehicle is a bot that isn't simulated here.
bool VehicleController::IsSimulated() const { return m_view && m_view->IsMine(); }

// Picks the one client that answers for the vehicle's events: the master for a bot, the simulating
// client for a player's vehicle.
bool VehicleController::IsMineForEvents() const { return IsBot() ? m_rooms->IsMaster() : IsSimulated(); }

// -1 means that no player data is there, so it must not be used as an index.
int VehicleController::Team() const { return m_playerData ? m_playerData->Team() : -1; }

bool VehicleController::IsAlly() const
{
    if (!GameData::IsTeamMode())   // teams are dealt there too, but mean nothing
        return m_playerListController->AreFriends(OwnerID(), m_playerListController->MyPlayerID());
    return Team() == m_mainData->PlayerListInfo().MyTeam();
}

/// Asks for the local player and not for their vehicle, which may load later than this one.
bool VehicleController::IsMainsFriend() const
{
    // The own vehicle counts as a friend before the friend list is asked.
    return IsMine() || m_playerListController->AreFriends(m_playerListController->MyPlayerID(), OwnerID());
}

Ref<IUnitBattle> VehicleController::UnitBattle() const { return m_data->UnitBattle(); }

// Class, ModelTank and Level read the record unchecked, so call them only while UnitBattle() is
// there.
UnitClass VehicleController::Class() const { return UnitBattle()->UnitClass(); }

std::string VehicleController::ModelTank() const { return UnitBattle()->Name(); }

int VehicleController::Level() const { return UnitBattle()->Level(); }

TypeMapIndicator VehicleController::CurrentTypeMapIndicator() const
{
    return IsMine() ? TypeMapIndicator::MineUnit : TypeMapIndicator::AnyUnit;
}

// Parts

RigidBody& VehicleController::RigidBody() const { return *m_opts->rigidbody; }

Ref<SceneObject> VehicleController::CameraPoint() const { return m_opts->forCam; }

Ref<IAimingBehaviour> VehicleController::AimingBehaviour() const
{
    if (m_aimingBehaviour)
        return m_aimingBehaviour;
    m_aimingBehaviour = Here().Get<IAimingBehaviour>();
    // The order of the tests matters: a bot never gets the player's component, and the dummy is
    // left for vehicles that are neither a bot's nor the player's own.
    if (!m_aimingBehaviour && IsBot())
        m_aimingBehaviour = Here().Add("BotAimingBehaviour").As<IAimingBehaviour>();
    else if (!m_aimingBehaviour && IsMine())
        m_aimingBehaviour = Here().Add<KV::AimingBehaviour>();
    else if (!m_aimingBehaviour)
        m_aimingBehaviour = Here().Add<DummyAimingBehaviour>();
    // Runs once, right after the choice; later calls return the stored component before they get
    // here.
    m_aimingBehaviour->Init(*Here().Get<IUnitBehaviour>());
    return m_aimingBehaviour;
}

Ref<ISight> VehicleController::Aimer() const
{
    Ref<ISight> sight = Here().Get<ISight>();
    return sight ? sight : Ref<ISight>(Here().Add<KV::Aimer>());
}

Ref<IUnitWeapon> VehicleController::Weapon() const { return m_mainWeapon; }

Ref<IUnitWeapon> VehicleController::GetWeapon(ShellType shellType) const
{
    // Callers have to expect null for a shell type other than the usual one.
    return shellType == ShellType::Usual ? Weapon() : nullptr;
}

float VehicleController::WeaponReloadingProgress() const { return m_mainWeapon->ReloadingProgress(); }

// Parameters

Settings& VehicleController::Settings() const { return *m_settingsContainer->GetSettings(); }

void VehicleController::SetSettings(const KV::Settings& settings)
{
    // A container already on the model is used again, so a second call replaces the settings in it
    // and adds no further component.
    m_settingsContainer = Here().GetOrAdd<SettingsContainer>();
    m_settingsContainer->SetSettings(settings);
}

float VehicleController::Percent() const { return Settings()[Setting::HP]->Percent(); }

// Held between 0 and 1, unlike Percent: a speed raised to 1.2 of its setting still reads as 1.
float VehicleController::SpeedPercent() const { return Limit01(Settings()[Setting::MovingSpeed]->Percent()); }

float VehicleController::MaxVelocity() const { return Settings()[Setting::MovingSpeed]->Max(); }

float VehicleController::MaxVelocityRotate() const { return Settings()[Setting::TurnSpeed]->Max(); }

float VehicleController::GetROF(ShellType shellType) const
{
    // Only the usual shells have a rate of fire here; asking for another type is a caller's error.
    if (shellType != ShellType::Usual)
        throw std::invalid_argument("shellType");
    return Settings()[Setting::RPM]->Max();
}

// Points

Vec3 VehicleController::Position() const { return m_transform ? m_transform->Position() : Vec3::Zero; }

// For a destroyed vehicle zero stands for "nowhere to go", so callers shouldn't steer to it as a
// real place.
Vec3 VehicleController::DestinationPoint() const { return m_isDestroyed ? Vec3::Zero : Position(); }

Vec3 VehicleController::ApproachPoint() const
{
    constexpr float lead = 10;
    // Lies 10 units ahead of a living vehicle: at z = 20, facing along z, it is z = 30.
    return m_transform && !m_isDestroyed ? Position() + m_transform->Forward() * lead : Vec3::Zero;
}

// Needs a transform, although Position() alone would do without one.
Vec3 VehicleController::FrontPoint() const { return Position() + m_transform->Forward() * m_opts->halfCarLength; }

Vec3 VehicleController::IndicatorPointPosition() const
{
    return m_indicatorPoint ? m_indicatorPoint->Position() : Vec3::Zero;
}

Vec3 VehicleController::PotentialPoint() const
{
    constexpr float standingSpeed = 0.1f;
    // Below this speed the direction of movement would be mostly noise, so zero is returned for
    // "no point".
    if (Length(Velocity()) < standingSpeed)
        return Vec3::Zero;
    // The velocity is normalised first, so speed has no influence, only the two weights. With both
    // at 1, a vehicle that faces z and slides along x gets about (0.71, 0, 0.71).
    Vec3 direction =
        Normalised(Normalised(CurrentVelocity()) * VelocityWeight() + m_transform->Forward() * ForwardWeight());
    // This is an offset from the vehicle and not a place in the world. Height is dropped after
    // normalising, so on a slope the offset is shorter than half the vehicle's length.
    return Vec3{direction.x, 0, direction.z} * m_opts->halfCarLength;
}

Ref<Collider> VehicleController::BodyCollider() const { return m_body ? m_body->Get<Collider>() : nullptr; }

ShellType VehicleController::DefaultShellType() const { return ShellType::Usual; }

int VehicleController::CheckBotStat(const std::string& propertyKey) const
{
    Ref<Room> room = m_rooms->CurrentRoom();
    // Outside a room, and for a key that the room lacks, the answer is 0; callers can't tell these
    // from a stored 0.
    return room ? room->Properties().Get(propertyKey).Or(0) : 0;
}

AimPointInfo VehicleController::AimPoint() const { return AimingBehaviour()->AimPoint(); }

Vec3 VehicleController::TargetPosition() const
{
    constexpr float aimHeight = 0.9f;
    constexpr float restDistance = 5;
    // A target may exist without a transform, for instance before its model is ready, and then the
    // point ahead of the gun is used.
    if (Ref<IUnitBehaviour> target = AimPoint().CurrentTarget(); target && target->Transform())
        return target->Position() + target->Transform()->Up() * aimHeight;
    const SceneObject& shotPoint = *m_turretController->ShotPoint();
    return shotPoint.Position() + shotPoint.Forward() * restDistance;
}

// Velocities

Vec3 VehicleController::CurrentVelocity() const { return m_opts->rigidbody ? RigidBody().Velocity() : Vec3::Zero; }

Vec3 VehicleController::CurrentAngularVelocity() const
{
    // Without a rigid body the vehicle counts as not turning.
    return m_opts->rigidbody ? RigidBody().AngularVelocity() : Vec3::Zero;
}

Vec3 VehicleController::AngularVelocity() const
{
    // The body's own rotation is used only for vehicles simulated here or having no view; for the
    // others zero is given.
    return !m_view || IsSimulated() ? CurrentAngularVelocity() : Vec3::Zero;
}

// Only the direction is converted, so the vehicle's position doesn't enter the result.
Vec3 VehicleController::LocalVelocity() const { return m_transform->DirectionToLocal(Velocity()); }

Vec3 VehicleController::LocalAngularVelocity() const { return m_transform->DirectionToLocal(AngularVelocity()); }

// Extent

Bounds VehicleController::GetEntireAimBounds() const
{
    // The first collider gives the box its start, so without it there is no result but an empty
    // box.
    if (m_boundColliders.empty() || !m_boundColliders.front())
        return {};
    Bounds bounds = m_boundColliders.front()->WorldBounds();
    // The box grows to hold each remaining collider: x from 4 to 6 joined with 5 to 9 gives 4 to
    // 9. Colliders that are gone are skipped.
    for (const Ref<Collider>& collider : m_boundColliders)
        if (collider)
            bounds = bounds.With(collider->WorldBounds());
    return bounds;
}

const std::vector<Vec3>& VehicleController::GabaritPoints() const
{
    // The calculator takes a vehicle that isn't const, hence the cast in a method that is.
    return m_gabaritPoints->Calculate(const_cast<VehicleController&>(*this));
}

const std::vector<Vec3>& VehicleController::GabaritPointsMove() const
{
    return m_gabaritPointsByMove->Calculate(const_cast<VehicleController&>(*this));
}

float VehicleController::Size(Vec3 axis) const
{
    const std::vector<Vec3>& outline = GabaritPoints();   // front right, rear left, front left, rear right
    // A positive x asks for the width, front right to front left, and takes precedence over z,
    // which asks for the length along the right side. at() throws if the outline has fewer corners
    // than needed.
    if (axis.x > 0)
        return Distance(outline.at(2), outline.at(0));
    if (axis.z > 0)
        return Distance(outline.at(3), outline.at(0));
    Log::Error("Метод получения размера юнита по заданной оси не дописан. Осторожно!");
    return 0;
}
}
