#pragma once

#include "engine/base/Clock.h"

#include <string>
#include <string_view>

namespace engine
{
/// Formats a date. d, M, y: day, month, year; H and h: hours of 24 and of 12; m, s: minutes, seconds. The number of
/// letters is the least number of digits; yy is the year's last two. Other characters are copied.
std::string DateText(const std::tm& date, std::string_view pattern);

std::tm Utc(WallTime moment);
/// Converts a UTC date to a time. Days and months out of range carry over.
WallTime FromUtc(const std::tm& date);
}
