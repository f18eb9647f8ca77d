/*
 * Merges repeated runs of a seed into one set of figures. Fingerprint decides whether two runs
 * went the same way, and only then does AddRun combine their thinking times frame by frame.
 */
#include "game/devtools/trials/BattleFigures.h"

#include "engine/base/Format.h"

using namespace engine;

namespace KV::Trials
{
void BattleFigures::AddRun(const BattleFigures& again)
{
    ++runs;
    // Taken before the loop below lowers any time, and also from a run that turns out to differ.
    longestReading = std::max({longestReading, LongestThinking().cpu, again.LongestThinking().cpu});
    errors.insert(errors.end(), again.errors.begin(), again.errors.end());
    if (again.Fingerprint() != Fingerprint() || again.thinking.size() != thinking.size())
    {
        ++differingRuns;
        return;
    }
    for (size_t frame = 0; frame < thinking.size(); ++frame)
        if (again.thinking[frame].cpu < thinking[frame].cpu)
            thinking[frame] = again.thinking[frame];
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
