#pragma once

#include "engine/base/text/Text.h"

namespace engine
{
/// True for what acts in a terminal, such as escape codes and line ends.
inline bool IsControl(char32_t c) { return c < U' ' || (c >= 0x7f && c < 0xa0); }

/// Sanitises untrusted text for the log: valid UTF-8, at most `longest` characters, control characters replaced by "?".
inline std::string Printable(std::string_view text, size_t longest = 100)
{
    std::u32string printable = CodePoints(Characters(text, 0, longest));
    std::ranges::replace_if(printable, IsControl, U'?');
    return ToUtf8(printable);
}
}
