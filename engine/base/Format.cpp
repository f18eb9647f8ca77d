/*
 * Fills placeholders such as "{0,8:F2}" with values. FilledAll walks the pattern, Filled picks the
 * value and pads it, and TextOf applies the specifier. Numbers pass through Digits, so Paint
 * rounds and groups them as decimal text. A pattern that can't be followed throws BadPattern from
 * any depth; TryFormat turns it into no result, and Format into a log entry and a marked text.
 */
#include "engine/base/Format.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Decimal.h"
#include "engine/base/text/Text.h"

#include <charconv>

namespace engine
{
namespace
{
struct BadPattern
{
};

/// A number as decimal digits; `point` of them stand before the decimal point.
struct Digits
{
    std::string digits;
    int point = 0;
    bool isNegative = false;

    explicit Digits(std::string_view text);
    void Round(int decimals);   // halves away from zero
};

/// From plain or scientific notation.
Digits::Digits(std::string_view text)
{
    isNegative = text.starts_with('-');
    // The flag counts as 0 or 1 characters, so only a minus sign is cut off.
    text.remove_prefix(isNegative);
    size_t exponent = std::min(text.find('e'), text.size());
    std::string_view mantissa = text.substr(0, exponent);
    for (char c : mantissa)
        if (c >= '0' && c <= '9')
            digits += c;
    // The digits before the dot, moved by the exponent: "1.5e+03" has digits "15" and point 1 + 3
    // = 4, and is padded below to "1500".
    point = int(std::min(mantissa.find('.'), mantissa.size()));
    if (exponent < text.size())
        point += std::stoi(std::string(text.substr(exponent + 1)));
    // Zeros in front replace a negative point: "5e-03" gives 1 - 3 = -2, so digits "005" with
    // point 0.
    if (point < 0)
    {
        digits = std::string(size_t(-point), '0') + digits;
        point = 0;
    }
    // Afterwards the point never lies beyond the digits, which Paint needs to split them there.
    if (int(digits.size()) < point)
        digits.resize(size_t(point), '0');
}

void Digits::Round(int decimals)
{
    size_t end = size_t(point + decimals);
    if (end >= digits.size())
        return;
    // Only the first dropped digit decides. 9.96 to one decimal drops the 6, the carry turns both
    // nines into 0, and the 1 put in front moves the point: "100" with point 2, which is 10.0.
    bool isUp = digits[end] >= '5';
    digits.resize(end);
    for (size_t i = end; isUp && i-- > 0;)
    {
        isUp = digits[i] == '9';
        digits[i] = isUp ? '0' : char(digits[i] + 1);
    }
    if (isUp)
    {
        digits.insert(0, "1");
        ++point;
    }
}

/// A custom number format such as "#0.00".
struct Picture
{
    // With 0 the whole part may be missing: "#.0" shows 0.5 as ".5".
    int leastWhole = 1;
    int leastDecimals = 0;
    int mostDecimals = 0;
    bool hasGroups = false;
};

std::string Paint(Digits number, const Picture& picture)
{
    // Rounding comes before the split, since a carry can move the point.
    number.Round(picture.mostDecimals);
    std::string whole = number.digits.substr(0, size_t(number.point));
    // Leading zeros go first, all of them for a number below one, and the picture's least count is
    // then filled up again.
    whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
    if (int(whole.size()) < picture.leastWhole)
        whole.insert(0, size_t(picture.leastWhole) - whole.size(), '0');
    // Going from the right keeps the remaining places valid: 1234567 becomes 1234,567 and then
    // 1,234,567.
    if (picture.hasGroups)
        for (int place = int(whole.size()) - 3; place > 0; place -= 3)
            whole.insert(size_t(place), ",");

    std::string decimals = number.digits.substr(size_t(number.point));
    // With nothing but zeros npos + 1 is 0, so all of them are erased. The least count is then
    // restored.
    decimals.erase(decimals.find_last_not_of('0') + 1);
    if (int(decimals.size()) < picture.leastDecimals)
        decimals.resize(size_t(picture.leastDecimals), '0');

    // Judged after rounding, so that -0.001 with two decimals reads "0.00" and not "-0.00".
    bool isZero = number.digits.find_first_not_of('0') == std::string::npos;
    std::string sign = number.isNegative && !isZero ? "-" : "";
    return sign + whole + (decimals.empty() ? "" : ".") + decimals;
}

template<class Number> std::optional<Digits> SignificantDigits(Number number, int count)
{
    // Infinities and NaN have no digits; TextOf then falls back to the value's own text.
    if (!std::isfinite(number))
        return std::nullopt;
    char text[64];
    // Scientific notation has one digit before the dot, hence count - 1 behind it.
    char* end = std::to_chars(text, std::end(text), number, std::chars_format::scientific, count - 1).ptr;
    return Digits({text, end});
}

std::optional<int64_t> WholeNumber(const Value& value)
{
    if (value.Is<int32_t>())
        return value.As<int32_t>();
    if (value.Is<int64_t>())
        return value.As<int64_t>();
    if (value.Is<uint8_t>())
        return value.As<uint8_t>();
    return std::nullopt;
}

std::optional<Digits> NumberOf(const Value& value)
{
    if (std::optional<int64_t> whole = WholeNumber(value))
        return Digits(std::to_string(*whole));
    if (value.Is<Decimal>())
        return Digits(value.As<Decimal>().ToText());
    // Few enough digits to hide the binary remainder: a float of 0.1 gives 1.000000e-01. Further
    // digits become zeros, so 123456789 as a float shows as 123456800 with F0.
    if (value.Is<float>())
        return SignificantDigits(value.As<float>(), 7);
    if (value.Is<double>())
        return SignificantDigits(value.As<double>(), 15);
    return std::nullopt;
}

std::string Hexadecimal(const Value& value, char letter, size_t leastDigits)
{
    std::optional<int64_t> whole = WholeNumber(value);
    if (!whole)
        throw BadPattern();
    // An int32 goes through 32 bits so that -1 gives eight f's; as an int64 it gives sixteen.
    uint64_t bits = value.Is<int32_t>() ? uint32_t(*whole) : uint64_t(*whole);
    char text[32];
    std::string digits(text, std::to_chars(text, std::end(text), bits, 16).ptr);
    if (digits.size() < leastDigits)
        digits.insert(0, leastDigits - digits.size(), '0');
    return letter == 'X' ? Upper(digits) : digits;
}

int Count(std::string_view text, int fallback)
{
    int count = fallback;
    // Empty text leaves the fallback in place and passes the test of the end. A fallback of 100
    // fails the range check below, which is how Filled demands a number.
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
    if (end != text.data() + text.size() || count < 0 || count > 99)
        throw BadPattern();
    return count;
}

Picture PictureOf(std::string_view specifier)
{
    if (specifier.find_first_not_of("0#.") != std::string_view::npos)
        throw BadPattern();
    size_t point = std::min(specifier.find('.'), specifier.size());
    std::string_view whole = specifier.substr(0, point);
    std::string_view decimals = specifier.substr(std::min(point + 1, specifier.size()));
    if (decimals.find('.') != std::string_view::npos)
        throw BadPattern();
    // Counts from the first 0 before the dot and up to the last 0 behind it: "#0.0#" needs 1 whole
    // digit and 1 decimal and shows at most 2. Without a 0 behind the dot, npos + 1 gives 0.
    return {int(whole.size() - std::min(whole.find('0'), whole.size())), int(decimals.rfind('0') + 1),
        int(decimals.size())};
}

std::string TextOf(const Value& value, std::string_view specifier)
{
    if (value.IsEmpty())
        return {};
    // A value that is no number ignores its specifier and is written as it is.
    std::optional<Digits> number = specifier.empty() ? std::nullopt : NumberOf(value);
    if (!number)
        return value.Text();

    char letter = specifier[0];
    std::string_view rest = specifier.substr(1);
    switch (letter)
    {
    case 'x':
    case 'X':
        return Hexadecimal(value, letter, size_t(Count(rest, 1)));
    case 'D':
    case 'd':
        if (!WholeNumber(value))
            throw BadPattern();
        // The count is the least number of digits, without the sign: D5 writes -42 as "-00042".
        return Paint(*number, {Count(rest, 1), 0, 0});
    case 'F':
    case 'f':
    case 'N':
    case 'n':
    {
        int decimals = Count(rest, 2);
        // Least and most decimals are equal, so zeros stay: N2 writes 1234.5 as "1,234.50".
        return Paint(*number, {1, decimals, decimals, letter == 'N' || letter == 'n'});
    }
    default:
        // Unknown letters end up here too, and PictureOf rejects them.
        return Paint(*number, PictureOf(specifier));
    }
}

/// Fills one placeholder, given without its braces.
std::string Filled(std::string_view placeholder, const ValueList& values)
{
    // The colon is sought first, so that a comma behind it belongs to the specifier and not to the
    // width.
    size_t colon = std::min(placeholder.find(':'), placeholder.size());
    std::string_view head = placeholder.substr(0, colon);
    size_t comma = std::min(head.find(','), head.size());
    size_t index = size_t(Count(Trimmed(head.substr(0, comma)), 100));
    if (index >= values.size())
        throw BadPattern();
    std::string text = TextOf(values[index], placeholder.substr(std::min(colon + 1, placeholder.size())));
    if (comma == head.size())
        return text;

    std::string_view width = Trimmed(head.substr(comma + 1));
    // A negative width puts the text on the left: "{0,-6}" adds four spaces behind "ab". Text
    // longer than the width is not cut.
    bool isLeft = width.starts_with('-');
    size_t wanted = size_t(Count(width.substr(isLeft), 100));
    size_t present = CountCharacters(text);
    if (present < wanted)
        text.insert(isLeft ? text.size() : 0, wanted - present, ' ');
    return text;
}

std::string FilledAll(std::string_view pattern, const ValueList& values)
{
    std::string text;
    for (size_t i = 0; i < pattern.size(); ++i)
    {
        char c = pattern[i];
        if (c != '{' && c != '}')
            text += c;
        else if (i + 1 < pattern.size() && pattern[i + 1] == c)
            text += pattern[i++];
        else
        {
            // The placeholder ends at the first closing brace. A single closing brace, or an
            // opening one that is never closed, is a mistake; doubled braces were handled above,
            // so "{{0}}" gives "{0}".
            size_t end = pattern.find('}', i);
            if (c == '}' || end == std::string_view::npos)
                throw BadPattern();
            text += Filled(pattern.substr(i + 1, end - i - 1), values);
            i = end;
        }
    }
    return text;
}
}

std::optional<std::string> TryFormat(std::string_view pattern, const ValueList& values)
{
    // Without values the pattern is copied untouched: braces mean nothing, and doubled ones stay
    // doubled.
    if (values.empty())
        return std::string(pattern);
    try
    {
        return FilledAll(pattern, values);
    }
    catch (const BadPattern&)
    {
        return std::nullopt;
    }
}

std::string Format(std::string_view pattern, const ValueList& values)
{
    if (std::optional<std::string> text = TryFormat(pattern, values))
        return std::move(*text);
    Log::Error("a text can't be filled with " + std::to_string(values.size()) + " values: " + std::string(pattern));
    return "[?] " + std::string(pattern);
}
}
