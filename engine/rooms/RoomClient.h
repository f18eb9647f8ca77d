#pragma once

#include "engine/rooms/Region.h"
#include "engine/rooms/Room.h"
#include "engine/rooms/RoomListeners.h"
#include "engine/rooms/RoomPlayer.h"
#include "engine/rooms/RoomTime.h"
#include "engine/roomservice/Delivery.h"
#include "engine/roomservice/RoomCodec.h"
#include "engine/scene/Routine.h"

namespace engine
{
class Clock;
class ILink;
class IObjectFactory;
class IRoomEventReceiver;
class IRoomFilter;
class RoomViews;
class SharedView;

enum class RoomState
{
    Disconnected,
    Connecting,
    Lobby,
    Joining,   // from the request to the answer; not in the lobby meanwhile
    Room,
};

/// The owner of a view and its object.
ENGINE_ENUM(Owner, Me, Room)

/// The client of the room service. Delivery is reliable and in one order for all members. Callbacks, events, objects
/// and states arrive only in `Receive`, never inside another call.
class RoomClient final : public Object
{
public:
    RoomClient(
        const Clock& clock, std::function<Ref<ILink>()> makeLink, std::string applicationId = "", std::string key = "");
    ~RoomClient() override;

    /// Clients with different versions or application ids never meet. The client enters the lobby by itself.
    void Connect(std::string version);
    /// Queued frames are still sent. Does nothing without a connection.
    void Disconnect();
    /// In offline mode this client answers every call itself, from `Create` on.
    void SetOffline(bool offline);
    /// Replaces the link factory, from the next connection on.
    void SetLinks(std::function<Ref<ILink>()> makeLink) { m_makeLink = std::move(makeLink); }
    RoomState State() const { return m_state; }
    bool IsConnected() const { return m_state >= RoomState::Lobby; }
    bool IsOffline() const { return m_isOffline; }

    const std::vector<RoomInfo>& Rooms() const { return m_rooms; }
    /// Returns whether the request was sent; the answer comes to the listeners. The service names the room.
    bool Create(RoomOptions options);
    bool Join(const std::string& room);

    Ref<Room> CurrentRoom() const;   // none outside a room
    /// Exists before any connection. Name and properties travel with `Create` and `Join`; later changes stay here.
    RoomPlayer& Me() const { return *m_me; }
    const std::vector<Ref<RoomPlayer>>& Players() const { return m_players; }   // with Me, by actor
    Ref<RoomPlayer> Player(int actor) const;
    Ref<RoomPlayer> Master() const;
    bool IsMaster() const;
    void PassMaster(int actor);   // from now on nobody is master, until OnMasterChanged

    /// Returns false outside a room and offline.
    bool Send(uint8_t code, const Value& content, Receivers to, int actor = 0, Kept kept = Kept::No);
    /// Creates the object on this client before returning, and on the others later. Returns null outside a room, and
    /// for a template whose root has no SharedView for this owner.
    Ref<SceneObject> Spawn(const std::string& path, Vec3 position, Rotation rotation, Owner owner, ValueList values);
    int NewViewId(Owner owner);   // the room's: master only

    double Time() const;   // seconds, the same on all clients; never runs backwards
    void RefreshTime();
    int RoundTrip() const { return m_roundTrip; }   // milliseconds that the network took, without the own frames
    void SetRates(int sendsPerSecond, int statesPerSecond);

    void Receive();   // at the start of the frame
    void Flush();   // at its end
    void FollowFrames();   // calls Receive and Flush in each frame

    /// Listeners are called in the order in which they were added.
    void AddListener(const Ref<IRoomListener>& listener) { m_listeners.Add(listener); }
    void RemoveListener(const Ref<IRoomListener>& listener) { m_listeners.Remove(listener); }
    /// Adds the object's components that are listeners; they are called after the single ones. Nobody is called twice.
    void AddListeners(const Ref<SceneObject>& object) { m_listeners.AddObject(object); }
    void RemoveListeners(const Ref<SceneObject>& object) { m_listeners.RemoveObject(object); }
    void ClearListeners() { m_listeners.ClearObjects(); }   // the objects only

    void AddReceiver(Ref<IRoomEventReceiver> receiver);
    void RemoveReceiver(const Ref<IRoomEventReceiver>& receiver);
    void SetFilter(Ref<IRoomFilter> filter) { m_filter = filter; }
    void SetFactory(Ref<IObjectFactory> factory) { m_factory = factory; }
    RoomCodec& Codec() { return m_codec; }

    /// Adds a region of the service. The one given to the constructor is "eu".
    void AddRegion(std::string code, std::function<Ref<ILink>()> makeLink);
    /// From the next connection on. An unknown code means "eu".
    void PreferRegion(std::string code) { m_preferredRegion = std::move(code); }
    void RequestRegions();
    const std::vector<Region>& Regions() const { return m_regions; }   // empty until known
    Routine PingRegion(int region);

    /// For the views themselves.
    RoomViews& Views() const { return *m_views; }

private:
    friend class RoomViews;

    // The connection
    Ref<ILink> MakeLink(const std::string& region) const;
    void Queue(std::string frame);   // sent by the next Flush that may send
    void SendQueued();
    void MoveClosingLinks();
    void CheckConnection();
    void DoubtMasterAfterStall();
    void AskTime();
    static uint32_t Stamp(double now);   // microseconds; wraps after 71 minutes
    void DropLink();
    void Lose(int cause);
    void LeaveRoom();
    void EnterAlone(const RoomOptions& options);
    void Enter(Ref<Room> room, int actor, int master);
    bool SendWrite(const Room::Write& write);
    void SendPassMaster(int actor);

    // Incoming frames. Each handler parses its whole frame before it acts.
    void Handle(const std::string& frame);
    void TakeChallenge(FrameReader& from);
    void TakeWelcome(FrameReader& from);
    void TakePong(FrameReader& from);
    void TakeRooms(FrameReader& from);
    void TakeEntered(FrameReader& from);
    void TakeRefused(FrameReader& from);
    void TakeMember(FrameReader& from);
    void TakeLeft(FrameReader& from);
    void TakeMaster(FrameReader& from);
    void TakeSet(FrameReader& from);
    void TakeEvent(FrameReader& from);
    template<void (RoomViews::*take)(int sender, FrameReader& from)> void TakeForViews(FrameReader& from);
    void TakeClosed(FrameReader& from);
    void AnnounceMaster();
    Value Content(FrameReader& from) const;
    ValueMap Properties(FrameReader& from) const;

    void TellLobby(void (IRoomListener::*notice)());

    const Clock& m_clock;
    std::function<Ref<ILink>()> m_makeLink;
    std::string m_applicationId;
    std::string m_key;   // the service lets in only who has it
    std::string m_version;
    RoomCodec m_codec;

    RoomState m_state = RoomState::Disconnected;
    bool m_isOffline = false;
    Ref<ILink> m_link;
    std::vector<Ref<ILink>> m_closingLinks;   // they still send what was queued
    std::vector<std::string> m_queued;
    std::vector<std::function<void()>> m_waitingNotices;   // callbacks caused by this client's own calls
    double m_connectSince = 0;
    double m_helloSince = 0;
    double m_nextSend = 0;
    double m_nextStates = 0;
    double m_sendPeriod = 1 / 40.0;
    double m_statePeriod = 1 / 20.0;

    RoomTime m_time;
    double m_nextAsk = 0;
    int m_unansweredAsks = 0;
    int m_roundTrip = 0;

    std::vector<RoomInfo> m_rooms;
    Ref<Room> m_room;
    Ref<RoomPlayer> m_me = New<RoomPlayer>();
    std::vector<Ref<RoomPlayer>> m_players;
    int m_master = 0;
    bool m_isPassingMaster = false;   // or asking whether it still has the role
    bool m_isDoubtingMaster = false;
    double m_lastReceive = 0;
    double m_previousReceive = 0;
    std::unique_ptr<RoomViews> m_views;

    RoomListeners m_listeners;
    std::vector<Weak<IRoomEventReceiver>> m_receivers;
    Ref<IRoomFilter> m_filter;
    Ref<IObjectFactory> m_factory;

    std::vector<Region> m_regions;
    std::map<std::string, std::function<Ref<ILink>()>> m_otherRegions;
    std::string m_preferredRegion;
};
}
