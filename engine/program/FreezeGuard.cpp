#include "engine/program/FreezeGuard.h"

#include <fstream>
#include <unistd.h>

namespace engine
{
namespace
{
size_t UsedBytes()
{
    size_t all = 0, resident = 0;   // pages
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * size_t(sysconf(_SC_PAGESIZE));
}
}

FreezeGuard::FreezeGuard(Limits limits, std::function<void()> tell)
    : m_thread([=, this](const std::stop_token& end) { Watch(end, limits, tell); })
{
}

void FreezeGuard::Watch(const std::stop_token& end, Limits limits, const std::function<void()>& tell) const
{
    constexpr std::chrono::milliseconds pause{100};
    std::chrono::milliseconds frozen{0};
    for (int frames = 0; !end.stop_requested(); std::this_thread::sleep_for(pause))
    {
        frozen = frames == m_frames ? frozen + pause : pause.zero();
        frames = m_frames;
        if (frozen < limits.frame && UsedBytes() < limits.bytes)
            continue;
        if (fork() == 0)
            tell();
        _exit(1);
    }
}
}
