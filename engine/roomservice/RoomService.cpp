#include "engine/roomservice/RoomService.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/roomservice/ILink.h"
#include "engine/roomservice/RoomCause.h"
#include "engine/roomservice/ServedRoom.h"

namespace engine
{
namespace
{
constexpr double trafficSpan = 5;
constexpr double helloTime = 10;
constexpr double listPeriod = 5;   // of updates of the lobby's list
constexpr double listLookPeriod = 0.25;   // how often a guest without news is looked at again
}

enum class RoomService::Stage
{
    New,
    Lobby,
    Room,
    Gone,
};

/// Everybody who has a link, in a room or not.
struct RoomService::Guest : RoomMember
{
    Stage stage = Stage::New;
    std::string lobby;   // application id and version
    double since = 0;
    double nextList = 0;
    std::map<std::string, std::string> told;   // listings by room, as this guest knows them
    double trafficSince = 0;
    int frames = 0;
    int64_t bytes = 0;
};

RoomService::RoomService(const Clock& clock, Random& random, RoomLimits limits)
    : m_clock(clock),
      m_random(random),
      m_limits(limits),
      m_start(clock.RealTime())
{
}

RoomService::~RoomService() = default;

double RoomService::Now() const { return m_clock.RealTime() - m_start; }

void RoomService::Accept(Ref<ILink> link)
{
    auto guest = std::make_unique<Guest>();
    guest->link = link;
    guest->since = guest->trafficSince = Now();
    m_guests.push_back(std::move(guest));
    if (m_guests.size() > m_limits.connections)
        Dismiss(*m_guests.back(), RoomCause::DisconnectByServerUserLimit, "there are too many connections");
}

void RoomService::Tick()
{
    for (size_t i = 0; i < m_guests.size(); ++i)
        Serve(*m_guests[i]);
    std::erase_if(m_guests, [](const auto& guest) { return guest->stage == Stage::Gone; });

    double now = Now();
    for (const auto& guest : m_guests)
    {
        if (guest->stage == Stage::Lobby && now >= guest->nextList)
            guest->nextList = now + (SendRooms(*guest, true, false) ? listPeriod : listLookPeriod);
        guest->link->Flush();
    }
    for (const Ref<ILink>& link : m_closingLinks)
        link->Move();
    std::erase_if(m_closingLinks, [](const Ref<ILink>& link) { return link->HasEnded(); });
}

void RoomService::Serve(Guest& guest)
{
    if (guest.stage == Stage::Gone)
        return;
    guest.link->Move();
    while (guest.stage != Stage::Gone)
    {
        std::optional<std::string> frame = guest.link->Receive();
        if (!frame)
            break;
        Handle(guest, *frame);
    }
    if (guest.stage == Stage::Gone)
        return;
    if (guest.link->HasEnded())
        TakeLeave(guest);
    else if (guest.link->Unsent() > m_limits.unsent)
        Dismiss(guest, RoomCause::DisconnectByServerTimeout, "it has stopped reading");
    else if (guest.stage == Stage::New && Now() - guest.since > helloTime)
        Dismiss(guest, RoomCause::DisconnectByServerLogic, "it says nothing");
}

void RoomService::Handle(Guest& guest, const std::string& frame)
{
    struct Rule
    {
        ToService kind;
        Stage stage;
        void (RoomService::*handle)(Guest& guest, FrameReader& from);
    };
    static constexpr Rule rules[] = {
        {ToService::Hello, Stage::New, &RoomService::Hello},
        {ToService::Ping, Stage::Lobby, &RoomService::Ping},
        {ToService::Ping, Stage::Room, &RoomService::Ping},
        {ToService::Create, Stage::Lobby, &RoomService::Create},
        {ToService::Join, Stage::Lobby, &RoomService::Join},
        {ToService::Set, Stage::Room, &RoomService::PassToRoom<&ServedRoom::Set>},
        {ToService::Event, Stage::Room, &RoomService::PassToRoom<&ServedRoom::Event>},
        {ToService::Spawn, Stage::Room, &RoomService::PassToRoom<&ServedRoom::Spawn>},
        {ToService::Call, Stage::Room, &RoomService::PassToRoom<&ServedRoom::Call>},
        {ToService::States, Stage::Room, &RoomService::PassToRoom<&ServedRoom::States>},
        {ToService::PassMaster, Stage::Room, &RoomService::PassToRoom<&ServedRoom::PassMaster>},
    };
    try
    {
        CountTraffic(guest, frame.size());
        FrameReader from(frame);
        auto kind = ToService(from.Byte());
        auto rule =
            std::ranges::find_if(rules, [&](const Rule& r) { return r.kind == kind && r.stage == guest.stage; });
        if (rule == std::end(rules))
            throw RuleBroken{Format("a frame of kind {0} is not allowed here", int(kind))};
        (this->*rule->handle)(guest, from);
        if (!from.HasEndedWell())
            throw RuleBroken{Format("a frame of kind {0} is unreadable", int(kind))};
    }
    catch (const RuleBroken& broken)
    {
        Dismiss(guest, RoomCause::DisconnectByServerLogic, broken.why);
    }
}

void RoomService::CountTraffic(Guest& guest, size_t bytes) const
{
    if (Now() - guest.trafficSince >= trafficSpan)
    {
        guest.trafficSince = Now();
        guest.frames = 0;
        guest.bytes = 0;
    }
    ++guest.frames;
    guest.bytes += int64_t(bytes);
    if (guest.frames > m_limits.framesPerSecond * trafficSpan ||
        double(guest.bytes) > m_limits.bytesPerSecond * trafficSpan)
        throw RuleBroken{"it sends too much"};
}

void RoomService::Dismiss(Guest& guest, RoomCause cause, const std::string& why)
{
    Log::Warning(Format("room service: '{0}' is dismissed, {1}", guest.name, why));
    FrameWriter closed(ToClient::Closed);
    closed.Short(uint16_t(cause));
    guest.link->Send(closed.Take());
    TakeLeave(guest);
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
    if (room->IsEmpty())
        std::erase_if(m_rooms, [&](const auto& known) { return known.get() == room; });
}

void RoomService::Hello(Guest& guest, FrameReader& from)
{
    uint8_t protocol = from.Byte();
    std::string applicationId = from.Text();
    std::string version = from.Text();
    if (!from.HasEndedWell())
        return;
    if (protocol != roomProtocol)
        return Dismiss(guest, RoomCause::InvalidAuthentication, "it speaks another protocol");

    guest.lobby = applicationId + '\n' + version;
    guest.stage = Stage::Lobby;
    FrameWriter welcome(ToClient::Welcome);
    welcome.Double(Now());
    guest.link->Send(welcome.Take());
    SendRooms(guest, true, true);
    guest.nextList = Now() + listPeriod;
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
    RawMap checked(bytes);
    if (bytes.IsBad())
        from.Refuse();
    if (name.size() + properties.size() > m_limits.playerBytes)
        throw RuleBroken{"it says too much of itself"};
    guest.name = std::move(name);
    guest.properties = std::move(properties);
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
    m_rooms.push_back(std::move(room));
    Enter(guest, *m_rooms.back());
}

void RoomService::Join(Guest& guest, FrameReader& from)
{
    std::string name = from.Text();
    ReadPlayer(guest, from);
    if (!from.HasEndedWell())
        return;
    auto room =
        std::ranges::find_if(m_rooms, [&](const auto& r) { return r->Name() == name && r->Lobby() == guest.lobby; });
    if (room == m_rooms.end())
        return Refuse(guest, Refusal::NoSuchRoom);
    if (std::optional<Refusal> why = (*room)->WhyClosed())
        return Refuse(guest, *why);
    Enter(guest, **room);
}

void RoomService::Enter(Guest& guest, ServedRoom& room)
{
    guest.stage = Stage::Room;
    guest.told.clear();
    room.Enter(guest);
}

/// Back in the lobby the guest has the list as it is now.
void RoomService::Refuse(Guest& guest, Refusal why)
{
    static const std::map<Refusal, const char*> texts = {
        {Refusal::NoSuchRoom, "The room does not exist"},
        {Refusal::Closed, "The room is closed"},
        {Refusal::Full, "The room is full"},
        {Refusal::TooManyRooms, "There are too many rooms"},
    };
    SendRooms(guest, false, false);
    FrameWriter frame(ToClient::Refused);
    frame.Short(uint16_t(why));
    frame.Text(texts.at(why));
    guest.link->Send(frame.Take());
}

template<auto call> void RoomService::PassToRoom(Guest& guest, FrameReader& from) { (guest.room->*call)(guest, from); }

/// Sends what the guest doesn't know yet. False when there was nothing.
bool RoomService::SendRooms(Guest& guest, bool isNotice, bool evenWithout)
{
    constexpr size_t fullFrame = ILink::longestFrame / 2;
    std::map<std::string, std::string> present;
    for (const auto& room : m_rooms)
        if (room->IsVisible() && room->Lobby() == guest.lobby)
            present.emplace(room->Name(), room->Listing());

    FrameWriter changed;
    uint16_t changedCount = 0;
    FrameWriter gone;
    uint16_t goneCount = 0;
    auto send = [&](bool isLast) {
        FrameWriter frame(ToClient::Rooms);
        frame.Byte(isLast);
        frame.Code(ValueCode::List);
        frame.Short(std::exchange(changedCount, 0));
        frame.Raw(changed.Take());
        frame.Code(ValueCode::List);
        frame.Short(std::exchange(goneCount, 0));
        frame.Raw(gone.Take());
        changed = gone = {};
        guest.link->Send(frame.Take());
    };

    for (const auto& [name, listing] : guest.told)
        if (!present.contains(name))
        {
            gone.Code(ValueCode::Text);
            gone.Text(name);
            ++goneCount;
        }
    bool hasNews = goneCount > 0;
    for (const auto& [name, listing] : present)
    {
        if (auto known = guest.told.find(name); known != guest.told.end() && known->second == listing)
            continue;
        hasNews = true;
        if (changed.Size() + listing.size() > fullFrame)
            send(false);
        changed.Raw(listing);
        ++changedCount;
    }
    if (hasNews || evenWithout)
        send(isNotice);
    guest.told = std::move(present);
    return hasNews;
}
}
