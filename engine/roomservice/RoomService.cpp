#include "engine/roomservice/RoomService.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Printable.h"
#include "engine/base/text/Secret.h"

#include "engine/roomservice/ILink.h"
#include "engine/roomservice/LobbyList.h"
#include "engine/roomservice/ServedRoom.h"

namespace engine
{
namespace
{
constexpr int framesInARound = 16;   // of each link, so that none holds up the others
constexpr size_t entryBytes = 8 * 1024;   // that a create or join counts beside its own: it may send the list
constexpr double helloTime = 10;
constexpr int challengeBytes = 16;
constexpr double listPeriod = 5;   // of updates of the lobby's list
constexpr int urgentListsInARow = 3;   // somebody may make news without end
constexpr int mostRefusalsForNews = 5;   // of each guest, for the same reason
constexpr double longestWaitForSeat = 20;   // in all rooms together
constexpr double catchUpTime = 10;   // in which a replaced master keeps its share: it was silent for as long
constexpr double longestSilence = 300;   // a running client pings every few seconds
constexpr double silenceWhenFull = 15;   // after this silence a guest may be evicted for a newcomer
}

enum class RoomService::Stage
{
    New,
    Lobby,
    Room,
    Gone,
};

/// A connected client, in a room or in the lobby.
struct RoomService::Guest : RoomMember
{
    Stage stage = Stage::New;
    std::string host;
    std::string challenge;   // its first frame must answer it
    std::string lobby;   // application id and version
    std::shared_ptr<LobbyList> list;
    LobbyList::Version knownList = 0;
    LobbyList::Version seenList = 0;   // it has arrived for sure: the guest spoke only after it
    int refusalsForNewsLeft = mostRefusalsForNews;
    std::string wantedRoom;   // in which it waits for a seat
    double wantedSince = 0;   // when it first asked for a seat
    double nextList = 0;
    int urgentListsLeft = urgentListsInARow;
};

RoomService::RoomService(const Clock& clock, Random& random, RoomLimits limits, std::string key)
    : m_clock(clock),
      m_random(random),
      m_limits(limits),
      m_key(std::move(key)),
      m_start(clock.RealTime())
{
}

RoomService::~RoomService() = default;

double RoomService::Now() const { return m_clock.RealTime() - m_start; }

void RoomService::Accept(Ref<ILink> link, const std::string& host)
{
    const bool isOneTooMany = !host.empty() &&
        size_t(std::ranges::count(
            m_guests, host, [](const auto& guest) -> auto& { return guest->host; })) >= m_limits.connectionsPerAddress;
    const bool hasPlace = !isOneTooMany && MakePlaceForNewcomer();

    auto guest = std::make_unique<Guest>();
    guest->link = link;
    guest->host = host;
    guest->lastHeard = Now();
    if (!hasPlace)
        return Dismiss(*guest, RoomCause::DisconnectByServerUserLimit, "there are too many connections");

    guest->challenge = Secret(challengeBytes);
    FrameWriter challenge(ToClient::Challenge);
    challenge.Text(guest->challenge);
    link->Send(challenge.Take());
    m_guests.push_back(std::move(guest));
}

/// When the service is full, evicts a guest that hasn't said hello yet, or else one that has fallen silent. Fails when
/// all guests are active.
bool RoomService::MakePlaceForNewcomer()
{
    if (m_guests.size() < m_limits.connections)
        return true;
    auto worth = [](const auto& guest) { return std::pair(guest->stage != Stage::New, guest->lastHeard); };
    auto least = std::ranges::min_element(m_guests, {}, worth);
    if ((*least)->stage != Stage::New && Now() - (*least)->lastHeard < silenceWhenFull)
        return false;
    Dismiss(**least, RoomCause::DisconnectByServerUserLimit, "it is silent and the service is full");
    m_guests.erase(least);
    return true;
}

/// A room's frames leave as soon as its members are served, so they don't wait for all the other rooms. The
/// lobby comes last, and so sees the rooms as they are after this round.
void RoomService::ServeRoomByRoom()
{
    auto seat = [](const auto& guest) {
        const ServedRoom* room = guest->room;
        return std::tuple(!room, room ? std::string_view(room->Name()) : "", room ? guest->actor : 0);
    };
    if (!std::ranges::is_sorted(m_guests, {}, seat))
        std::ranges::stable_sort(m_guests, {}, seat);
    for (size_t first = 0, end = 0; first < m_guests.size(); first = end)
    {
        while (end < m_guests.size() && m_guests[end]->room == m_guests[first]->room)
            ++end;
        for (size_t i = first; i < end; ++i)
            Serve(*m_guests[i]);
        for (size_t i = first; i < end; ++i)
            m_guests[i]->link->Flush();
        ListChangedRooms();
    }
}

void RoomService::Tick()
{
    ServeRoomByRoom();
    for (const auto& room : m_rooms)
        room->ReplaceIdleMaster();

    const double now = Now();
    for (const auto& guest : m_guests)
    {
        if (guest->stage == Stage::Lobby)
            UpdateRoomList(*guest, now);
        guest->link->Flush();
    }
    LimitBuffers();
    m_log.Tick(now);
    std::erase_if(m_guests, [](const auto& guest) { return guest->stage == Stage::Gone; });

    std::erase_if(m_lobbies, [](const auto& lobby) { return lobby.second.use_count() == 1; });
    for (const auto& [name, list] : m_lobbies)
        list->ForgetRemoved(now - 2 * listPeriod);
    for (const Ref<ILink>& link : m_closingLinks)
        link->Move();
    std::erase_if(m_closingLinks, [](const Ref<ILink>& link) { return link->HasEnded(); });
}

/// Ends the links that hold the most memory until all together are within the limit.
void RoomService::LimitBuffers()
{
    m_bytesSinceLimit = 0;
    size_t total = 0;
    for (const auto& guest : m_guests)
        total += guest->stage == Stage::Gone ? 0 : guest->link->Buffered();
    for (const Ref<ILink>& link : m_closingLinks)
        total += link->Buffered();
    if (total <= m_limits.buffered)
        return;

    for (const Ref<ILink>& link : m_closingLinks)
    {
        total -= link->Buffered();
        link->Abort();
    }
    std::multimap<size_t, Guest*, std::greater<>> largestFirst;
    for (const auto& guest : m_guests)
        if (guest->stage != Stage::Gone)
            largestFirst.emplace(guest->link->Buffered(), guest.get());
    for (auto [bytes, guest] : largestFirst)
    {
        if (total <= m_limits.buffered)
            return;
        total -= bytes;
        Dismiss(*guest, RoomCause::DisconnectByServerTimeout, "its buffers are the largest of too many");
        guest->link->Abort();
    }
}

/// Within a round the buffers are only checked when they may have grown by a quarter of the limit since the last check.
void RoomService::LimitGrownBuffers()
{
    if (m_bytesSinceLimit > m_limits.buffered / 4)
        LimitBuffers();
}

void RoomService::Serve(Guest& guest)
{
    if (guest.stage == Stage::Gone)
        return;
    const size_t bufferedBefore = guest.link->Buffered();
    guest.link->Fetch();
    if (!guest.wantedRoom.empty())
        EnterWantedRoom(guest);
    m_bytesSinceLimit += std::max(guest.link->Buffered(), bufferedBefore) - bufferedBefore;
    for (int served = 0; served < framesInARound && guest.stage != Stage::Gone && MaySend(guest); ++served)
    {
        std::optional<std::string> frame = guest.link->Receive();
        if (!frame)
            break;
        Handle(guest, *frame);
        m_bytesSinceLimit += frame->size() * m_limits.members;
    }
    LimitGrownBuffers();
    if (guest.stage == Stage::Gone)
        return;
    if (guest.hasSpawned && !guest.isPlayer && Now() - guest.canSpeakSince > m_limits.visitTime)
    {
        guest.isPlayer = true;
        m_changedRooms.insert(guest.room);
    }
    if (guest.link->HasEnded() || (!MaySend(guest) && guest.link->IsAbandoned()))
        TakeLeave(guest);
    else if (guest.link->Unsent() > m_limits.unsent)
        Dismiss(guest, RoomCause::DisconnectByServerTimeout, "it has stopped reading");
    else if (guest.stage == Stage::New && Now() - guest.lastHeard > helloTime)
        Dismiss(guest, RoomCause::DisconnectByServerLogic, "it says nothing");
    else if (!guest.link->IsInProcess() && Now() - guest.lastHeard > longestSilence)
        Dismiss(guest, RoomCause::DisconnectByServerTimeout, "it has fallen silent");
    else if (guest.room && !guest.hasSpawned && Now() - guest.canSpeakSince > m_limits.spawnTime)
        DismissIdler(guest);
}

/// Whoever has used up his share isn't dismissed: a bad line may have held back what an honest game sent.
bool RoomService::MaySend(const Guest& guest) const { return guest.usedUntil <= Now() + m_limits.burst; }

/// No frame of a member uses more than a second's share: what is used in advance stays with the seat, and would keep
/// others from it after a visitor has left.
void RoomService::CountTraffic(Guest& guest, size_t bytes) const
{
    guest.lastHeard = Now();
    guest.masterShareUntil = std::min(guest.masterShareUntil, guest.lastHeard + catchUpTime);
    const int share = guest.room ? guest.room->BytesPerSecond(guest) : m_limits.bytesPerSecond;
    if (guest.room && bytes > size_t(share))
        throw RuleBroken{"its frame is too long"};
    guest.usedUntil = std::max(guest.usedUntil, guest.lastHeard) + double(bytes + m_limits.frameBytes) / share;
}

void RoomService::Handle(Guest& guest, const std::string& frame)
{
    struct Rule
    {
        ToService kind;
        Stage stage;
        void (RoomService::*handle)(Guest& guest, FrameReader& from);
        size_t extraBytes = 0;
    };
    static constexpr Rule rules[] = {
        {ToService::Hello, Stage::New, &RoomService::Hello},
        {ToService::Ping, Stage::Lobby, &RoomService::Ping},
        {ToService::Ping, Stage::Room, &RoomService::Ping},
        {ToService::Create, Stage::Lobby, &RoomService::Create, entryBytes},
        {ToService::Join, Stage::Lobby, &RoomService::Join, entryBytes},
        {ToService::Set, Stage::Room, &RoomService::PassToRoom<&ServedRoom::Set>},
        {ToService::Event, Stage::Room, &RoomService::PassToRoom<&ServedRoom::Event>},
        {ToService::Spawn, Stage::Room, &RoomService::PassToRoom<&ServedRoom::Spawn>},
        {ToService::Call, Stage::Room, &RoomService::PassToRoom<&ServedRoom::Call>},
        {ToService::States, Stage::Room, &RoomService::PassToRoom<&ServedRoom::States>},
        {ToService::PassMaster, Stage::Room, &RoomService::PassToRoom<&ServedRoom::PassMaster>},
    };
    try
    {
        FrameReader from(frame);
        auto kind = ToService(from.Byte());
        auto rule =
            std::ranges::find_if(rules, [&](const Rule& r) { return r.kind == kind && r.stage == guest.stage; });
        if (rule == std::end(rules))
            throw RuleBroken{Format("a frame of kind {0} is not allowed here", int(kind))};
        CountTraffic(guest, frame.size() + rule->extraBytes);
        (this->*rule->handle)(guest, from);
        if (guest.room && kind == ToService::Set)
            m_changedRooms.insert(guest.room);
        if (!from.HasEndedWell())
            throw RuleBroken{Format("a frame of kind {0} is unreadable", int(kind))};
    }
    catch (const RuleBroken& broken)
    {
        Dismiss(guest, broken.cause, broken.why);
    }
}

void RoomService::Dismiss(Guest& guest, RoomCause cause, const std::string& why)
{
    const std::string from = guest.host.empty() ? "" : " of " + guest.host;
    m_log.Warning(guest.host, Format("room service: '{0}'{1} is dismissed, {2}", Printable(guest.name), from, why));
    FrameWriter closed(ToClient::Closed);
    closed.Short(uint16_t(cause));
    guest.link->Send(closed.Take());
    TakeLeave(guest);
}

void RoomService::DismissIdler(Guest& guest)
{
    Dismiss(guest, RoomCause::DisconnectByServerLogic, "it takes a place in a room and doesn't play");
}

void RoomService::TakeLeave(Guest& guest)
{
    guest.link->Close();
    m_closingLinks.push_back(guest.link);
    guest.stage = Stage::Gone;
    ServedRoom* room = guest.room;
    if (!room)
        return;
    room->Leave(guest);
    m_changedRooms.insert(room);
    if (!room->IsEmpty())
        return;
    ListChangedRooms();
    std::erase_if(m_rooms, [&](const auto& known) { return known.get() == room; });
}

void RoomService::Hello(Guest& guest, FrameReader& from)
{
    if (from.Byte() != roomProtocol)
        throw RuleBroken{"it speaks another protocol", RoomCause::InvalidAuthentication};
    std::string applicationId = from.Text();
    std::string version = from.Text();
    std::string proof = from.Text();
    if (!from.HasEndedWell())
        return;
    RequireKey(guest, proof);

    guest.lobby = applicationId + '\n' + version;
    if (guest.lobby.size() > m_limits.lobbyNameBytes)
        throw RuleBroken{"its application id and version are too long"};
    std::shared_ptr<LobbyList>& list = m_lobbies[guest.lobby];
    if (!list)
        list = std::make_shared<LobbyList>();
    guest.list = list;
    guest.stage = Stage::Lobby;
    FrameWriter welcome(ToClient::Welcome);
    welcome.Double(Now());
    guest.link->Send(welcome.Take());
    SendRoomList(guest, true);
    guest.seenList = guest.knownList;
    guest.nextList = Now() + listPeriod;
}

/// Each link has its own challenge, so whoever has watched another one can't repeat its answer.
void RoomService::RequireKey(const Guest& guest, const std::string& proof) const
{
    if (!m_key.empty() && !SameSecret(proof, HmacSha512(m_key, guest.challenge)))
        throw RuleBroken{"it has no invitation", RoomCause::InvalidAuthentication};
}

void RoomService::Ping(Guest& guest, FrameReader& from)
{
    int stamp = from.Int();
    FrameWriter pong(ToClient::Pong);
    pong.Int(stamp);
    pong.Double(Now());
    guest.link->Send(pong.Take());
}

void RoomService::ReadPlayer(Guest& guest, FrameReader& from) const
{
    std::string name = from.Text();
    std::string properties(from.RawValue());
    FrameReader bytes(properties);
    RawMap checked(bytes, m_limits.propertyKeys);
    if (bytes.IsBad())
        from.Refuse();
    if (name.size() + properties.size() > m_limits.playerBytes)
        throw RuleBroken{"it says too much of itself"};
    guest.name = std::move(name);
    guest.properties = std::move(properties);
}

/// Returns whether a room has appeared or opened of which the guest may not have known when he asked. So friends who
/// open rooms at the same moment still meet: the second looks again, and finds the first one's.
bool RoomService::MustLookAgain(Guest& guest)
{
    ListChangedRooms();
    return guest.list->HasUrgentNews(guest.seenList) && guest.refusalsForNewsLeft-- > 0;
}

void RoomService::Create(Guest& guest, FrameReader& from)
{
    std::string name = Format("{0:x8}{1:x8}", int(m_random.Bits()), int(m_random.Bits()));
    auto room = std::make_unique<ServedRoom>(m_limits, name, guest.lobby);
    room->ReadOptions(from);
    ReadPlayer(guest, from);
    if (!from.HasEndedWell())
        return;
    if (m_rooms.size() >= m_limits.rooms)
        return Refuse(guest, Refusal::TooManyRooms);
    if (MustLookAgain(guest))
        return Refuse(guest, Refusal::NewRooms);
    m_rooms.push_back(std::move(room));
    Enter(guest, *m_rooms.back());
}

void RoomService::Join(Guest& guest, FrameReader& from)
{
    std::string name = from.Text();
    ReadPlayer(guest, from);
    if (!from.HasEndedWell())
        return;
    guest.wantedRoom = std::move(name);
    if (guest.wantedSince == 0)
        guest.wantedSince = Now();
    EnterWantedRoom(guest);
}

/// Somebody may take all free seats again and again, to keep friends apart. So the guest waits until he gets one, or
/// players have them all. He gets it before those who have connected after him.
void RoomService::EnterWantedRoom(Guest& guest)
{
    auto room = std::ranges::find_if(
        m_rooms, [&](const auto& r) { return r->Name() == guest.wantedRoom && r->Lobby() == guest.lobby; });
    if (room == m_rooms.end())
        return Refuse(guest, Refusal::NoSuchRoom);
    if (std::optional<Refusal> why = (*room)->WhyClosed())
        return Refuse(guest, *why);
    if ((*room)->HasSeat(Now()))
        return Enter(guest, **room);
    if ((*room)->IsFull() || Now() - guest.wantedSince > longestWaitForSeat)
        return Refuse(guest, Refusal::Full);
    if (RoomMember* idler = (*room)->Idler(Now() - m_limits.wantedSpawnTime))
    {
        DismissIdler(static_cast<Guest&>(*idler));
        EnterWantedRoom(guest);   // before those behind him
    }
}

void RoomService::Enter(Guest& guest, ServedRoom& room)
{
    guest.stage = Stage::Room;
    guest.wantedRoom.clear();
    room.Enter(guest, Now());
    m_changedRooms.insert(&room);
}

/// Refuses a request to enter a room. The guest returns to the lobby with the current room list.
void RoomService::Refuse(Guest& guest, Refusal why)
{
    static const std::map<Refusal, const char*> texts = {
        {Refusal::NoSuchRoom, "The room does not exist"},
        {Refusal::Closed, "The room is closed"},
        {Refusal::Full, "The room is full"},
        {Refusal::TooManyRooms, "There are too many rooms"},
        {Refusal::NewRooms, "There are new rooms"},
    };
    guest.wantedRoom.clear();
    if (guest.knownList < guest.list->Newest())
        SendRoomList(guest, false);
    guest.seenList = guest.knownList;
    FrameWriter frame(ToClient::Refused);
    frame.Short(uint16_t(why));
    frame.Text(texts.at(why));
    guest.link->Send(frame.Take());
}

template<auto call> void RoomService::PassToRoom(Guest& guest, FrameReader& from)
{
    guest.lastActed = guest.lastHeard;
    (guest.room->*call)(guest, from);
}

/// Updates the rooms' entries in their lobbies' lists, once for all that their members have changed in this round.
void RoomService::ListChangedRooms()
{
    for (const ServedRoom* room : std::exchange(m_changedRooms, {}))
    {
        LobbyList& list = *m_lobbies.at(room->Lobby());
        if (room->IsVisible() && !room->IsEmpty())
            list.Put(room->Name(), room->Listing(), room->IsOpen());
        else
            list.Remove(room->Name(), Now());
    }
}

/// A room that appears, opens or closes is announced at once, but only a few times in a row. Other changes wait for
/// the end of the period.
void RoomService::UpdateRoomList(Guest& guest, double now)
{
    if (guest.knownList == guest.list->Newest())
        return;
    if (now >= guest.nextList)
        guest.urgentListsLeft = urgentListsInARow;
    else if (guest.urgentListsLeft > 0 && guest.list->HasUrgentNews(guest.knownList))
        --guest.urgentListsLeft;
    else
        return;
    SendRoomList(guest, true);
    guest.nextList = now + listPeriod;
    LimitGrownBuffers();
}

void RoomService::SendRoomList(Guest& guest, bool isNotice)
{
    const size_t unsentBefore = guest.link->Unsent();
    guest.list->Send(*guest.link, std::exchange(guest.knownList, guest.list->Newest()), isNotice);
    m_bytesSinceLimit += guest.link->Unsent() - unsentBefore;
}
}
