#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Decimal.h"
#include "engine/base/Global.h"
#include "engine/base/Random.h"

#include <vector>

namespace KV::MiscTools
{
/// The random generator of the game's rules.
inline engine::Global<engine::Random> random;

// Time stamps here count seconds from 1971-01-01 00:00 UTC, as the game clock does.
double ConvertToUnixTimestamp(engine::WallTime moment);   // rounded down
engine::WallTime ConvertFromUnixTimestamp(double timestamp);

/// Rounds to the nearest multiple of the step. Halves, and every negative remainder, go towards zero.
int64_t Round(const engine::Decimal& value, int step);

/// An index drawn by weight; 0 when all weights are 0.
int GetRandomIndex(const std::vector<int>& weights);
/// So many values, each drawn by weight; when all weights are 0, the last of the heaviest.
template<class T>
std::vector<T> GetRandomFromSeveral(const std::vector<int>& weights, const std::vector<T>& values, int count);
int GetHeavyIndex(const std::vector<int>& weights);

template<class List> void Shuffle(List& list)
{
    for (int n = int(list.size()); n > 1; --n)
        std::swap(list[random->Range(0, n)], list[n - 1]);
}

template<class T> const T& GetRandomItem(const std::vector<T>& list)
{
    return list.at(random->Range(0, int(list.size())));
}

/// Returns an alpha that oscillates between minValue and 1.
float GetFadingAlpha(float interval, float minValue, float initialTime);

template<class T>
std::vector<T> GetRandomFromSeveral(const std::vector<int>& weights, const std::vector<T>& values, int count)
{
    std::vector<T> drawn;
    for (int i = 0; i < count; ++i)
        drawn.push_back(values.at(GetHeavyIndex(weights)));
    return drawn;
}
}
