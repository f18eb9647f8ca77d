#pragma once

#include "engine/base/Math.h"
#include "engine/base/Value.h"

namespace KV
{
/// "59:59", from an hour on "01:00:00".
std::string ToTime(int seconds);
inline std::string ToTime(float seconds) { return ToTime(engine::Cut(seconds)); }

/// Rounds to `power` decimals, half to even.
float Round(float value, int power);

/// The first character in upper or in lower case.
std::string FirstLetterToUpper(const std::string& text, bool isUpper);

/// "#FF8000"; without alpha.
std::string ToHex(engine::Colour colour);

ENGINE_ENUM(TextParameter, Color, Size, Style)

/// Wraps the text in markup tags for a format such as "color:red;size:20;style:b,i". Unknown keys are ignored.
std::string FormatString(const std::string& text, std::string_view format);
std::string FormatString(const std::string& text, engine::Colour colour);

// For log lines

/// Every parameter of a message with its type.
std::string ToFullString(const engine::Params& parameters);

/// "key: value" of each entry, with the separator behind it.
template<class Map> std::string DebugString(const Map& map, std::string_view separator)
{
    std::string text;
    for (const auto& [key, value] : map)
        text.append(engine::Value(key).Text()).append(": ").append(engine::Value(value).Text()).append(separator);
    return text;
}
}
