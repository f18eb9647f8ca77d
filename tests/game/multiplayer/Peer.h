#pragma once

#include "engine/rooms/IObjectFactory.h"
#include "engine/rooms/RoomEvent.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/inject/Services.h"
#include "game/interfaces/battle/VehicleCreation.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/multiplayer/players/PlayerData.h"

/// Another person in the game's room: a bare room client, since a process holds only one game. Left to itself it takes
/// its team, chooses a vehicle and creates it when the master says so. The vehicle stands still.
class Peer final : public engine::Object, public virtual engine::IRoomFilter, public virtual engine::IObjectFactory
{
public:
    static constexpr int unitId = 1;

    Peer(std::function<engine::Ref<engine::ILink>()> makeLink, const std::string& name);

    engine::RoomClient& Client() const { return *m_client; }
    int Id() const { return m_client->Me().actor; }
    int Team() const { return m_team; }

    /// Spawns its player object. Call it once it is in the room.
    void Introduce(const KV::PlayerIdentity& identity);
    KV::VehicleCreation NewVehicle(int playerId, engine::Owner owner);
    void CreateVehicle(const KV::VehicleCreation& vehicle);
    void Send(KV::EventId id, const KV::EventInfo& info);
    void SendEventBytes(std::vector<uint8_t> bytes);
    void Call(int viewId, const std::string& name, engine::ValueList arguments);
    /// Streams its team and choice, by which members other than the master list it.
    void StreamPlayer(bool hasCarsLeft = false);
    /// As master: streams the team of a bot, given by the view of its player object.
    void StreamBot(int viewId, int team);
    /// As master: streams the room's clock, which stands still.
    void StreamClock(float seconds);
    /// Streams these values as the state of its vehicle, from now on.
    void StreamVehicle(engine::ValueList pose, engine::ValueList record);

    bool createsVehicle = true;
    std::optional<int> addressee;   // of its events, which else go to everybody
    std::map<int, int> vehicleViews;   // of the others, by the sender
    std::vector<engine::Ref<KV::Dispatcher::PhotonEventAdapter>> events;   // all that it has received
    std::vector<std::pair<std::string, engine::ValueList>> calls;
    std::vector<engine::ValueList> CallsOf(const std::string& name) const;

    /// The lists that it has received with this event, as text.
    std::string Heard(KV::EventId id) const;
    engine::SharedView& View(int id);

    bool Accepts(const engine::RoomEvent& event) override;
    bool Accepts(const engine::RoomCall& call) override;
    engine::Ref<engine::SceneObject> Make(const std::string&, engine::Vec3, engine::Rotation) override;
    void Leave();
    void Hang();   // stays connected, and neither hears nor says anything any more

private:
    engine::Services m_services;
    engine::Ref<engine::RoomClient> m_client;
    std::vector<engine::Ref<engine::SharedView>> m_views;
    engine::Ref<engine::SharedView> m_playerView;
    int m_team = -1;
    int m_spawnPoint = -1;
    int m_vehicleView = 0;
};
