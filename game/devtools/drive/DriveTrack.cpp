/*
 * Finds or makes a room, puts the own car on the track and moves the camera after it. The room
 * client's calls lead the way: OnRoomsChanged picks a room in the lobby, OnRoomEntered spawns the
 * shared car, and OnConnectFailed creates a local one instead. StepLate does nothing until PutCar
 * has stored a car.
 */
#include "game/devtools/drive/DriveTrack.h"

#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Creatable.h"
#include "engine/base/Format.h"
#include "engine/inject/Services.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/Room.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomPlayer.h"
#include "engine/scene/World.h"
#include "engine/widgets/Text.h"
#include "game/devtools/drive/DriveCar.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DriveTrack)

void DriveTrack::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("car", m_car)("start", m_start)("camera", m_camera)("view", m_view)("speed", m_speed);
}

void DriveTrack::StepStart()
{
    m_seen = m_start;
    m_rooms->AddListener(*this);
    m_rooms->Connect(App::Version());
}

void DriveTrack::StepDestroy()
{
    // The listener goes first, so that disconnecting can't call back into a component that is
    // being destroyed.
    m_rooms->RemoveListener(*this);
    m_rooms->Disconnect();
}

void DriveTrack::OnRoomsChanged()
{
    if (m_rooms->State() != RoomState::Lobby)
        return;
    for (const RoomInfo& room : m_rooms->Rooms())
        if (room.open && room.players < room.maxPlayers && m_rooms->Join(room.name))
            return;
    // Reached only when no listed room was open, had space and accepted the join.
    m_rooms->Create({});
}

void DriveTrack::OnRoomEntered()
{
    // Actor 1 stands at the start, actor 2 is 5 to the right, actor 8 is 35, and actor 9 shares
    // the start again.
    Vec3 place = m_start + Vec3::Right * float(5 * ((m_rooms->Me().actor - 1) % 8));
    PutCar(m_rooms->Spawn(m_car, place, {}, Owner::Me, {}));
}

void DriveTrack::OnConnectFailed(int)
{
    PutCar(Services::Active().Create(m_car, {.position = m_start, .turn = {}, .parent = {}}));   // then alone
}

void DriveTrack::PutCar(const Ref<SceneObject>& car) { m_own = car ? car->Get<DriveCar>() : nullptr; }

void DriveTrack::StepLate()
{
    if (!m_own)
        return;
    // It looks a little ahead, so that one sees where one goes.
    Vec3 ahead = m_own->Here().Position() + m_own->Here().Forward() * (m_own->Speed() * 0.35f);
    // At 16 m/s the target lies 5.6 m in front of the car; in reverse it lies behind.
    m_seen = Approach(m_seen, ahead, m_seenSpeed, 0.35f, Time().FrameTime());
    m_camera->SetPosition(m_seen + m_view);
    if (m_speed)
        m_speed->SetContent(Format("{0}", Rounded(std::abs(m_own->Speed()) * 3.6f)));
}
}
