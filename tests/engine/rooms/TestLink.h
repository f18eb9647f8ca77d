#pragma once

#include "engine/base/Clock.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Object.h"
#include "engine/roomservice/ILink.h"

/// A client's link with the faults of a real line. A lost frame arrives 0.2 s late and everything behind it waits, as
/// over TCP.
class TestLink final : public engine::Object, public virtual engine::ILink
{
public:
    TestLink(const engine::Clock& clock, engine::Ref<engine::ILink> inner) : m_clock(clock), m_inner(inner) {}

    double delay = 0;   // one way, seconds
    double jitter = 0;
    double loss = 0;
    double bytesPerSecond = INFINITY;
    double opensAt = 0;   // real time

    void Cut() { m_cutSince = m_clock.RealTime(); }   // silence, until both sides give up
    void Break() { m_inner->Close(); }

    void Move() override;
    void Flush() override;
    void Send(std::string frame) override { Put(m_going, std::move(frame)); }
    std::optional<std::string> Receive() override;
    void Close() override { m_isClosed = true; }
    bool IsOpen() const override { return m_inner->IsOpen() && !m_isClosed && m_clock.RealTime() >= opensAt; }
    bool HasEnded() const override { return m_inner->HasEnded() && m_coming.empty(); }
    size_t Unsent() const override { return m_inner->Unsent(); }
    bool IsInProcess() const override { return delay == 0 && jitter == 0; }

private:
    struct Line
    {
        std::deque<std::pair<double, std::string>> frames;   // with the time of their arrival
        double freeAt = 0;   // when it has taken the last one
        bool empty() const { return frames.empty(); }
    };
    void Put(Line& line, std::string frame);
    std::optional<std::string> Take(Line& line);

    const engine::Clock& m_clock;
    engine::Ref<engine::ILink> m_inner;
    engine::Random m_random{1};
    Line m_going;
    Line m_coming;
    double m_cutSince = INFINITY;
    bool m_isClosed = false;
};
