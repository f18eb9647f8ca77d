#include "game/devtools/trials/ThinkingMeter.h"

namespace KV::Trials
{
namespace
{
// Reading the CPU clock costs as much as a bot's frame, so the steady clock is used. That runs on while the thread is
// preempted, so a long scope is limited by the CPU time since the last look at the CPU clock.
constexpr double longScope = 250e-6;   // seconds
constexpr double lookInterval = 1e-3;

double SteadySeconds()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
}

double ThreadCpuTime()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

void ThinkingMeter::Begin(const char* work)
{
    if (m_depth++ > 0)
        return;
    m_work = work;
    m_start = SteadySeconds();
    if (m_start - m_cpuReadAt > lookInterval)
    {
        m_cpuTime = ThreadCpuTime();
        m_start = m_cpuReadAt = SteadySeconds();
    }
}

void ThinkingMeter::End()
{
    if (--m_depth > 0)
        return;
    double spent = SteadySeconds() - m_start;
    if (spent > longScope)
        spent = std::min(spent, ThreadCpuTime() - m_cpuTime);
    m_frame.cpu += float(spent);
    if (spent > m_longestScope)
    {
        m_longestScope = spent;
        m_frame.mainWork = m_work;
    }
}

BattleFigures::Thinking ThinkingMeter::EndFrame()
{
    m_longestScope = 0;
    return std::exchange(m_frame, {});
}
}
