/*
 * Helpers for time stamps, rounding, weighted random choice and a pulsing alpha. The time
 * functions share one origin, so a stamp converted to a WallTime and back keeps its whole seconds.
 * Both weighted draws turn the weights into running sums and take the first sum that reaches or
 * passes a random number, which gives each entry a share as wide as its weight.
 */
#include "game/core/tools/MiscTools.h"

#include "engine/base/Calendar.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <numeric>

using namespace engine;

namespace KV::MiscTools
{
namespace
{
constexpr int64_t origin = 31'536'000;   // 1971-01-01 in Unix time

std::vector<int> RunningSums(const std::vector<int>& weights)
{
    std::vector<int> sums(weights.size());
    std::partial_sum(weights.begin(), weights.end(), sums.begin());
    return sums;
}
}

double ConvertToUnixTimestamp(WallTime moment) { return double(moment.seconds - origin); }

WallTime ConvertFromUnixTimestamp(double timestamp)
{
    // Rounding down instead of cutting keeps the fraction from being negative: -0.5 becomes second
    // -1 plus half a second.
    double whole = std::floor(timestamp);
    return {int64_t(whole) + origin, int((timestamp - whole) * 1e9)};
}

std::tm TimestampToDate(double timestamp, bool toUTC)
{
    const WallTime moment = ConvertFromUnixTimestamp(timestamp);
    return toUTC ? Utc(moment) : Time().Local(moment);
}

// Reads the local date of stamp 0 as if it were UTC. Three hours east of UTC that date is 03:00,
// so the result is -10800.
double UnixOrigin() { return -ConvertToUnixTimestamp(FromUtc(TimestampToDate(0, false))); }

int64_t Round(const Decimal& value, int step)
{
    int64_t whole = value.ToLong();
    int64_t rest = whole % step;
    // With step 10, 17 gives 20, 15 gives 10 and -17 gives -10. The step must not be 0.
    return rest > step / 2 ? whole + step - rest : whole - rest;
}

int GetRandomIndex(const std::vector<int>& weights)
{
    std::vector<int> sums = RunningSums(weights);
    if (sums.empty() || sums.back() == 0)
        return 0;
    int drawn = Random::Global().Range(1, sums.back() + 1);
    // Weights {1, 3} have the sums {1, 4}: a draw of 1 gives index 0, and draws of 2 to 4 give
    // index 1.
    auto found = std::ranges::find_if(sums, [&](int sum) { return sum >= drawn; });
    return int(std::min<size_t>(found - sums.begin(), sums.size() - 1));
}

int GetHeavyIndex(const std::vector<int>& weights)
{
    std::vector<int> sums = RunningSums(weights);
    int total = sums.empty() ? 0 : sums.back();
    int drawn = total > 0 ? Random::Global().Range(0, total) : 0;
    // Draws start at 0 here, hence the strict comparison: for weights {1, 3}, 0 gives index 0, and
    // 1 to 3 give index 1.
    auto found = std::ranges::find_if(sums, [&](int sum) { return sum > drawn; });
    if (found != sums.end())
        return int(found - sums.begin());
    // Reached when no sum exceeds the draw. Weights {0, 0} give index 1; an empty list or only
    // negative weights give -1.
    auto heaviest = std::max_element(weights.rbegin(), weights.rend());   // the last of equal ones
    return heaviest != weights.rend() && *heaviest >= 0 ? int(weights.rend() - heaviest) - 1 : -1;
}

float GetFadingAlpha(float interval, float minValue, float initialTime)
{
    float half = (1 - minValue) / 2;
    // The cosine swings by `half` around 1 - half: a minValue of 0.4 gives 0.7 plus or minus 0.3.
    // One cycle lasts pi times `interval` seconds, and initialTime is counted in intervals, not
    // seconds. The interval must not be 0.
    return 1 - half + half * std::cos((float(Time().Time()) / interval - initialTime) * 2 + 1);
}

Ref<Texture> GetScreenshot() { return Texture::Decode(Screen::Picture()); }
}
