/*
 * Runs one room: it seats members, holds the properties, decides who is master, and relays each
 * member's frames to the others. A member gets a seat through Enter and gives it back through
 * Leave; in between, the handlers parse a frame, check the sender's rights, and send the result to
 * the links. Frames worth replaying go into m_kept, which Enter plays back to a newcomer and which
 * quotas per sender, and one for all who have left, keep bounded. Idleness is judged by the
 * members' lastHeard and lastActed times. ReadOptions has to come before the first Enter, since it
 * creates the seats.
 */
#include "engine/roomservice/ServedRoom.h"

#include "engine/roomservice/Delivery.h"
#include "engine/roomservice/ILink.h"

namespace engine
{
namespace
{
constexpr double longestIdleness = 10;   // seconds of a master; whoever only pings runs nothing, and counts as silent

std::string Finish(FrameWriter& frame)
{
    // Relayed puts the sender and the replay mark in front of what arrived, so a frame that was
    // just short enough on arrival can be too long here.
    if (frame.Size() > ILink::longestFrame)
        throw RuleBroken{"a frame is too long to be relayed"};
    return frame.Take();
}

/// Builds the relayed form of a member's frame, with the sender inserted after the kind.
std::string Relayed(ToClient kind, int sender, bool isReplay, std::string_view asSent)
{
    FrameWriter frame(kind);
    frame.Int(sender);
    frame.Byte(isReplay);
    frame.Raw(asSent);
    return Finish(frame);
}
}

// The limits are kept by reference and must outlive the room.
ServedRoom::ServedRoom(const RoomLimits& limits, std::string name, std::string lobby)
    : m_limits(limits),
      m_name(std::move(name)),
      m_lobby(std::move(lobby))
{
}

void ServedRoom::ReadOptions(FrameReader& from)
{
    // A wish for 0 places becomes 1. As the wish is a single byte, the result fits the byte that
    // Enter sends.
    m_maxPlayers = std::clamp(int(from.Byte()), 1, int(m_limits.members));
    // A seat's number is the time until which its last user has used up its share. With 0, the
    // first user takes over no debt.
    for (int seat = 0; seat < m_maxPlayers; ++seat)
        m_freeSeats.insert(0);
    m_flags = from.Byte();
    m_properties = RawMap(from, m_limits.propertyKeys);
    m_lobbyKeys = ReadRawTexts(from, m_limits.propertyKeys);
    size_t keyBytes = 0;
    for (const std::string& key : m_lobbyKeys)
        keyBytes += key.size();
    if (m_properties.Bytes() > m_limits.propertyBytes || keyBytes > m_limits.playerBytes)
        throw RuleBroken{"too many room properties"};
    // The listed subset is kept separately, and Set applies the same key filter to each change, so
    // Listing needn't search the properties.
    m_listed = m_properties.Only(m_lobbyKeys);
}

// The number in Short must match the values written after it: name, openness, players, maximum and
// properties. Listed properties that are too long are replaced by an empty map, so the room stays
// in the list with its other values.
std::string ServedRoom::Listing() const
{
    FrameWriter listing;
    listing.Code(ValueCode::List);
    listing.Short(5);
    listing.Code(ValueCode::Text);
    listing.Text(m_name);
    listing.Code(ValueCode::Bool);
    listing.Byte(IsOpen());
    listing.Code(ValueCode::Int);
    listing.Int(int(std::ranges::count_if(m_members, &RoomMember::isPlayer)));
    listing.Code(ValueCode::Int);
    listing.Int(m_maxPlayers);
    (m_listed.Bytes() > m_limits.listingBytes ? RawMap() : m_listed).Write(listing);
    return listing.Take();
}

std::optional<Refusal> ServedRoom::WhyClosed() const
{
    if (!IsOpen())
        return Refusal::Closed;
    // Actor numbers aren't reused after a member leaves, so a room can run out of them while seats
    // are still free.
    if (m_lastActor >= m_limits.highestActor)
        return Refusal::Full;
    return std::nullopt;
}

bool ServedRoom::HasSeat(double now) const
{
    // The set is sorted, so its first seat has the smallest debt. With a burst of 5 at time 100, a
    // seat used until 104 can be taken now, but one used until 106 only from 101 on.
    return !m_freeSeats.empty() && *m_freeSeats.begin() <= now + m_limits.burst;
}

// A seat held by somebody who isn't a player yet doesn't make the room full, even if no seat is
// free.
bool ServedRoom::IsFull() const { return m_freeSeats.empty() && std::ranges::all_of(m_members, &RoomMember::isPlayer); }

RoomMember* ServedRoom::Idler(double before) const
{
    auto found = std::ranges::find_if(
        m_members, [=](const RoomMember* member) { return !member->hasSpawned && member->canSpeakSince < before; });
    // With a seat free nobody has to give way, so the result is null even if an idler was found.
    // Otherwise it is the one who entered first.
    return found == m_members.end() || !m_freeSeats.empty() ? nullptr : *found;
}

int ServedRoom::BytesPerSecond(const RoomMember& member) const
{
    // A replaced master keeps the larger share as long as masterShareUntil lies ahead of its last
    // frame. With 1000 bytes per second, 200 per place and 8 places, a master gets 2600.
    const bool hasMasterShare = IsMaster(member) || member.lastHeard < member.masterShareUntil;
    return m_limits.bytesPerSecond + (hasMasterShare ? m_limits.masterBytesPerPlace * m_maxPlayers : 0);
}

// Needs a free seat, because the first one is taken out unchecked. The newcomer joins m_members
// last: its own Entered frame therefore lists only the others, and the news of its arrival goes
// only to them. Rising actor numbers keep m_members sorted by actor.
void ServedRoom::Enter(RoomMember& member, double now)
{
    bool isCreated = m_lastActor == 0;
    member.room = this;
    member.actor = ++m_lastActor;
    const double seatUsedUntil = m_freeSeats.extract(m_freeSeats.begin()).value();
    // The seat's remaining debt is added to the member's own. At time 100 with a burst of 5, a
    // seat used until 104 and a member used until 102 give 106, so the member can speak from 101
    // on.
    member.usedUntil += std::max(seatUsedUntil - now, 0.0);
    member.canSpeakSince = std::max(now, member.usedUntil - m_limits.burst);
    member.isPlayer = isCreated;
    if (isCreated)
        MakeMaster(member);

    FrameWriter entered(ToClient::Entered);
    entered.Byte(isCreated);
    entered.Text(m_name);
    entered.Int(member.actor);
    entered.Int(m_master);
    entered.Byte(uint8_t(m_maxPlayers));
    entered.Byte(m_flags);
    m_properties.Write(entered);
    entered.Code(ValueCode::List);
    entered.Short(uint16_t(m_members.size()));
    for (const RoomMember* other : m_members)
    {
        entered.Code(ValueCode::List);
        entered.Short(3);
        entered.Code(ValueCode::Int);
        entered.Int(other->actor);
        entered.Code(ValueCode::Text);
        entered.Text(other->name);
        entered.Raw(other->properties);
    }
    // The cached frames follow Entered, so the newcomer knows the room and its members before the
    // replay starts.
    member.link->Send(entered.Take());
    for (const KeptFrame& kept : m_kept)
        member.link->Send(kept.frame);

    FrameWriter news(ToClient::Member);
    news.Int(member.actor);
    news.Text(member.name);
    news.Raw(member.properties);
    SendToAll(news.Take());
    m_members.push_back(&member);
}

void ServedRoom::Leave(RoomMember& member)
{
    // This has to come first. From here on Member no longer finds the actor, so LimitLegacy counts
    // its remaining frames among those of the departed, and neither Successor nor SendToAll
    // reaches it.
    std::erase(m_members, &member);
    m_freeSeats.insert(member.usedUntil);
    std::erase_if(m_kept, [&](const KeptFrame& kept) { return kept.sender == member.actor && !kept.belongsToRoom; });
    LimitLegacy();
    // Successor can't return null here: the old master is gone, and whoever of the rest was heard
    // last is never silent. The Left frame below carries the new master, so no separate
    // announcement is needed.
    if (IsMaster(member) && !IsEmpty())
        MakeMaster(*Successor());
    member.room = nullptr;

    FrameWriter frame(ToClient::Left);
    frame.Int(member.actor);
    frame.Int(m_master);
    SendToAll(frame.Take());
}

/// All who have left share one quota. Whoever left the most loses the newest frame, so no former master can push out
/// the room's clock, which is among the first.
void ServedRoom::LimitLegacy()
{
    auto hasSenderLeft = [this](const KeptFrame& kept) { return !Member(kept.sender); };
    // Each pass removes one frame, so the loop ends. Being over quota implies that at least one
    // frame is counted, so the map below isn't empty. If two senders have left equally much, the
    // lower actor number loses a frame.
    while (IsOverQuota(hasSenderLeft))
    {
        std::map<int, size_t> bytes;   // by sender
        for (const KeptFrame& kept : m_kept)
            if (hasSenderLeft(kept))
                bytes[kept.sender] += kept.frame.size();
        const int greediest =
            std::ranges::max_element(bytes, {}, [](const auto& entry) { return entry.second; })->first;
        auto newest = std::ranges::find(m_kept.rbegin(), m_kept.rend(), greediest, &KeptFrame::sender);
        // A reverse iterator's base is one element further on, hence the step before the
        // conversion.
        m_kept.erase(std::next(newest).base());
    }
}

RoomMember* ServedRoom::Member(int actor) const
{
    auto found = std::ranges::find(m_members, actor, &RoomMember::actor);
    return found == m_members.end() ? nullptr : *found;
}

/// Measured against the member heard last, so nobody counts as silent because the service itself has stalled.
bool ServedRoom::IsLongAgo(double time) const
{
    // The room must have a member, or there is nothing to dereference. If the latest was heard at
    // 50, a time of 39.5 is long ago, while 41 isn't.
    const RoomMember* heardLast = *std::ranges::max_element(m_members, {}, &RoomMember::lastHeard);
    return heardLast->lastHeard - time > longestIdleness;
}

void ServedRoom::MakeMaster(RoomMember& member)
{
    m_master = member.actor;
    // Gives the new master a full period to act. If it had last acted at 5 and been heard at 40,
    // ReplaceIdleMaster could otherwise depose it at once.
    member.lastActed = member.lastHeard;
}

/// The longest-standing other member who isn't silent.
RoomMember* ServedRoom::Successor() const
{
    auto canTakeOver = [this](const RoomMember* member) { return !IsMaster(*member) && !IsLongAgo(member->lastHeard); };
    auto found = std::ranges::find_if(m_members, canTakeOver);
    return found == m_members.end() ? nullptr : *found;
}

void ServedRoom::AnnounceMaster() const
{
    FrameWriter frame(ToClient::Master);
    frame.Int(m_master);
    SendToAll(frame.Take());
}

void ServedRoom::ReplaceIdleMaster()
{
    RoomMember* master = Member(m_master);
    // The test uses lastActed, so a master who is still heard but does nothing can lose the role
    // too. Without a successor it keeps it.
    RoomMember* successor = master && IsLongAgo(master->lastActed) ? Successor() : nullptr;
    if (!successor)
        return;
    master->masterShareUntil = INFINITY;   // until it has been heard again for some seconds
    MakeMaster(*successor);
    AnnounceMaster();
}

void ServedRoom::SendToAll(const std::string& frame, const RoomMember* except) const
{
    for (const RoomMember* member : m_members)
        if (member != except)
            member->link->Send(frame);
}

bool ServedRoom::Owns(const RoomMember& member, int view) const
{
    // Low view numbers belong to the room and so to the present master; the others contain their
    // owner's actor number. If viewsOfEach were 1000, view 7 would be the master's and view 3002
    // that of actor 3. Zero and negative numbers belong to nobody.
    return view > 0 && (view < viewsOfEach ? IsMaster(member) : view / viewsOfEach == member.actor);
}

bool ServedRoom::MayWrite(const RoomMember& member, const RawMap& changes) const
{
    const RawMap::Size size = m_properties.SizeAfter(changes);
    // The changes are measured on their own as well, which bounds the frame that Set relays
    // without going through Finish.
    return IsMaster(member) && size.entries <= m_limits.propertyKeys &&
        std::max(size.bytes, changes.Bytes()) <= m_limits.propertyBytes;
}

/// A write that isn't allowed is answered with the present values. It doesn't end the sender's link: he may just have
/// lost the master role, and what others have written may have made it too large.
void ServedRoom::Set(RoomMember& sender, FrameReader& from)
{
    uint8_t changing = from.Byte();
    uint8_t flags = from.Byte();
    RawMap changes(from, m_limits.propertyKeys);
    if (!from.HasEndedWell())
        return;

    const bool isAllowed = MayWrite(sender, changes);
    if (isAllowed)
    {
        m_properties.Change(changes);
        m_listed.Change(changes.Only(m_lobbyKeys));
        // Only the bits in `changing` are taken over: flags 01 with changing 10 and new flags 11
        // become 11, whereas changing 00 would leave 01.
        m_flags = uint8_t((m_flags & ~changing) | (flags & changing));
    }
    else
        changes = m_properties.ValuesOf(changes);

    FrameWriter frame(ToClient::Set);
    frame.Int(sender.actor);
    frame.Byte(m_flags);
    changes.Write(frame);
    // An allowed change also goes back to its sender, so all members apply the changes in the same
    // order.
    if (isAllowed)
        SendToAll(frame.Bytes());
    else
        sender.link->Send(Finish(frame));
}

void ServedRoom::Event(RoomMember& sender, FrameReader& from)
{
    // Taken before anything is parsed, because the relayed frame repeats all of these fields.
    std::string_view asSent = from.Rest();
    uint8_t code = from.Byte();
    auto receivers = Receivers(from.Byte());
    int actor = from.Int();
    auto kept = Kept(from.Byte());
    std::string_view content = from.RawValue();
    // A byte can hold more than the enums name, so values beyond their last ones have to be caught
    // before they are used.
    if (receivers > Receivers::One || kept > Kept::Remove)
        from.Refuse();
    if (!from.HasEndedWell() || (kept == Kept::AsLongAsRoom && !IsMaster(sender)))
        return;

    if (kept == Kept::Remove)
        return RemoveKept(sender, code, content);
    // Comes before the relaying: Keep throws when the quota is exceeded, and then nobody has
    // received the event. The cached copy is marked as a replay, the live one isn't.
    if (kept != Kept::No)
        Keep(sender,
            {sender.actor, kept == Kept::AsLongAsRoom, Relayed(ToClient::Event, sender.actor, true, asSent), code,
                content.size()});

    std::string frame = Relayed(ToClient::Event, sender.actor, false, asSent);
    if (receivers == Receivers::Others || receivers == Receivers::All)
        return SendToAll(frame, receivers == Receivers::Others ? &sender : nullptr);
    int wanted = receivers == Receivers::Master ? m_master : actor;
    // The sender is left out, so a master's event to the master reaches nobody, as does one to an
    // actor who has left.
    for (const RoomMember* member : m_members)
        if (member->actor == wanted && member != &sender)
            member->link->Send(frame);
}

void ServedRoom::Keep(RoomMember& sender, KeptFrame kept)
{
    m_kept.push_back(std::move(kept));
    auto isOfSender = [&](const KeptFrame& other) { return other.sender == sender.actor; };
    // The frame is already in the list, so the quota includes it. keptInAll doesn't fall on
    // removal: with a limit of 3, a fourth frame is refused even if the first three have been
    // removed.
    if (++sender.keptInAll <= m_limits.kept && !IsOverQuota(isOfSender))
        return;
    m_kept.pop_back();
    throw RuleBroken{"too many kept objects and events"};
}

bool ServedRoom::IsOverQuota(const std::function<bool(const KeptFrame&)>& isCounted) const
{
    size_t count = 0, bytes = 0;
    for (const KeptFrame& kept : m_kept)
        if (isCounted(kept))
        {
            ++count;
            bytes += kept.frame.size();
        }
    return count > m_limits.kept || bytes > m_limits.keptBytes;
}

void ServedRoom::RemoveKept(RoomMember& sender, uint8_t code, std::string_view pattern)
{
    FrameReader wantedBytes(pattern);
    RawMap wanted(wantedBytes, m_limits.propertyKeys);
    if (wantedBytes.IsBad())
        return;
    // Spawned objects have no event code, so they never match. Room events can be removed by
    // whoever is master now, the others only by their sender.
    std::erase_if(m_kept, [&](const KeptFrame& kept) {
        bool isOwner = kept.belongsToRoom ? IsMaster(sender) : kept.sender == sender.actor;
        if (kept.eventCode != code || !isOwner)
            return false;
        // Searching is charged to the sender's share by content size, whether or not the event
        // matches: 2000 bytes at 1000000 per second cost 2 ms.
        sender.usedUntil += double(kept.contentSize) / m_limits.searchedBytesPerSecond;
        FrameReader bytes(std::string_view(kept.frame).substr(kept.frame.size() - kept.contentSize));
        RawMap content(bytes, m_limits.propertyKeys);
        return !bytes.IsBad() && content.HoldsAllOf(wanted);
    });
}

void ServedRoom::Spawn(RoomMember& sender, FrameReader& from)
{
    std::string_view asSent = from.Rest();
    int view = from.Int();
    from.Text();   // path
    for (int values = 0; values < 3; ++values)
        from.RawValue();
    if (!from.HasEndedWell() || !Owns(sender, view))
        return;
    // A view of the room is kept beyond its sender's stay, one of the sender's own goes with it.
    // Only the latter sets hasSpawned, which keeps the member from being chosen by Idler.
    Keep(sender, {sender.actor, view < viewsOfEach, Relayed(ToClient::Spawn, sender.actor, true, asSent)});
    sender.hasSpawned |= view >= viewsOfEach;
    SendToAll(Relayed(ToClient::Spawn, sender.actor, false, asSent), &sender);
}

void ServedRoom::Call(RoomMember& sender, FrameReader& from)
{
    std::string_view asSent = from.Rest();
    from.Int();   // view
    from.Text();   // name
    from.RawValue();
    // Calls aren't cached, so whoever enters later doesn't receive them.
    if (from.HasEndedWell())
        SendToAll(Relayed(ToClient::Call, sender.actor, false, asSent), &sender);
}

/// Relays the states of the views that the sender owns. Others are dropped, since they can come from a race during a
/// change of master.
void ServedRoom::States(RoomMember& sender, FrameReader& from)
{
    // The count precedes the states in the frame but is known only after filtering, so the allowed
    // ones are collected here first.
    FrameWriter allowed;
    uint16_t count = 0;
    double time = from.Double();
    // Stopping at the first bad read keeps a count larger than the frame's content from running
    // on.
    for (int left = from.Short(); left > 0 && !from.IsBad(); --left)
    {
        int view = from.Int();
        std::string_view state = from.RawValue();
        if (!Owns(sender, view))
            continue;
        allowed.Int(view);
        allowed.Raw(state);
        ++count;
    }
    if (!from.HasEndedWell() || count == 0)
        return;
    FrameWriter states;
    states.Double(time);
    states.Short(count);
    states.Raw(allowed.Bytes());
    SendToAll(Relayed(ToClient::States, sender.actor, false, states.Bytes()), &sender);
}

void ServedRoom::PassMaster(RoomMember& sender, FrameReader& from)
{
    int actor = from.Int();
    // A request from somebody who has lost the role meanwhile is dropped without an announcement.
    if (!from.HasEndedWell() || !IsMaster(sender))
        return;
    // If the target has left or fallen silent, the sender stays master and is notified.
    if (RoomMember* next = Member(actor); next && !IsLongAgo(next->lastHeard))
        MakeMaster(*next);
    AnnounceMaster();
}
}
