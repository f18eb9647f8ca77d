#pragma once

#include "engine/program/LastWords.h"

#include <atomic>
#include <thread>

namespace engine
{
/// Ends a program whose content asks for more than a machine can do: when its frames are too slow, or all together
/// takes too much memory. A stranger's server may send such content. Only time in which the process computes counts: it
/// may also be suspended, or wait for a display that hangs.
class FreezeGuard
{
public:
    struct Limits
    {
        std::chrono::milliseconds frozen{30'000};   // so much more computing in slow frames than in others
        std::chrono::milliseconds slow{3'000};   // ours takes 1.5 s at worst, on a 4K screen that one core draws
        int megabytes = 4096;   // our own content takes a tenth, and a fifth on a 4K screen
    };

    FreezeGuard(Limits limits, LastWords words);

    void CountFrame() { ++m_frames; }

private:
    void Watch(const std::stop_token& end, Limits limits, const LastWords& words) const;

    std::atomic<int> m_frames = 0;
    std::jthread m_thread;
};
}
