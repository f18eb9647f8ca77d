#pragma once

#include <atomic>
#include <functional>
#include <thread>

namespace engine
{
/// Ends a program whose content asks for more than a machine can do: when a frame takes too long, or all together too
/// much memory. A stranger's server may send such content. Time in which the whole process is suspended doesn't count.
class FreezeGuard
{
public:
    struct Limits
    {
        std::chrono::milliseconds frame{30'000};   // the longest honest one took 1.5 seconds, on a quarter of a core
        size_t bytes = size_t(4) << 30;   // our own content takes a tenth
    };

    /// `tell` runs in a copy of the process, since this one ends at once.
    FreezeGuard(Limits limits, std::function<void()> tell);

    void CountFrame() { ++m_frames; }

private:
    void Watch(const std::stop_token& end, Limits limits, const std::function<void()>& tell) const;

    std::atomic<int> m_frames = 0;
    std::jthread m_thread;
};
}
