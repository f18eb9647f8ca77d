#pragma once

#include "engine/base/Text.h"

namespace engine
{
/// Outside text as it may stand in a log line: valid UTF-8, cut at so many characters, control characters as "?".
inline std::string Printable(std::string_view text, size_t longest = 100)
{
    std::string printable = ToUtf8(CodePoints(Characters(text, 0, longest)));
    std::ranges::replace_if(
        printable, [](unsigned char c) { return c < ' ' || c == 127; }, '?');
    return printable;
}
}
