// RoomClient's handling of incoming frames.
#include "engine/rooms/RoomClient.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Text.h"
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
constexpr size_t longestName = 32;   // characters. Members name themselves, and the others show, log and report it
}

// The first byte picks the handler, and the reader carries the verdict back: a handler that calls
// Refuse, or leaves the frame bad or not read to its end, costs the connection. An unknown kind,
// or a room's frame outside a room, ends the same way.
void RoomClient::Handle(const std::string& frame)
{
    struct Rule
    {
        ToClient kind;
        void (RoomClient::*take)(FrameReader& from);
        bool isForRooms;
    };
    // The handlers in rows with true may count on m_room when they start, as TakeSet does, so a
    // new handler that needs a room must say true as well.
    static constexpr Rule rules[] = {
        {ToClient::Challenge, &RoomClient::TakeChallenge, false},
        {ToClient::Welcome, &RoomClient::TakeWelcome, false},
        {ToClient::Pong, &RoomClient::TakePong, false},
        {ToClient::Rooms, &RoomClient::TakeRooms, false},
        {ToClient::Entered, &RoomClient::TakeEntered, false},
        {ToClient::Refused, &RoomClient::TakeRefused, false},
        {ToClient::Member, &RoomClient::TakeMember, true},
        {ToClient::Left, &RoomClient::TakeLeft, true},
        {ToClient::Master, &RoomClient::TakeMaster, true},
        {ToClient::Set, &RoomClient::TakeSet, true},
        {ToClient::Event, &RoomClient::TakeEvent, true},
        {ToClient::Spawn, &RoomClient::TakeForViews<&RoomViews::TakeSpawn>, true},
        {ToClient::Call, &RoomClient::TakeForViews<&RoomViews::TakeCall>, true},
        {ToClient::States, &RoomClient::TakeForViews<&RoomViews::TakeStates>, true},
        {ToClient::Closed, &RoomClient::TakeClosed, false},
    };

    FrameReader from(frame);
    auto rule = std::ranges::find(rules, ToClient(from.Byte()), &Rule::kind);
    if (rule == std::end(rules) || (rule->isForRooms && !m_room))
        from.Refuse();
    else
        (this->*rule->take)(from);
    if (!from.HasEndedWell())
        Lose(int(RoomCause::InternalReceiveException));
}

/// Reads a value that another member wrote. An unreadable one reads as empty, and the rest of the frame still counts.
Value RoomClient::Content(FrameReader& from) const
{
    // The value's bytes are cut out first, so a decoding failure stays in the inner reader and the
    // outer one already stands behind the value.
    FrameReader bytes(from.RawValue());
    return from.IsBad() ? Value() : m_codec.Read(bytes);
}

/// Reads a map entry by entry, so that one member's unreadable value doesn't spoil what others have written.
ValueMap RoomClient::Properties(FrameReader& from) const
{
    ValueMap properties;
    for (int left = from.Open(ValueCode::Map); left > 0 && !from.IsBad(); --left)
    {
        // The key needs its own statement: C++ leaves the order of a call's arguments open, so the
        // value could be read before the key.
        Value key = Content(from);
        properties.Set(key, Content(from));
    }
    return properties;
}

// Proves knowledge of the key by sending an HMAC of the challenge instead of the key. A challenge
// counts only while connecting; at another time it ends the connection.
void RoomClient::TakeChallenge(FrameReader& from)
{
    std::string challenge = from.Text();
    if (!from.HasEndedWell() || m_state != RoomState::Connecting)
        return from.Refuse();
    FrameWriter hello(ToService::Hello);
    hello.Byte(roomProtocol);
    hello.Text(m_applicationId);
    hello.Text(m_version);
    hello.Text(HmacSha512(m_key, challenge));
    m_link->Send(hello.Take());
    m_helloSince = m_clock.RealTime();
    m_link->Move();   // at once; the program's own service answers in this frame
}

void RoomClient::TakeWelcome(FrameReader& from)
{
    double time = from.Double();
    if (!from.HasEndedWell() || m_state != RoomState::Connecting)
        return from.Refuse();
    double now = m_clock.RealTime();
    // An in-process service has no network in between, so the time spent waiting for the program's
    // own frames must not count as a round trip.
    m_time.Take(time, now, m_link->IsInProcess() ? 0 : now - m_helloSince);
    m_state = RoomState::Lobby;
    m_nextAsk = now;
    m_listeners.Tell(&IRoomListener::OnConnected);
    TellLobby(&IRoomListener::OnLobbyEntered);
}

void RoomClient::TakePong(FrameReader& from)
{
    uint32_t stamp = uint32_t(from.Int());
    double time = from.Double();
    if (!from.HasEndedWell())
        return;
    const double now = m_clock.RealTime();
    // The unsigned difference stays right when the stamp has wrapped in between: sent at
    // 4294967000 and received at 500, it is 796 microseconds.
    const double roundTrip = m_link->IsInProcess() ? 0 : double(Stamp(now) - stamp) * 1e-6;
    m_time.Take(time, now, roundTrip);
    // The answer came after the previous look for frames, but nobody knows when. With slow frames it mostly waited.
    const double sinceLook = now - m_previousReceive;
    // With a round trip of 50 ms and 16 ms since the previous look this gives 34; a wait longer
    // than the round trip gives 0. The clock sample above still gets the full round trip.
    m_roundTrip = int(std::max(0.0, roundTrip - sinceLook) * 1000 + 0.5);
}

// The frame holds changes, not the whole list. Removals are applied first, so a room that is in
// both lists stays, with its new data.
void RoomClient::TakeRooms(FrameReader& from)
{
    bool isNotice = from.Byte();
    std::vector<RoomInfo> changed;
    for (int left = from.Open(ValueCode::List); left > 0 && !from.IsBad(); --left)
    {
        from.Open(ValueCode::List);
        // A braced list is evaluated from left to right, so these reads follow the order of the
        // frame.
        changed.push_back({Content(from).Or(std::string()), Content(from).Or(false), Content(from).Or(0),
            Content(from).Or(0), Properties(from)});
    }
    auto gone = Content(from).Or(ValueList());
    if (!from.HasEndedWell())
        return;
    for (const Value& name : gone)
        std::erase_if(m_rooms, [&](const RoomInfo& room) { return Value(room.name) == name; });
    for (RoomInfo& room : changed)
    {
        auto known = std::ranges::find(m_rooms, room.name, &RoomInfo::name);
        if (known == m_rooms.end())
            m_rooms.push_back(std::move(room));
        else
            *known = std::move(room);
    }
    if (isNotice)
        TellLobby(&IRoomListener::OnRoomsChanged);
}

// Builds the room and its members aside, and takes them over only when the whole frame is good and
// an answer is awaited. Whoever created the room hears OnRoomCreated and then OnRoomEntered.
void RoomClient::TakeEntered(FrameReader& from)
{
    bool isCreated = from.Byte();
    Ref<Room> room = New<Room>();
    room->m_name = from.Text();
    int actor = from.Int();
    int master = from.Int();
    room->m_maxPlayers = from.Byte();
    uint8_t flags = from.Byte();
    room->Take({Properties(from), bool(flags & OpenFlag), bool(flags & VisibleFlag)}, false);
    std::vector<Ref<RoomPlayer>> members;
    for (int left = from.Open(ValueCode::List); left > 0 && !from.IsBad(); --left)
    {
        from.Open(ValueCode::List);
        Ref<RoomPlayer> player = members.emplace_back(New<RoomPlayer>());
        player->actor = Content(from).Or(0);
        player->name = Characters(Content(from).Or(std::string()), 0, longestName);
        player->properties = Properties(from);
    }
    if (!from.HasEndedWell() || m_state != RoomState::Joining)
        return from.Refuse();

    m_players = std::move(members);
    Enter(room, actor, master);
    if (isCreated)
        m_listeners.Tell(&IRoomListener::OnRoomCreated);
    m_listeners.Tell(&IRoomListener::OnRoomEntered);
}

void RoomClient::TakeRefused(FrameReader& from)
{
    int code = from.Short();
    std::string text = from.Text();
    if (!from.HasEndedWell() || m_state != RoomState::Joining)
        return from.Refuse();
    // Set before the listeners are called, so that State() is already Lobby in OnEnterFailed.
    m_state = RoomState::Lobby;
    m_listeners.Tell(&IRoomListener::OnEnterFailed, code, text);
}

void RoomClient::TakeMember(FrameReader& from)
{
    Ref<RoomPlayer> player = New<RoomPlayer>();
    player->actor = from.Int();
    player->name = Characters(from.Text(), 0, longestName);
    player->properties = Properties(from);
    if (!from.HasEndedWell())
        return;
    m_players.push_back(player);   // actor numbers only grow, so the list stays sorted
    // The newcomer has no states yet, and unchanged ones would otherwise not be sent again.
    m_views->SendAllAgain();
    m_listeners.Tell(&IRoomListener::OnPlayerEntered, *player);
}

void RoomClient::TakeLeft(FrameReader& from)
{
    int actor = from.Int();
    int master = from.Int();
    if (!from.HasEndedWell())
        return;
    Ref<RoomPlayer> player = Player(actor);
    if (!player)
        return from.Refuse();
    // List and master change before the listeners are called, so Players() in OnPlayerLeft is
    // already without the one who left. The local reference keeps the player alive until then.
    std::erase(m_players, player);
    bool isNewMaster = std::exchange(m_master, master) != master;
    m_listeners.Tell(&IRoomListener::OnPlayerLeft, *player);
    if (isNewMaster)
        AnnounceMaster();
    // A listener may have left the room meanwhile. The objects go last, so that the listeners can
    // still find them.
    if (m_room)
        m_views->DestroyOf(actor);
}

void RoomClient::TakeMaster(FrameReader& from)
{
    int master = from.Int();
    if (!from.HasEndedWell())
        return;
    // The exchange stands first, so the doubt is cleared whatever the answer is. A client that
    // doubted its role and still has it tells nobody.
    const bool isConfirmed = std::exchange(m_isDoubtingMaster, false) && master == m_me->actor;
    m_master = master;
    m_isPassingMaster = false;
    if (!isConfirmed)
        AnnounceMaster();
}

// Expects m_master to be set already. A new master now sends the states of the room's views, so it
// forgets what was sent before. The room is checked because TakeLeft calls this after listeners
// that may have left it.
void RoomClient::AnnounceMaster()
{
    if (IsMaster())
        m_views->SendAllAgain();
    if (Ref<RoomPlayer> master = Player(m_master); master && m_room)
        m_listeners.Tell(&IRoomListener::OnMasterChanged, *master);
}

void RoomClient::TakeSet(FrameReader& from)
{
    int writer = from.Int();
    uint8_t flags = from.Byte();
    ValueMap properties = Properties(from);
    if (!from.HasEndedWell())
        return;
    // This client's own writes come back from the service too; the last argument tells the room
    // which those are.
    m_room->Take({properties, bool(flags & OpenFlag), bool(flags & VisibleFlag)}, writer == m_me->actor);
}

void RoomClient::TakeEvent(FrameReader& from)
{
    int sender = from.Int();
    bool isReplay = from.Byte();
    uint8_t code = from.Byte();
    auto receivers = Receivers(from.Byte());
    from.Int();   // the one receiver
    auto kept = Kept(from.Byte());
    FrameReader bytes(from.RawValue());
    if (!from.HasEndedWell())
        return;
    Value content = m_codec.Read(bytes);
    if (bytes.IsBad())
        return Log::Warning(Format("dropped: an unreadable event {0} from player {1}", int(code), sender));
    // The event only refers to the local content, so a receiver that wants to keep it must copy
    // the value.
    RoomEvent event{code, content, sender, isReplay, kept, receivers};
    if (sender != m_me->actor && m_filter && !m_filter->Accepts(event))
        return Log::Warning(Format("refused: the event {0} from player {1}", int(code), sender));
    // Goes over a copy of the list, as a receiver may add or remove receivers while it is called.
    for (const Weak<IRoomEventReceiver>& receiver : std::vector(m_receivers))
        if (receiver)
            World::Guard("an event of the room failed", nullptr, [&] { receiver.Lock()->OnRoomEvent(event); });
}

// Reads the head that these frames share and leaves the body, with its check, to RoomViews. The
// template turns each method into a handler with the signature that the table needs.
template<void (RoomViews::*take)(int sender, FrameReader& from)> void RoomClient::TakeForViews(FrameReader& from)
{
    int sender = from.Int();
    from.Byte();   // replay
    (*m_views.*take)(sender, from);
}

void RoomClient::TakeClosed(FrameReader& from)
{
    int cause = from.Short();
    if (from.HasEndedWell())
        Lose(cause);
}
}
