#pragma once

#include "engine/navigation/ThinkingScope.h"
#include "game/devtools/trials/BattleFigures.h"

namespace KV::Trials
{
/// CPU seconds that the calling thread has used.
double ThreadCpuTime();

/// Sums up the CPU time of the thinking scopes of each frame.
class ThinkingMeter final : public engine::ThinkingScope::IMeter
{
public:
    void Begin(const char* work) override;
    void End() override;
    /// Returns what was measured since the last call.
    BattleFigures::Thinking EndFrame();

private:
    BattleFigures::Thinking m_frame;
    double m_longestScope = 0;   // of this frame

    int m_depth = 0;
    const char* m_work = "";   // of the outermost scope
    double m_start = 0;   // of that scope, by the steady clock
    double m_cpuTime = 0;
    double m_cpuReadAt = 0;   // by the steady clock
};
}
