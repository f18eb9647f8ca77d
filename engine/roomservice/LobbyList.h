#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>

namespace engine
{
class ILink;

/// The versioned room list of one lobby. Each guest is sent only the changes since the version that it knows, so that
/// number is all that the service stores per guest.
class LobbyList
{
public:
    using Version = uint64_t;

    /// Adds or changes a room. The listing is the room as a value of the codec.
    void Put(const std::string& room, std::string listing, bool isOpen);
    void Remove(const std::string& room, double now);
    /// Drops the record of the rooms removed before that time. Every guest must have been told of them.
    void ForgetRemoved(double before);

    Version Newest() const { return m_newest; }
    /// Returns whether a room has appeared, opened or closed since that version.
    bool HasUrgentNews(Version known) const { return m_newestUrgent > known; }
    /// Sends the changes since that version, in as many frames as they need. Version 0 gives the whole list.
    /// `isNotice` makes the client tell its listeners.
    void Send(ILink& link, Version known, bool isNotice) const;

private:
    struct Entry
    {
        std::string listing;
        bool isOpen = false;
        Version changed = 0;
    };
    struct Removal
    {
        std::string room;
        Version version;
        double time;
    };

    std::map<std::string, Entry> m_entries;
    std::deque<Removal> m_removals;   // oldest first
    Version m_newest = 1;
    Version m_newestUrgent = 0;
};
}
