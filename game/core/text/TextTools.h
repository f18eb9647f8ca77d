#pragma once

#include "engine/base/Value.h"
#include "engine/base/maths/Math.h"

#include <ctime>

namespace KV
{
/// Formats a duration as "59:59", or from one hour on as "01:00:00".
std::string ToTime(int seconds);
inline std::string ToTime(float seconds) { return ToTime(engine::Cut(seconds)); }
/// Formats the time of day as "09:05:00".
std::string GetTimeString(const std::tm& dateTime);

/// Rounds to `power` decimals, half to even.
float Round(float value, int power);

/// Converts the first character to upper or to lower case and leaves the rest.
std::string FirstLetterToUpper(const std::string& text, bool isUpper);
/// Splits an identifier at its changes of case: "ABCLevel2Up" becomes "ABC Level 2 Up".
std::string SplitIntoWords(std::string_view name);
/// Joins at most `maxCount` texts from `startIndex` on, each after a line break. A count of -1 takes all.
std::string Concat(const std::vector<std::string>& texts, int startIndex = 0, int maxCount = -1);

/// Converts a colour channel from 0..1 to 0..255.
inline int ToColor(float channel) { return engine::Cut(channel * 255); }
/// Formats a colour as "#FF8000", without alpha.
std::string ToHex(engine::Colour colour);

ENGINE_ENUM(TextParameter, Color, Size, Style)
using TextParameters = engine::OrderedMap<TextParameter, std::string>;

/// Wraps the text in markup tags: the colour innermost, then the size, then each of the comma-separated styles.
std::string FormatString(const std::string& text, const TextParameters& parameters);
/// The same for a format such as "color:red;size:20;style:b,i". Unknown keys are ignored; a repeated one throws.
std::string FormatString(const std::string& text, std::string_view format);
std::string FormatString(const std::string& text, engine::Colour colour);

// For log lines

/// Lists every parameter of a message with its type.
std::string ToFullString(const engine::Params& parameters);

/// Writes each entry as "key: value", followed by the separator.
template<class Map> std::string DebugString(const Map& map, std::string_view separator)
{
    std::string text;
    for (const auto& [key, value] : map)
        text.append(engine::Value(key).Text()).append(": ").append(engine::Value(value).Text()).append(separator);
    return text;
}
}
