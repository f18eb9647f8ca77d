/*
 * Holds the frames of an inner link back as a slow line would: each is queued with its time of
 * arrival, and Flush and Receive let it through once the clock has reached that time. After a cut,
 * Move and Flush pass nothing on.
 */
#include "tests/engine/rooms/TestLink.h"

using namespace engine;

void TestLink::Put(Line& line, std::string frame)
{
    // At 1000 bytes per second, 500 bytes put on an idle line at 2 s free it at 2.5 s, and 500
    // more at 3 s.
    line.freeAt = std::max(line.freeAt, m_clock.RealTime()) + double(frame.size()) / bytesPerSecond;
    double arrives = line.freeAt + delay + m_random.Unit() * jitter + (m_random.Unit() < loss ? 0.2 : 0);
    if (!line.empty())
        arrives = std::max(arrives, line.frames.back().first);
    line.frames.emplace_back(arrives, std::move(frame));
}

std::optional<std::string> TestLink::Take(Line& line)
{
    if (line.empty() || line.frames.front().first > m_clock.RealTime() + 1e-9)
        return std::nullopt;
    std::string frame = std::move(line.frames.front().second);
    line.frames.pop_front();
    return frame;
}

void TestLink::Flush()
{
    if (m_clock.RealTime() >= m_cutSince)
        return;
    while (std::optional<std::string> frame = Take(m_going))
        m_inner->Send(std::move(*frame));
    if (m_isClosed && m_going.empty())
        m_inner->Close();
}

void TestLink::Move()
{
    if (m_clock.RealTime() >= m_cutSince)
    {
        if (m_clock.RealTime() - m_cutSince > longestSilence)
            m_inner->Close();
        return;
    }
    Flush();
    m_inner->Move();
    while (std::optional<std::string> frame = m_inner->Receive())
        Put(m_coming, std::move(*frame));
}

std::optional<std::string> TestLink::Receive() { return m_isClosed ? std::nullopt : Take(m_coming); }
