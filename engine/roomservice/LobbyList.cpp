/*
 * Keeps the rooms of a lobby with the version of their last change, and writes what a guest lacks
 * into frames. Put and Remove raise the version. Send compares the versions with the one that the
 * guest knows and hands the differences to a ListUpdate, which splits them into frames.
 */
#include "engine/roomservice/LobbyList.h"

#include "engine/roomservice/ILink.h"
#include "engine/roomservice/RoomCodec.h"
#include "engine/roomservice/RoomFrames.h"

namespace engine
{
namespace
{
/// Collects the changed and the removed rooms, and sends a frame whenever it is full.
class ListUpdate
{
public:
    explicit ListUpdate(ILink& link) : m_link(link) {}

    void AddChanged(const std::string& listing)
    {
        MakeRoomFor(listing.size());
        m_changed.Raw(listing);
        ++m_changedCount;
    }

    void AddRemoved(const std::string& room)
    {
        MakeRoomFor(room.size());
        m_removed.Code(ValueCode::Text);
        m_removed.Text(room);
        ++m_removedCount;
    }

    void Send(bool isNotice)
    {
        FrameWriter frame(ToClient::Rooms);
        frame.Byte(isNotice);
        frame.Code(ValueCode::List);
        // Count and bytes are reset together, so the next frame starts empty.
        frame.Short(std::exchange(m_changedCount, 0));
        frame.Raw(std::exchange(m_changed, {}).Bytes());
        frame.Code(ValueCode::List);
        frame.Short(std::exchange(m_removedCount, 0));
        frame.Raw(std::exchange(m_removed, {}).Bytes());
        m_link.Send(frame.Take());
    }

private:
    void MakeRoomFor(size_t bytes)
    {
        // Sends what has gathered before the next item would take it past 32768 bytes. The other
        // half of the frame leaves space for the type codes and headers, which aren't counted
        // here. Such a frame is no notice, as more follows.
        if (m_changed.Size() + m_removed.Size() + bytes > ILink::longestFrame / 2)
            Send(false);
    }

    ILink& m_link;
    FrameWriter m_changed;
    FrameWriter m_removed;
    uint16_t m_changedCount = 0;
    uint16_t m_removedCount = 0;
};
}

void LobbyList::Put(const std::string& room, std::string listing, bool isOpen)
{
    auto [place, isNew] = m_entries.try_emplace(room);
    Entry& entry = place->second;
    // An unchanged listing keeps its version, so no guest gets it again.
    if (entry.listing == listing)
        return;
    ++m_newest;
    if (isNew || entry.isOpen != isOpen)
        m_newestUrgent = m_newest;
    if (isNew)   // a hidden room has become visible again
        std::erase_if(m_removals, [&](const Removal& removal) { return removal.room == room; });
    entry = {std::move(listing), isOpen, m_newest};
}

void LobbyList::Remove(const std::string& room, double now)
{
    if (m_entries.erase(room) > 0)
        m_removals.push_back({room, ++m_newest, now});
}

void LobbyList::ForgetRemoved(double before)
{
    // Removals are stored in the order of their times, so the first one that is recent enough ends
    // the search.
    while (!m_removals.empty() && m_removals.front().time < before)
        m_removals.pop_front();
}

void LobbyList::Send(ILink& link, Version known, bool isNotice) const
{
    ListUpdate update(link);
    // A guest at version 0 has no rooms to take away, but gets every entry below, since their
    // versions start at 2.
    if (known > 0)
        for (const Removal& removal : m_removals)
            if (removal.version > known)
                update.AddRemoved(removal.room);
    for (const auto& [room, entry] : m_entries)
        if (entry.changed > known)
            update.AddChanged(entry.listing);
    // Sent even when it is empty, because this last frame carries isNotice.
    update.Send(isNotice);
}
}
