#pragma once

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

namespace KV
{
/// Runs a callback at its first try, and then whenever more than the period of frame time has gathered.
class PeriodicTask
{
public:
    PeriodicTask(std::function<void()> callback, float delay)
        : m_callback(std::move(callback)),
          m_delay(delay),
          m_timer(delay)
    {
    }

    /// Once a frame.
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
    /// The next try runs the callback.
    void Restart() { m_timer = m_delay; }

private:
    std::function<void()> m_callback;
    float m_delay;
    float m_timer;
};
}
