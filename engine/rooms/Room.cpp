/*
 * Keeps a room's settings twice: as the service has confirmed them, and as the client sees them
 * with its own pending writes on top. A write shows at once and waits in a queue until its
 * confirmation moves it into the confirmed state. The seen state is then rebuilt, so pending
 * writes stay on top of those of others.
 */
#include "engine/rooms/Room.h"

#include "engine/base/Format.h"

namespace engine
{
void Room::Write::ApplyTo(Table& table) const
{
    for (const auto& [key, value] : properties)
        if (value.IsEmpty())
            table.properties.Remove(key);
        else
            table.properties.Set(key, value);
    table.open = open.value_or(table.open);
    table.visible = visible.value_or(table.visible);
}

void Room::SetProperties(const ValueMap& changes) { Add({changes, std::nullopt, std::nullopt}); }

void Room::SetOpen(bool open) { Add({{}, open, std::nullopt}); }

void Room::SetVisible(bool visible) { Add({{}, std::nullopt, visible}); }

void Room::Add(Write write)
{
    if (!m_send)
        return;
    // Queued before sending, because offline m_send calls Take at once, which removes the write
    // from the queue again.
    m_underway.push_back(write);
    write.ApplyTo(m_seen);
    if (!m_send(write))
    {
        m_underway.pop_back();
        Refresh();
    }
}

void Room::Take(const Write& write, bool isOwn)
{
    // Relies on own writes being confirmed in the order of sending, so the oldest one is done.
    if (isOwn && !m_underway.empty())
        m_underway.pop_front();
    write.ApplyTo(m_agreed);
    Refresh();
}

void Room::Refresh()
{
    m_seen = m_agreed;
    for (const Write& write : m_underway)
        write.ApplyTo(m_seen);
}

std::string Room::Text() const
{
    return Format("Room '{0}', {1}, {2}, at most {3} players, properties {4}", m_name, IsOpen() ? "open" : "closed",
        IsVisible() ? "visible" : "hidden", m_maxPlayers, Properties());
}
}
