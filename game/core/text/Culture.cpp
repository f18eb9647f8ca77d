/*
 * Finds a locale's digit separator by its language and applies it to whole numbers.
 */
#include "game/core/text/Culture.h"

#include "engine/base/Format.h"
#include "engine/base/text/Text.h"

using namespace engine;

namespace KV
{
namespace
{
struct DigitGrouping
{
    const char* separator;
    const char* languages;
};
constexpr DigitGrouping digitGroupings[] = {
    {",", "en he hi ja ko th zh"},
    {".", "ca da de el es eu hr id is it nl pt ro sl sr tr vi"},
    {"\u00A0", "af be bg cs et fi fr hu kk lt lv nb no pl ru sk sv uk"},
};
}

std::optional<Culture> Culture::Find(const std::string& name)
{
    // A name without a hyphen is taken whole, so "de" and "de-DE" find the same entry.
    const std::string language = name.substr(0, name.find('-'));
    for (const DigitGrouping& grouping : digitGroupings)
        if (std::ranges::count(Split(grouping.languages, " "), language) > 0)
            return Culture{name, grouping.separator};
    return std::nullopt;
}

std::string Culture::Grouped(int number) const
{
    std::string text;
    // Replaces each comma of the neutral format: 1500 becomes "1.500" for German. The separator is
    // a string because the no-break space takes two bytes in UTF-8.
    for (char letter : Format("{0:N0}", number))
        text += letter == ',' ? groupSeparator : std::string(1, letter);
    return text;
}
}
