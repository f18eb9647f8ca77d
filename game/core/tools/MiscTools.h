#pragma once

#include "engine/base/Clock.h"
#include "engine/base/maths/Decimal.h"
#include "game/core/collections/ListTools.h"

#include <vector>

namespace engine
{
class Texture;
}

namespace KV::MiscTools
{
// Time stamps here count seconds from 1971-01-01 00:00 UTC, as the game clock does.
double ConvertToUnixTimestamp(engine::WallTime moment);   // rounded down
engine::WallTime ConvertFromUnixTimestamp(double timestamp);
/// Converts a time stamp to a date in UTC or in local time.
std::tm TimestampToDate(double timestamp, bool toUTC);
/// Returns the time stamp of 1971-01-01 00:00 local time, which is minus the device's offset from UTC.
double UnixOrigin();

/// Rounds to the nearest multiple of the step. Halves, and every negative remainder, go towards zero.
int64_t Round(const engine::Decimal& value, int step);

/// Draws an index with a probability proportional to its weight. Returns 0 when all weights are 0.
int GetRandomIndex(const std::vector<int>& weights);
/// Draws `count` values by weight, with repeats. Gives the last value when all weights are 0, and T() when all are
/// negative.
template<class T>
std::vector<T> GetRandomFromSeveral(const std::vector<int>& weights, const std::vector<T>& values, int count);
/// One draw of GetRandomFromSeveral; -1 for no value.
int GetHeavyIndex(const std::vector<int>& weights);

template<class List> void Shuffle(List& list) { ListTools::Shuffle(list); }

template<class T> const T& GetRandomItem(const std::vector<T>& list) { return ListTools::GetRandom(list); }

/// Returns an alpha that oscillates between minValue and 1.
float GetFadingAlpha(float interval, float minValue, float initialTime);

/// Returns "name is NULL" or "name is NOT NULL", for log lines.
template<class T> std::string CheckIfNull(const engine::Ref<T>& object, const std::string& name)
{
    return name + (object ? " is NOT NULL" : " is NULL");
}

/// Returns the screen's picture, or null without a window. Call it after `co_await AfterDrawing()`.
engine::Ref<engine::Texture> GetScreenshot();

template<class T>
std::vector<T> GetRandomFromSeveral(const std::vector<int>& weights, const std::vector<T>& values, int count)
{
    std::vector<T> drawn;
    for (int i = 0; i < count; ++i)
    {
        const int index = GetHeavyIndex(weights);
        drawn.push_back(index >= 0 ? values.at(index) : T());
    }
    return drawn;
}
}
