/*
 * Converts single JSON values to C++ types, and gives none where that fails, which the templates
 * in the header turn into the caller's default. Each conversion first looks at the kind of the
 * value. Texts go through one strict number parser or the decimal parser, and enumerations are
 * first turned into text by AsText.
 */
#include "game/core/json/Extract.h"

#include "engine/base/Value.h"
#include "engine/base/maths/Math.h"
#include "engine/base/text/Text.h"

#include <charconv>

using namespace engine;

namespace KV
{
namespace
{
// Accepts a text only if the number fills all of it apart from outer spaces, so "12abc" gives
// none.
template<class Number> std::optional<Number> Parsed(std::string_view text)
{
    text = Trimmed(text);
    // std::from_chars takes a leading minus but no plus.
    if (text.starts_with('+'))
        text.remove_prefix(1);
    Number number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

constexpr int significantDigits = 15;   // more would show a double's rounding errors

/// Gives "1.5" or "1E+20".
std::string WithSignificantDigits(double number)
{
    char text[32];
    char* end = std::to_chars(text, std::end(text), number, std::chars_format::general, significantDigits).ptr;
    return Upper({text, end});
}

// Turns "1,234.5" into "1234.5". AsWhole doesn't use this, so the text "1,234" gives none there.
std::string WithoutGroups(const std::string& text) { return Replaced(text, ",", ""); }
}

std::optional<int64_t> AsWhole(const Json& value, int64_t least, int64_t most)
{
    std::optional<int64_t> whole;
    if (value.Type() == Json::Kind::Whole)
        whole = value.Whole();
    else if (value.Type() == Json::Kind::Number)
    {
        double nearest = std::nearbyint(value.Number());
        // double(INT64_MAX) rounds up to 2^63, which doesn't fit an int64_t, so the fixed limit
        // keeps the cast below defined. NaN fails these comparisons too.
        if (nearest >= double(least) && nearest <= double(most) && std::abs(nearest) < 9.2e18)
            whole = int64_t(nearest);
    }
    else if (value.IsBool())
        whole = value.Bool();
    else if (value.IsText())
        whole = Parsed<int64_t>(value.Text());
    return whole && *whole >= least && *whole <= most ? whole : std::nullopt;
}

std::optional<double> AsNumber(const Json& value)
{
    if (value.IsNumber())
        return value.Number();
    if (value.IsBool())
        return value.Bool();
    return value.IsText() ? Parsed<double>(WithoutGroups(value.Text())) : std::nullopt;
}

std::optional<Decimal> AsDecimal(const Json& value)
{
    // A longer number goes through AsText, which turns 0.30000000000000004 into 0.3 but leaves
    // whole numbers as written.
    if (value.IsNumber())   // short numbers keep their written digits, such as 12.10
        return Decimal::Parse(value.NumberText().size() > significantDigits ? *AsText(value) : value.NumberText());
    if (value.IsBool())
        return Decimal(int(value.Bool()));
    return value.IsText() ? Decimal::Parse(WithoutGroups(value.Text())) : std::nullopt;
}

std::optional<bool> AsBool(const Json& value)
{
    if (value.IsBool())
        return value.Bool();
    if (value.IsNumber())
        return value.Number() != 0;
    // Only the two words count here: the number 1 gives true, but the text "1" gives none.
    std::string text = Lower(Trimmed(value.Text()));
    return text == "true" || text == "false" ? std::optional(text == "true") : std::nullopt;
}

std::optional<std::string> AsText(const Json& value)
{
    if (value.IsText())
        return value.Text();
    // This comes before the general number case, which would cut a long id to 15 digits.
    if (value.Type() == Json::Kind::Whole)
        return value.NumberText();
    if (value.IsNumber())
        return WithSignificantDigits(value.Number());
    return value.IsBool() ? std::optional<std::string>(value.Bool() ? "True" : "False") : std::nullopt;
}

std::optional<int> AsMember(const Json& value, const EnumTable& table)
{
    std::optional<std::string> text = AsText(value);
    // A JSON number arrives here as its digits, which the Numbers rule lets the table accept.
    return text ? table.Parse(*text, ParseRules::AnyCase + ParseRules::Numbers + ParseRules::Lists) : std::nullopt;
}
}
