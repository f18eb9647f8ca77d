#pragma once

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

namespace KV
{
/// A timer: runs its callback in the first frame, and then each time the delay has passed.
class PeriodicTask
{
public:
    PeriodicTask(std::function<void()> callback, float delay)
        : m_callback(std::move(callback)),
          m_delay(delay),
          m_timer(delay)
    {
    }

    /// Call this once a frame.
    void TryExecute()
    {
        m_timer += engine::Time().FrameTime();
        if (m_timer > m_delay)
            Execute();
    }
    void Execute()
    {
        m_callback();
        m_timer = 0;
    }
    /// Makes the next TryExecute run the callback.
    void Restart() { m_timer = m_delay; }

private:
    std::function<void()> m_callback;
    float m_delay;
    float m_timer;
};
}
