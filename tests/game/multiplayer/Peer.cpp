/*
 * Plays another participant of a room inside the test, with a room client of its own. What arrives
 * passes through the two Accepts methods, which record it, take over the team and answer the start
 * of spawning with a vehicle. What leaves is either an event, sent as ready bytes, or a state that
 * a Stream method hangs on one of the peer's views. Introduce has to run before StreamPlayer, and
 * the team has to arrive before a player state or a vehicle is built from it.
 */
#include "tests/game/multiplayer/Peer.h"

#include "engine/rooms/IStateSource.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "engine/scene/templates/Template.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"

using namespace engine;
using namespace KV;

namespace
{
constexpr int level = 1;

using Adapter = Dispatcher::PhotonEventAdapter;

/// Travels under the letter of the dispatcher's events.
struct EventBytes final : Object
{
    explicit EventBytes(std::vector<uint8_t> bytes) : bytes(std::move(bytes)) {}
    std::vector<uint8_t> bytes;
};

// Sends fixed values and ignores what it is given. A new state means a new object, so each Stream
// method replaces the view's sources.
struct GivenState final : Object, virtual IStateSource
{
    explicit GivenState(ValueList values) : values(std::move(values)) {}
    void WriteState(ValueList& out) override { out = values; }
    void ReadState(const ValueList&) override {}
    ValueList values;
};
}

Peer::Peer(std::function<Ref<ILink>()> makeLink, const std::string& name)
    : m_services(&Services::Project()),
      m_client(New<RoomClient>(Time(), std::move(makeLink)))
{
    // Objects made from these services get the peer's client and not that of the player under
    // test.
    m_services.Bind().Contract<RoomClient>().FromInstance(m_client);
    m_client->Me().name = name;
    m_client->SetFilter(*this);
    m_client->SetFactory(*this);
    m_client->FollowFrames();
    RoomCodec& codec = m_client->Codec();
    codec.Register<TankData>('T', &TankData::Serialize, &TankData::Deserialize);
    codec.Register<Adapter>('A', &Adapter::SerializeAdapter, &Adapter::DeserializeAdapter);
    // Shares the letter with the adapter but has no reader. Bytes written here are read by the
    // adapter's function at the other end, so a test can send bytes that no adapter would produce.
    codec.Register<EventBytes>(
        'A', +[](const EventBytes& event) { return event.bytes; }, nullptr);
}

// The recorded events and calls remain, so Heard and CallsOf still answer afterwards.
void Peer::Leave()
{
    m_client->Disconnect();
    m_client->SetFilter(nullptr);   // the two would keep each other
    m_client->SetFactory(nullptr);
}

// The connection stays open and only the receiving stops, so to the others the peer is still in
// the room but reacts to nothing.
void Peer::Hang() { World::Current().AtFrameStart().Remove(Bind<&RoomClient::Receive>(&*m_client)); }

// Whatever prefab is asked for, the peer gets a bare view: it needs the id and the state, not the
// looks.
Ref<SceneObject> Peer::Make(const std::string&, Vec3, Rotation)
{
    Ref<SceneObject> object = m_services.Create("PeerView");
    m_views.push_back(object->Get<SharedView>());
    return object;
}

SharedView& Peer::View(int id)
{
    // Refs to views that are gone are skipped; an unknown id gets a new view, so this never fails.
    auto known = std::ranges::find_if(m_views, [&](const Ref<SharedView>& view) { return view && view->Id() == id; });
    if (known != m_views.end())
        return **known;
    Make("", {}, {});
    m_views.back()->SetId(id);
    return *m_views.back();
}

void Peer::Introduce(const PlayerIdentity& identity)
{
    for (int sceneView : {2, 3})
        View(sceneView);
    m_playerView =
        m_client->Spawn("Dustline/PlayerPrefab", {}, {}, Owner::Me, identity.ToSpawnValues())->Get<SharedView>();
    Send(EventId::UnitSelected, EventInfo_II(Id(), unitId));
}

// The place depends on the team and spawn point from PlayerTeamChanged, so that event must have
// come before.
VehicleCreation Peer::NewVehicle(int playerId, Owner owner)
{
    Ref<IUnitBattle> unit = Services::Project().Get<IMainData>()->GetUnitBattle(unitId);
    Ref<TankData> data = New<TankData>(1, false, SocialPlatform(), "", unit->Settings(), 0, 0, 0, 0, 0, unit);
    data->SetPlayerID(playerId);
    Ref<ISpawnPoints> points = Services::Active().Find<ISpawnPoints>();
    if (!points)   // the battle runs in other processes
        return {m_client->NewViewId(owner), {0, 50, 0}, {}, owner == Owner::Me, data};
    Ref<SceneObject> point = points->GetPoint(m_team, playerId, m_spawnPoint);
    return {m_client->NewViewId(owner), point->Position(), point->Turn(), owner == Owner::Me, data};
}

void Peer::CreateVehicle(const VehicleCreation& vehicle)
{
    // A player's car goes when he does, while a bot's outlasts the master who made it.
    m_client->Send(VehicleCreation::EventCode, vehicle.ToContent(), Receivers::Others, 0,
        vehicle.isPlayer ? Kept::WhileSenderStays : Kept::AsLongAsRoom);
}

void Peer::Send(EventId id, const EventInfo& info)
{
    Adapter adapter;
    adapter.eventId = id;
    // The cast only satisfies the adapter's field. The info is turned into bytes before the
    // return, as callers pass temporaries.
    adapter.eventInfo = const_cast<EventInfo&>(info);
    SendEventBytes(Adapter::SerializeAdapter(adapter));
}

void Peer::SendEventBytes(std::vector<uint8_t> bytes)
{
    // With an addressee set, just that one hears the event; otherwise the 0 is a mere filler.
    m_client->Send(Dispatcher::DISPATCHER_EVENT_CODE, New<EventBytes>(std::move(bytes)),
        addressee ? Receivers::One : Receivers::Others, addressee.value_or(0));
}

void Peer::Call(int viewId, const std::string& name, ValueList arguments)
{
    View(viewId).Call(name, Receivers::Others, std::move(arguments));
}

void Peer::StreamPlayer(bool hasCarsLeft)
{
    // The order of the values is the format the reader expects. A bot's state is the same without
    // the last one.
    m_playerView->observed = {New<GivenState>(ValueList{level, unitId, m_team, m_spawnPoint, 0, 0, 0, hasCarsLeft})};
}

void Peer::StreamBot(int viewId, int team)
{
    constexpr int spawnPoint = 0;
    View(viewId).observed = {New<GivenState>(ValueList{level, unitId, team, spawnPoint, 0, 0, 0})};
}

void Peer::StreamClock(float seconds)
{
    constexpr int masterView = 100;
    View(masterView).observed = {New<GivenState>(ValueList{seconds})};
}

void Peer::StreamVehicle(ValueList pose, ValueList record)
{
    // Pose first and record second, since sources are told apart by their position. Until
    // StartUnitsSpawn has come, m_vehicleView is 0 and names no vehicle.
    View(m_vehicleView).observed = {New<GivenState>(std::move(pose)), New<GivenState>(std::move(record))};
}

std::vector<ValueList> Peer::CallsOf(const std::string& name) const
{
    std::vector<ValueList> found;
    for (const auto& [called, arguments] : calls)
        if (called == name)
            found.push_back(arguments);
    return found;
}

std::string Peer::Heard(EventId id) const
{
    ValueList lists;
    // Works just for ids whose info is an EventInfo_U. Each event gives one inner list, in order
    // of arrival.
    for (const Ref<Adapter>& event : events)
        if (event->eventId == id)
            lists.push_back(event->eventInfo->As<EventInfo_U>().objects);
    return Value(lists).Text();
}

bool Peer::Accepts(const RoomEvent& event)
{
    // Remembers the latest vehicle of each sender; a newer one replaces it.
    if (std::optional<VehicleCreation> vehicle = VehicleCreation::FromContent(event.content))
        vehicleViews[event.sender] = vehicle->viewId;
    if (!event.content.Is<Adapter>())
        return true;
    events.push_back(event.content.As<Adapter>());
    const Adapter& adapter = *events.back();
    // The event goes to everybody, so int1 has to be compared with the own id before int2 and int4
    // are taken as team and spawn point.
    if (adapter.eventId == EventId::PlayerTeamChanged && adapter.eventInfo->As<EventInfo_IIII>().int1 == Id())
    {
        m_team = adapter.eventInfo->As<EventInfo_IIII>().int2;
        m_spawnPoint = adapter.eventInfo->As<EventInfo_IIII>().int4;
    }
    // An id of 0 means that there is no vehicle yet, so a repeated event makes no second one.
    if (adapter.eventId == EventId::StartUnitsSpawn && m_vehicleView == 0 && createsVehicle)
    {
        VehicleCreation vehicle = NewVehicle(Id(), Owner::Me);
        m_vehicleView = vehicle.viewId;
        CreateVehicle(vehicle);
    }
    return true;
}

bool Peer::Accepts(const RoomCall& call)
{
    calls.emplace_back(call.name, call.arguments);
    return true;
}
