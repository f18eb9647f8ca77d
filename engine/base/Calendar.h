#pragma once

#include "engine/base/Clock.h"

#include <string>
#include <string_view>

namespace engine
{
/// A date as a pattern shows it. d, M, y: day, month, year; H and h: hours of 24 and of 12; m, s: minutes, seconds. As
/// many digits at least as letters; yy are the last two. Everything else stands for itself.
std::string DateText(const std::tm& date, std::string_view pattern);

std::tm Utc(WallTime moment);
/// The moment of a UTC date. Days and months beyond their range run on into the next.
WallTime FromUtc(const std::tm& date);
}
