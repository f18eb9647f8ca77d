#pragma once

#include <cstdint>

namespace server
{

constexpr int64_t Hour = 3600;
constexpr int64_t Day = 24 * Hour;
constexpr int64_t Week = 7 * Day;

/// The longest time from a press on a button to its request's arrival, for which the price on the button holds.
constexpr int64_t PressDelay = 10;

/// The game's own clock counts from 1971. Saves, visits and module upgrades are timed by it, all else by Unix time.
constexpr int64_t GameTime(int64_t unixTime) { return unixTime - 365 * Day; }

}
