#pragma once

#include "engine/base/Value.h"

#include <deque>

namespace engine
{
/// An entry of the lobby's room list.
struct RoomInfo
{
    std::string name;
    bool open = true;
    int players = 0;
    int maxPlayers = 0;
    ValueMap properties;   // those that the lobby shows
};

struct RoomOptions
{
    ValueMap properties;
    std::vector<std::string> lobbyKeys;   // shown in the room list
    uint8_t maxPlayers = 10;
    bool open = true;
    bool visible = true;
};

/// The room that the client is in. After leaving it stays readable, and writing does nothing.
class Room final : public Object
{
public:
    const std::string& Name() const { return m_name; }
    int MaxPlayers() const { return m_maxPlayers; }

    /// A client's own writes read back at once. Eventually every member holds the write that reached the service last.
    const ValueMap& Properties() const { return m_seen.properties; }
    bool IsOpen() const { return m_seen.open; }   // others may join
    bool IsVisible() const { return m_seen.visible; }   // listed in the lobby
    /// Merges the changes. An empty value removes its key.
    void SetProperties(const ValueMap& changes);
    void SetOpen(bool open);
    void SetVisible(bool visible);

    std::string Text() const;   // for reports

private:
    friend class RoomClient;

    struct Table
    {
        ValueMap properties;
        bool open = true;
        bool visible = true;
    };
    struct Write
    {
        ValueMap properties;
        std::optional<bool> open;
        std::optional<bool> visible;

        void ApplyTo(Table& table) const;
    };

    void Add(Write write);
    void Take(const Write& write, bool isOwn);   // applies a write that the service has confirmed
    void Refresh();

    std::string m_name;
    int m_maxPlayers = 0;
    Table m_agreed;   // what the service has confirmed
    std::deque<Write> m_underway;   // own writes that aren't confirmed yet
    Table m_seen;   // m_agreed with the pending writes applied
    std::function<bool(const Write& write)> m_send;   // empty after leaving; false: the write can't be encoded
};
}
