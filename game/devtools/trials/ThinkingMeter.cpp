#include "game/devtools/trials/ThinkingMeter.h"

#include "engine/scene/inject/Binder.h"
#include "game/bots/ai/BotAiFactory.h"
#include "game/bots/ai/CarBotAI.h"
#include "game/bots/movement/CalculatorPath.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::Trials
{
namespace
{
class MeasuredBotAI final : public CarBotAI
{
public:
    using CarBotAI::CarBotAI;
    using CarBotAI::MoveTo;

    void Init(BotBehaviours kind) override
    {
        CarBotAI::Init(m_meter->Kinds ? (*m_meter->Kinds)[m_unit->Team() != 0] : kind);
    }
    void Update() override
    {
        m_meter->Measure([this] { CarBotAI::Update(); });
        if (std::exchange(m_wantsToFire, false))
            CarBotAI::Fire();   // the shot, with its shell and effects, is the vehicle's work
    }
    void Fire() override { m_wantsToFire = true; }
    void MoveTo(Vec3 point, bool force) override
    {
        m_meter->Measure([&] { CarBotAI::MoveTo(point, force); });   // events and timers order moves too
    }

private:
    bool m_wantsToFire = false;
    Injected<ThinkingMeter> m_meter;
};

class CountingCalculatorPath final : public Object, public virtual Navigation::ICalculatorPath
{
public:
    std::vector<Vec3> Calculate(const Navigation::IBotMovable& unit, Vec3 target) override
    {
        return Counted(m_real->Calculate(unit, target));
    }
    std::vector<Vec3> Calculate(const Navigation::IBotMovable& unit, Vec3 fromPoint, Vec3 target) override
    {
        return Counted(m_real->Calculate(unit, fromPoint, target));
    }

private:
    std::vector<Vec3> Counted(std::vector<Vec3> corners)
    {
        ++m_meter->Figures.pathQueries;
        m_meter->Figures.failedPathQueries += corners.size() < 2;
        return corners;
    }

    Injected<Navigation::CalculatorPath> m_real;
    Injected<ThinkingMeter> m_meter;
};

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

void ThinkingMeter::Install(Services& services)
{
    services.Unbind<IBotAiFactory>();
    services.Unbind<Navigation::ICalculatorPath>();
    Binder bind = services.Bind();
    bind.Contract<ThinkingMeter>().FromInstance(*this);
    bind.Contract<IBotAiFactory>().To<BotAiFactory<MeasuredBotAI>>();
    bind.Contract<Navigation::CalculatorPath>().To<Navigation::CalculatorPath>();
    bind.Contract<Navigation::ICalculatorPath>().To<CountingCalculatorPath>();
}

/// Reading the CPU clock costs as much as a bot's frame, so the steady clock is used. That runs on while the thread is
/// preempted, so a long span is limited by the CPU time since the last look at the CPU clock.
void ThinkingMeter::Measure(const std::function<void()>& work)
{
    if (m_depth > 0)
        return work();
    constexpr double longSpan = 250e-6;   // seconds
    double start = SteadySeconds();
    if (start - m_cpuReadAt > longSpan)
    {
        m_cpuTime = ThreadCpuTime();
        start = m_cpuReadAt = SteadySeconds();
    }
    ++m_depth;
    work();
    --m_depth;
    double elapsed = SteadySeconds() - start;
    double spent = elapsed < longSpan ? elapsed : std::min(elapsed, ThreadCpuTime() - m_cpuTime);
    m_thisFrame += spent;
    m_wasPreempted |= spent < elapsed;
}

/// A frame in which the thread was preempted doesn't count for the longest: its CPU time includes the switches.
void ThinkingMeter::EndFrame()
{
    Figures.thinkingCpu += m_thisFrame;
    if (!std::exchange(m_wasPreempted, false))
        Figures.longestThinking = std::max(Figures.longestThinking, m_thisFrame);
    m_thisFrame = 0;
}
}
