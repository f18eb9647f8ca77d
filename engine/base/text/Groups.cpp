/*
 * Puts separators between groups of three characters, leaving a number's sign out of the count.
 */
#include "engine/base/text/Groups.h"

#include "engine/base/text/Text.h"

namespace engine
{
std::string InGroups(std::string_view text, std::string_view separator)
{
    std::u32string characters = CodePoints(text);
    // Going backwards keeps the remaining places valid: "1234567" is cut at 4, then at 1.
    for (int place = int(characters.size()) - 3; place > 0; place -= 3)
        characters.insert(size_t(place), CodePoints(separator));
    return ToUtf8(characters);
}

std::string Grouped(int64_t number, std::string_view separator)
{
    const std::string digits = std::to_string(number);
    // Removing the sign as text also works for the smallest int64_t, which can't be negated.
    return number < 0 ? "-" + InGroups(digits.substr(1), separator) : InGroups(digits, separator);
}
}
