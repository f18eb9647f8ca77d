/*
 * Joins two ends within one process: Send puts a frame straight into the other end's queue, where
 * Receive takes it out in order.
 */
#include "engine/roomservice/MemoryLink.h"

namespace engine
{
std::pair<Ref<MemoryLink>, Ref<MemoryLink>> MemoryLink::Pair(std::function<void()> onMove)
{
    Ref<MemoryLink> first = New<MemoryLink>();
    Ref<MemoryLink> second = New<MemoryLink>();
    first->m_other = second;
    second->m_other = first;
    // Only the first end runs the callback; Move does nothing on the second.
    first->m_onMove = std::move(onMove);
    return {first, second};
}

void MemoryLink::Move()
{
    if (m_onMove)
        m_onMove();
}

void MemoryLink::Send(std::string frame)
{
    if (m_isClosed || !m_other)
        return;
    Ref<MemoryLink> other = m_other.Lock();
    other->m_arrivedBytes += frame.size();
    other->m_arrived.push_back(std::move(frame));
}

std::optional<std::string> MemoryLink::Receive()
{
    if (m_isClosed || m_arrived.empty())
        return std::nullopt;
    std::string frame = std::move(m_arrived.front());
    m_arrived.pop_front();
    m_arrivedBytes -= frame.size();
    return frame;
}

void MemoryLink::Close()
{
    m_isClosed = true;
    // Both ends let go of each other, so the other one can't send any more, but frames already in
    // its queue can still be received there.
    if (m_other)
        m_other.Lock()->m_other = {};
    m_other = {};
}
}
