#pragma once

#include "engine/base/text/Text.h"

namespace engine
{
/// Sanitises untrusted text for the log: valid UTF-8, at most `longest` characters, control characters replaced by "?".
inline std::string Printable(std::string_view text, size_t longest = 100)
{
    std::string printable = ToUtf8(CodePoints(Characters(text, 0, longest)));
    std::ranges::replace_if(
        printable, [](unsigned char c) { return c < ' ' || c == 127; }, '?');
    return printable;
}
}
