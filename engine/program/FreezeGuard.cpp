/*
 * Watches from its own thread how much processor time the frames take, and ends the process when a
 * limit is passed.
 */
#include "engine/program/FreezeGuard.h"

#include "engine/base/App.h"

#include <unistd.h>

namespace engine
{
namespace
{
std::chrono::milliseconds ComputingTime() { return std::chrono::milliseconds(std::clock() / (CLOCKS_PER_SEC / 1000)); }
}

FreezeGuard::FreezeGuard(Limits limits, LastWords words)
    : m_thread([=, this](const std::stop_token& end) { Watch(end, limits, words); })
{
}

void FreezeGuard::Watch(const std::stop_token& end, Limits limits, const LastWords& words) const
{
    constexpr std::chrono::milliseconds pause{100};
    constexpr std::chrono::milliseconds background{20};   // who waits for a display that hangs still mixes sounds
    std::chrono::milliseconds frozen{0}, frame{0}, computed = ComputingTime();
    for (int frames = 0; !end.stop_requested(); std::this_thread::sleep_for(pause))
    {
        const auto before = std::exchange(computed, ComputingTime());
        // std::clock adds up all threads, so 350 ms computed within one pause still count as 100.
        if (computed - before > background)
            frame += std::min(pause, computed - before);
        if (frames != m_frames)
        {
            // A slow frame of 5 s followed by quick ones of 2 s in all leaves 3 s.
            frozen = std::max(pause.zero(), frame < limits.slow ? frozen - frame : frozen + frame);
            frame = pause.zero();
            frames = m_frames;
        }
        // The unfinished frame counts too, so one that never ends is also caught.
        if (frozen + frame < limits.frozen && App::UsedMemory() < limits.megabytes)
            continue;
        words.Say();
        _exit(1);
    }
}
}
