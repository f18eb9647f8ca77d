#include "game/devtools/trials/BattleFigures.h"

#include "engine/base/Format.h"

using namespace engine;

namespace KV::Trials
{
double BattleFigures::ThinkingCpu() const
{
    double sum = 0;
    for (const Thinking& frame : thinking)
        sum += frame.cpu;
    return sum;
}

BattleFigures::Thinking BattleFigures::LongestThinking() const
{
    return thinking.empty() ? Thinking() : std::ranges::max(thinking, {}, &Thinking::cpu);
}

std::string BattleFigures::Fingerprint() const
{
    Vec3 sum = std::accumulate(track.begin(), track.end(), Vec3::Zero);
    return Format("winner {0} after {1:F1} s, {2} kills, damage {3} + {4}, {5} shots, track {6:F1}", winner, duration,
        kills, botDamage, playerDamage, shots, sum.x + sum.z);
}
}
