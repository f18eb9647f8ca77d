/*
 * Runs the client's side of the room service: it connects over a link, enters a room and carries
 * events, room settings and view states. Once it follows the frames, Receive tells waiting notices
 * and handles arrived frames at the start, and Flush sends at the end. Outgoing frames gather in a
 * queue that leaves at the send rate, while pings go straight to the link. The state decides what
 * is possible: Join needs the lobby, and so does Create unless the client is offline. Notices that
 * follow from a caller's own request wait for the next Receive, so that listeners don't run inside
 * the request.
 */
#include "engine/rooms/RoomClient.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/rooms/IRoomListener.h"
#include "engine/rooms/RoomEvent.h"
#include "engine/rooms/RoomViews.h"
#include "engine/roomservice/ILink.h"
#include "engine/roomservice/RoomCause.h"
#include "engine/roomservice/RoomFrames.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{
constexpr double connectTime = 10;   // seconds
constexpr double askPeriod = 1;
constexpr int mostUnansweredAsks = int(ILink::longestSilence / askPeriod);   // a count: a stalled client sends no pings
constexpr double longestSureStall = 9;   // the service replaces a master who is silent for 10 seconds
constexpr int aloneActor = 1;   // offline

uint8_t Flags(bool open, bool visible) { return uint8_t((open ? OpenFlag : 0) | (visible ? VisibleFlag : 0)); }

ValueList Texts(const std::vector<std::string>& texts) { return ValueList(texts.begin(), texts.end()); }

/// Returns whether a periodic action is due. It keeps the mean rate even when frames are longer than the period.
bool IsDue(double& next, double period, double now)
{
    if (now < next)
        return false;
    // Counts from the planned time: with a period of 0.1 and `next` at 1.0, a call at 1.03 plans
    // 1.1. A call at 1.5 plans 1.5, so missed turns don't pile up into a burst.
    next = std::max(next + period, now);
    return true;
}
}

RoomClient::RoomClient(
    const Clock& clock, std::function<Ref<ILink>()> makeLink, std::string applicationId, std::string key)
    : m_clock(clock),
      m_makeLink(std::move(makeLink)),
      m_applicationId(std::move(applicationId)),
      m_key(std::move(key)),
      m_views(std::make_unique<RoomViews>(*this))
{
}

RoomClient::~RoomClient() { DropLink(); }

void RoomClient::Connect(std::string version)
{
    if (m_state != RoomState::Disconnected || m_isOffline)
        return;
    // Only begins the attempt. Later calls of Receive find out how it ends, and give up once
    // connectTime has passed.
    m_state = RoomState::Connecting;
    m_connectSince = m_clock.RealTime();
    m_time.Reset();
    m_link = MakeLink(m_preferredRegion);
    m_version = std::move(version);
}

void RoomClient::Disconnect()
{
    if (m_state == RoomState::Disconnected)
        return;
    // Both are noted first, since LeaveRoom resets the state and the room.
    bool hadConnection = IsConnected();
    bool wasInRoom = bool(m_room);
    // Has to come before LeaveRoom, which throws away the queue that DropLink still sends.
    DropLink();
    LeaveRoom();
    if (!hadConnection)
        return;
    m_waitingNotices.push_back([this, wasInRoom] {
        if (wasInRoom)
            m_listeners.Tell(&IRoomListener::OnRoomLeft);
        m_listeners.Tell(&IRoomListener::OnDisconnected);
    });
}

/// Queued frames are still sent.
void RoomClient::DropLink()
{
    if (!m_link)
        return;
    SendQueued();
    m_link->Close();
    // Kept rather than destroyed: Receive goes on moving the link until it has ended, which gives
    // the last frames time to leave.
    m_closingLinks.push_back(std::exchange(m_link, nullptr));
}

void RoomClient::LeaveRoom()
{
    m_state = RoomState::Disconnected;
    m_rooms.clear();
    m_queued.clear();
    m_isPassingMaster = false;
    // Others may hold the room for longer than this client lives, and m_send captures the client.
    if (m_room)
        m_room->m_send = nullptr;
    m_room = nullptr;
}

void RoomClient::SetOffline(bool offline)
{
    if (m_isOffline == offline)
        return;
    Disconnect();
    m_isOffline = offline;
}

bool RoomClient::Create(RoomOptions options)
{
    if (m_isOffline && m_state == RoomState::Disconnected)
    {
        EnterAlone(options);
        return true;
    }
    if (m_state != RoomState::Lobby)
        return false;

    FrameWriter frame(ToService::Create);
    frame.Byte(options.maxPlayers);
    frame.Byte(Flags(options.open, options.visible));
    bool canTravel = m_codec.Write(frame, options.properties) && m_codec.Write(frame, Texts(options.lobbyKeys));
    frame.Text(m_me->name);
    // Nothing is queued before all values are encoded, so a failure leaves the client in the lobby
    // with nothing sent.
    if (!canTravel || !m_codec.Write(frame, m_me->properties))
        return false;
    Queue(frame.Take());
    // Leaving the lobby state refuses another Create or Join while this one is unanswered.
    m_state = RoomState::Joining;
    return true;
}

bool RoomClient::Join(const std::string& room)
{
    if (m_state != RoomState::Lobby)
        return false;
    FrameWriter frame(ToService::Join);
    frame.Text(room);
    frame.Text(m_me->name);
    if (!m_codec.Write(frame, m_me->properties))
        return false;
    Queue(frame.Take());
    m_state = RoomState::Joining;
    return true;
}

void RoomClient::EnterAlone(const RoomOptions& options)
{
    Ref<Room> room = New<Room>();
    room->m_name = "offline";
    room->m_maxPlayers = options.maxPlayers;
    room->m_agreed = {options.properties, options.open, options.visible};
    // LeaveRoom keeps the old players, and Enter adds this client's own, so the list has to be
    // emptied here.
    m_players.clear();
    Enter(room, aloneActor, aloneActor);
    m_waitingNotices.push_back([this] {
        m_listeners.Tell(&IRoomListener::OnRoomCreated);
        m_listeners.Tell(&IRoomListener::OnRoomEntered);
    });
}

void RoomClient::Enter(Ref<Room> room, int actor, int master)
{
    m_me->actor = actor;
    m_players.push_back(m_me);
    std::ranges::sort(m_players, {}, [](const Ref<RoomPlayer>& player) { return player->actor; });
    m_master = master;
    m_isPassingMaster = m_isDoubtingMaster = false;
    // The caller has filled only the agreed settings. This derives the seen ones from them.
    room->Refresh();
    room->m_send = [this](const Room::Write& write) { return SendWrite(write); };
    m_room = room;
    m_state = RoomState::Room;
    // Comes last, so that the views find the room, the master and the state already set.
    m_views->Restart();
}

bool RoomClient::SendWrite(const Room::Write& write)
{
    if (m_isOffline)
    {
        // Offline no service confirms anything, so the write counts as confirmed right away.
        m_room->Take(write, true);
        return true;
    }
    FrameWriter frame(ToService::Set);
    // The first byte tells which settings the write changes and the second their values. Closing a
    // room sends OpenFlag and then 0.
    frame.Byte(Flags(write.open.has_value(), write.visible.has_value()));
    frame.Byte(Flags(write.open.value_or(false), write.visible.value_or(false)));
    if (!m_codec.Write(frame, write.properties))
        return false;
    Queue(frame.Take());
    return true;
}

Ref<Room> RoomClient::CurrentRoom() const { return m_room; }

Ref<RoomPlayer> RoomClient::Player(int actor) const
{
    for (const Ref<RoomPlayer>& player : m_players)
        if (player->actor == actor)
            return player;
    return {};
}

// None while a handover is unanswered, or when the master's number belongs to no known player.
Ref<RoomPlayer> RoomClient::Master() const
{
    return m_room && !m_isPassingMaster ? Player(m_master) : Ref<RoomPlayer>();
}

bool RoomClient::IsMaster() const { return m_room && !m_isPassingMaster && m_master == m_me->actor; }

void RoomClient::PassMaster(int actor)
{
    // Passing the role to oneself is refused here, since that request has its own meaning:
    // DoubtMasterAfterStall uses it to ask whether the role is still held.
    if (!IsMaster() || m_isOffline || actor == m_me->actor)
        return;
    SendPassMaster(actor);
}

void RoomClient::SendPassMaster(int actor)
{
    FrameWriter frame(ToService::PassMaster);
    frame.Int(actor);
    Queue(frame.Take());
    // IsMaster is false from here on, although the frame is only queued. So this client stops
    // acting as master before another can begin.
    m_isPassingMaster = true;
}

// True means that the event is queued, not that it has arrived. A later Flush sends it.
bool RoomClient::Send(uint8_t code, const Value& content, Receivers to, int actor, Kept kept)
{
    if (!m_room || m_isOffline)
        return false;
    FrameWriter frame(ToService::Event);
    frame.Byte(code);
    frame.Byte(uint8_t(to));
    frame.Int(actor);
    frame.Byte(uint8_t(kept));
    if (!m_codec.Write(frame, content))
        return false;
    Queue(frame.Take());
    return true;
}

Ref<SceneObject> RoomClient::Spawn(
    const std::string& path, Vec3 position, Rotation rotation, Owner owner, ValueList values)
{
    return m_views->Spawn(path, position, rotation, owner, std::move(values));
}

int RoomClient::NewViewId(Owner owner) { return m_views->NewId(owner); }

double RoomClient::Time() const { return m_time.At(m_clock.RealTime()); }

// Sends nothing itself, but makes a ping due at the next connection check.
void RoomClient::RefreshTime() { m_nextAsk = 0; }

void RoomClient::SetRates(int sendsPerSecond, int statesPerSecond)
{
    // Rates below 1 count as 1, which also rules out a division by zero. 20 sends per second give
    // a period of 0.05.
    m_sendPeriod = 1.0 / std::max(1, sendsPerSecond);
    m_statePeriod = 1.0 / std::max(1, statesPerSecond);
}

void RoomClient::Queue(std::string frame)
{
    // Without a link the frame is dropped, so that nothing old reaches the next connection.
    if (m_link)
        m_queued.push_back(std::move(frame));
}

void RoomClient::SendQueued()
{
    for (std::string& frame : m_queued)
        m_link->Send(std::move(frame));
    m_queued.clear();
}

void RoomClient::Flush()
{
    double now = m_clock.RealTime();
    if (!m_link)
        return;
    // States come before the queue is sent, so that both can leave in one frame. IsDue stands
    // before the player count to keep the schedule moving while the client is alone.
    if (m_room && IsDue(m_nextStates, m_statePeriod, now) && m_players.size() > 1)   // a newcomer gets all states
        m_views->SendStates();
    if (IsDue(m_nextSend, m_sendPeriod, now))
        SendQueued();
    m_link->Flush();
}

void RoomClient::Receive()
{
    // The list is emptied before the calls, since a notice may add another, for example by
    // disconnecting. That one waits for the next Receive.
    for (const auto& notice : std::exchange(m_waitingNotices, {}))
        notice();
    MoveClosingLinks();

    // This reference keeps the link alive during the loop and shows when a listener has dropped or
    // replaced it.
    Ref<ILink> link = m_link;
    if (!link)
        return;
    m_previousReceive = std::exchange(m_lastReceive, m_clock.RealTime());
    DoubtMasterAfterStall();
    link->Move();
    while (m_link == link)   // a listener may disconnect
    {
        // The connection is judged only when no frame is left, so what arrived before the link
        // ended is still handled.
        std::optional<std::string> frame = link->Receive();
        if (!frame)
            return CheckConnection();
        // Any frame proves that the service is alive, not just the answer to a ping.
        m_unansweredAsks = 0;
        Handle(*frame);
    }
}

/// A master that has hung may have been replaced. It must not act as master on what has arrived meanwhile, since the
/// others would refuse the outcome. The service answers whether it still has the role.
void RoomClient::DoubtMasterAfterStall()
{
    const bool hasStalled = m_lastReceive - m_previousReceive > longestSureStall;
    if (!hasStalled || !IsMaster() || m_link->IsInProcess())
        return;
    SendPassMaster(m_me->actor);
    m_isDoubtingMaster = true;
}

void RoomClient::MoveClosingLinks()
{
    for (const Ref<ILink>& link : m_closingLinks)
        link->Move();
    std::erase_if(m_closingLinks, [](const Ref<ILink>& link) { return link->HasEnded(); });
}

void RoomClient::CheckConnection()
{
    double now = m_clock.RealTime();
    if (m_state == RoomState::Connecting)
    {
        if (m_link->HasEnded() || now - m_connectSince > connectTime)
            Lose(int(RoomCause::ExceptionOnConnect));
        return;
    }
    // TCP still acknowledges data sent to a hung service, so unanswered pings must end the link.
    if (m_link->HasEnded() || m_unansweredAsks > mostUnansweredAsks)
        return Lose(int(RoomCause::DisconnectByClientTimeout));
    if (now >= m_nextAsk)
        AskTime();
}

// Microseconds, cut to 32 bits. They wrap after about 4295 seconds, so only the difference between
// stamps less than that apart has a meaning. The step through int64_t is needed because converting
// a double too large for uint32_t is undefined.
uint32_t RoomClient::Stamp(double now) { return uint32_t(int64_t(now * 1e6)); }

void RoomClient::AskTime()
{
    double now = m_clock.RealTime();
    m_nextAsk = now + askPeriod;
    ++m_unansweredAsks;
    FrameWriter frame(ToService::Ping);
    frame.Int(int32_t(Stamp(now)));
    m_link->Send(frame.Take());
    m_link->Flush();   // at the end of a slow frame the answer would count as late
}

void RoomClient::Lose(int cause)
{
    bool hadConnection = IsConnected();
    bool wasInRoom = bool(m_room);
    // Emptied before DropLink, which would otherwise send the queue over the lost link.
    m_queued.clear();
    DropLink();
    // The client is fully disconnected before any listener hears of it, so a listener may connect
    // again at once.
    LeaveRoom();
    if (!hadConnection)
        return m_listeners.Tell(&IRoomListener::OnConnectFailed, cause);
    m_listeners.Tell(&IRoomListener::OnConnectionLost, cause);
    if (wasInRoom)
        m_listeners.Tell(&IRoomListener::OnRoomLeft);
    m_listeners.Tell(&IRoomListener::OnDisconnected);
}

void RoomClient::FollowFrames()
{
    World::Current().AtFrameStart().Add(Bind<&RoomClient::Receive>(this));
    World::Current().AtFrameEnd().Add(Bind<&RoomClient::Flush>(this));
}

/// Notifies the listeners, and stops as soon as one of them has asked to enter a room.
void RoomClient::TellLobby(void (IRoomListener::*notice)())
{
    m_listeners.Tell([&](IRoomListener& listener) {
        if (m_state == RoomState::Lobby)
            (listener.*notice)();
    });
}

void RoomClient::AddReceiver(Ref<IRoomEventReceiver> receiver)
{
    // Keeps a receiver that is added twice from being listed twice.
    RemoveReceiver(receiver);
    m_receivers.push_back(receiver);
}

void RoomClient::RemoveReceiver(const Ref<IRoomEventReceiver>& receiver)
{
    // Receivers are held weakly, so each change of the list also sweeps out those that no longer
    // exist.
    std::erase_if(
        m_receivers, [&](const Weak<IRoomEventReceiver>& known) { return !known || known.Lock() == receiver; });
}

void RoomClient::AddRegion(std::string code, std::function<Ref<ILink>()> makeLink)
{
    m_otherRegions[std::move(code)] = std::move(makeLink);
}

Ref<ILink> RoomClient::MakeLink(const std::string& region) const
{
    auto other = m_otherRegions.find(region);
    // A code that isn't registered uses the default link instead of failing. "eu" normally goes
    // this way.
    return other == m_otherRegions.end() ? m_makeLink() : other->second();
}

void RoomClient::RequestRegions()
{
    // The list is filled during the next Receive. One that already has regions stays as it is,
    // with its measured pings.
    m_waitingNotices.push_back([this] {
        if (!m_regions.empty())
            return;
        m_regions.push_back({"eu", 0});
        for (const auto& [code, makeLink] : m_otherRegions)
            m_regions.push_back({code, 0});
    });
}

Routine RoomClient::PingRegion(int region)
{
    constexpr double longest = 1;
    constexpr int noAnswer = 999;
    // A negative index turns into a huge size_t, so this one comparison refuses it too.
    if (size_t(region) >= m_regions.size())
        co_return;
    const double since = m_clock.RealTime();
    double waited = 0;   // without the last frame, during which the link has opened
    Ref<ILink> link = MakeLink(m_regions[size_t(region)].code);
    while (!link->IsOpen() && !link->HasEnded() && waited < longest)
    {
        waited = m_clock.RealTime() - since;
        co_await NextFrame();
        link->Move();
    }
    // At least 1, because 0 stands for a region without a measurement. The wait can overrun one
    // second by part of a frame, so an open link is capped at 999.
    const int milliseconds = std::max(1, int(waited * 1000));
    m_regions[size_t(region)].ping = link->IsOpen() ? std::min(milliseconds, noAnswer) : noAnswer;
    link->Close();
}
}
