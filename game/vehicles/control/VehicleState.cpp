/*
 * Answers the battle's questions about one vehicle, mostly by reading through to the object that
 * holds the value at the moment of the call. Ownership comes from the shared view and the spawn
 * record, parameters from the settings container, place from the transform and motion from the
 * rigid body. The set-up steps must have filled those references first: the owner getters need the
 * spawn record, and the unit getters need its battle unit too. Only the velocity memory and the
 * odometer build up from call to call, so they depend on being stored regularly.
 */
#include "game/vehicles/control/VehicleState.h"

#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/SceneObject.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Setting.h"
#include "game/core/values/SettingsContainer.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/TypeMapIndicator.h"
#include "game/interfaces/vehicles/UnitOptions.h"

using namespace engine;

namespace KV
{
// Its owner

std::string VehicleState::Name() const { return Here().Name; }

int VehicleState::Id() const { return m_opts->id; }

// Empty until ReadSpawnRecord has looked the player up.
std::string VehicleState::Nick() const { return m_playerData ? m_playerData->Name() : ""; }

int VehicleState::OwnerID() const { return m_data->PlayerID(); }

// A vehicle without a view counts as a bot, so IsMine is false for it.
bool VehicleState::IsBot() const { return !m_view || m_view->IsRoomOwned(); }

bool VehicleState::IsSimulated() const { return m_view && m_view->IsMine(); }

// Exactly one kind of client answers for a vehicle: the master for bots, the view's owner for a
// player's vehicle. Testing IsSimulated alone would leave out a bot that has no view.
bool VehicleState::IsMineForEvents() const { return IsBot() ? m_rooms->IsMaster() : IsSimulated(); }

// -1 stands for "no player data".
int VehicleState::Team() const { return m_playerData ? m_playerData->Team() : -1; }

bool VehicleState::IsAlly() const
{
    if (!GameData::IsTeamMode())   // teams are dealt there too, but mean nothing
        return m_playerListController->AreFriends(OwnerID(), m_playerListController->MyPlayerID());
    return Team() == m_mainData->PlayerListInfo().MyTeam();
}

/// Asks for the local player and not for their vehicle, which may load later than this one.
bool VehicleState::IsMainsFriend() const
{
    return IsMine() || m_playerListController->AreFriends(m_playerListController->MyPlayerID(), OwnerID());
}

Ref<IUnitBattle> VehicleState::UnitBattle() const { return m_data->UnitBattle(); }

UnitClass VehicleState::Class() const { return UnitBattle()->UnitClass(); }

std::string VehicleState::ModelTank() const { return UnitBattle()->Name(); }

int VehicleState::Level() const { return UnitBattle()->Level(); }

TypeMapIndicator VehicleState::CurrentTypeMapIndicator() const
{
    return IsMine() ? TypeMapIndicator::MineUnit : TypeMapIndicator::AnyUnit;
}

bool VehicleState::IsAboutMe(const EventInfo& objectList) const
{
    // The first item must be an int player id. It is compared with OwnerID and not with the 64-bit
    // ID, which also contains the unit.
    return objectList.As<EventInfo_U>().Item(0).As<int>() == OwnerID();
}

// Its parts

RigidBody& VehicleState::RigidBody() const { return *m_opts->rigidbody; }

Ref<SceneObject> VehicleState::CameraPoint() const { return m_opts->forCam; }

Ref<Collider> VehicleState::BodyCollider() const { return m_body ? m_body->Get<Collider>() : nullptr; }

// Its parameters

Settings& VehicleState::Settings() const { return *m_settingsContainer->GetSettings(); }

void VehicleState::SetSettings(const KV::Settings& settings)
{
    // GetOrAdd lets this work even before StepCreate has fetched the container.
    m_settingsContainer = Here().GetOrAdd<SettingsContainer>();
    m_settingsContainer->SetSettings(settings);
}

float VehicleState::Percent() const { return Settings()[Setting::HP]->Percent(); }

// Kept within 0 to 1 even when the vehicle goes faster than its maximum, which Percent does not do
// for HP.
float VehicleState::SpeedPercent() const { return Limit01(Settings()[Setting::MovingSpeed]->Percent()); }

float VehicleState::MaxVelocity() const { return Settings()[Setting::MovingSpeed]->Max(); }

float VehicleState::MaxVelocityRotate() const { return Settings()[Setting::TurnSpeed]->Max(); }

bool VehicleState::IsDetected() const { return Settings()[Setting::Detectability]->Current() > 0; }

void VehicleState::SetIsDetected(bool value)
{
    Ref<Clamper> detectability = Settings().TryGetValue(Setting::Detectability);
    if (!detectability)
        detectability = Settings().Add(Setting::Detectability, Clamper());
    // Only 0 and 1 are overwritten here. A higher value set elsewhere stays, so at 3 a call with
    // false changes nothing and IsDetected remains true.
    if (detectability->Current() <= 1)
        detectability->SetCurrent(value ? 1 : 0);
}

void VehicleState::SetIsDestroyed(bool value)
{
    // Without this check a second call with true would add "[Dead]" to the name again.
    if (value == m_isDestroyed)
        return;
    m_isDestroyed = value;
    if (value)
    {
        Here().Name += "[Dead]";
        m_transform->SetActive(false);
    }
    m_logger->Log(this, "IsDestoyed = {0}", value);
}

// Its place

Vec3 VehicleState::Position() const { return m_transform ? m_transform->Position() : Vec3::Zero; }

// Vec3::Zero stands for "no point" here, as it does in the other point getters.
Vec3 VehicleState::DestinationPoint() const { return m_isDestroyed ? Vec3::Zero : Position(); }

Vec3 VehicleState::ApproachPoint() const
{
    // With a forward direction of (0, 0, 1), a vehicle at (5, 0, 5) is approached at (5, 0, 15).
    constexpr float lead = 10;
    return m_transform && !m_isDestroyed ? Position() + m_transform->Forward() * lead : Vec3::Zero;
}

// Needs m_transform, which StepCreate sets, and the options.
Vec3 VehicleState::FrontPoint() const { return Position() + m_transform->Forward() * m_opts->halfCarLength; }

Vec3 VehicleState::IndicatorPointPosition() const
{
    return m_indicatorPoint ? m_indicatorPoint->Position() : Vec3::Zero;
}

// An offset from the vehicle and not a place in the world. It leans from the nose towards the
// direction of travel, as the two weights decide. Facing (0, 0, 1) and sliding along (1, 0, 0)
// with both weights 1, the sum (1, 0, 1) normalises to about (0.71, 0, 0.71); a half length of 3
// gives about (2.12, 0, 2.12).
Vec3 VehicleState::PotentialPoint() const
{
    constexpr float standingSpeed = 0.1f;
    if (Length(Velocity()) < standingSpeed)
        return Vec3::Zero;
    Vec3 direction =
        Normalised(Normalised(CurrentVelocity()) * VelocityWeight() + m_transform->Forward() * ForwardWeight());
    // The height is dropped after normalising, so on a slope the offset is shorter than half the
    // car.
    return Vec3{direction.x, 0, direction.z} * m_opts->halfCarLength;
}

// Its motion

Vec3 VehicleState::CurrentVelocity() const { return m_opts->rigidbody ? RigidBody().Velocity() : Vec3::Zero; }

Vec3 VehicleState::CurrentAngularVelocity() const
{
    return m_opts->rigidbody ? RigidBody().AngularVelocity() : Vec3::Zero;
}

// Zero for a copy, whose turning is not simulated here. Velocity, in contrast, reads the rigid
// body for copies too.
Vec3 VehicleState::AngularVelocity() const { return !m_view || IsSimulated() ? CurrentAngularVelocity() : Vec3::Zero; }

Vec3 VehicleState::LocalVelocity() const { return m_transform->DirectionToLocal(Velocity()); }

Vec3 VehicleState::LocalAngularVelocity() const { return m_transform->DirectionToLocal(AngularVelocity()); }

// Shifts the newer value down and appends the current one. After steps at speeds 5, 8 and 0 the
// memory holds 8 and 0, so VelocityInMemory still gives the 8 from before a crash.
void VehicleState::StoreVelocity() { m_velocityMemory = {m_velocityMemory[1], Velocity()}; }

// Adds the straight distance since the last call: 3 units at a ratio of 0.5 add 1.5. After a
// teleport RestartOdometer must come first, or the whole jump is counted.
void VehicleState::StoreVehiclePosition()
{
    m_odometer += Distance(Position(), m_storedVehiclePosition) * OdometerRatio();
    m_storedVehiclePosition = Position();
}

// Its extent

Bounds VehicleState::GetEntireAimBounds() const
{
    if (m_boundColliders.empty() || !m_boundColliders.front())
        return {};
    // Growing from a real collider keeps the contents of a default Bounds out of the result.
    // Joining the first one again in the loop changes nothing.
    Bounds bounds = m_boundColliders.front()->WorldBounds();
    // A collider may have gone since the list was collected, so each reference is checked.
    for (const Ref<Collider>& collider : m_boundColliders)
        if (collider)
            bounds = bounds.With(collider->WorldBounds());
    return bounds;
}
}
