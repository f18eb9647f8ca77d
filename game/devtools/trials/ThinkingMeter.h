#pragma once

#include "engine/base/Object.h"
#include "game/devtools/trials/BattleFigures.h"
#include "game/interfaces/bots/BotBehaviours.h"

namespace engine
{
class Services;
}

namespace KV::Trials
{
/// CPU seconds that the calling thread has used.
double ThreadCpuTime();

/// Replaces the scene's AI factory and path calculator with ones that do the same and are measured.
class ThinkingMeter final : public engine::Object
{
public:
    /// The kind that the bots of each team get, whatever kind they were created with.
    using KindsByTeam = std::optional<std::array<BotBehaviours, 2>>;

    ThinkingMeter(BattleFigures& figures, KindsByTeam kinds) : Figures(figures), Kinds(kinds) {}

    /// Before the first bot's car is made.
    void Install(engine::Services& services);
    /// Counts the time that the work takes, unless it is part of work that is being counted.
    void Measure(const std::function<void()>& work);
    void EndFrame();

    BattleFigures& Figures;
    const KindsByTeam Kinds;

private:
    int m_depth = 0;
    double m_thisFrame = 0;
    bool m_wasPreempted = false;   // in this frame
    double m_cpuTime = 0;
    double m_cpuReadAt = 0;   // by the steady clock
};
}
