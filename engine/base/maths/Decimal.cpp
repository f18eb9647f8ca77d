/*
 * Does decimal arithmetic on unsigned 512-bit integers and lets FromWide round the results back to
 * 96 bits and at most 28 decimals. A value is its coefficient divided by a power of ten, so 1.50
 * is 150 with scale 2. Parse reads text into the same form, and the floating-point constructors go
 * through Parse. FromWide therefore enforces the limits for all of these and throws when a number
 * is too large.
 */
#include "engine/base/maths/Decimal.h"

#include "engine/base/text/Text.h"

#include <boost/multiprecision/cpp_int.hpp>
#include <charconv>
#include <stdexcept>

namespace engine
{
namespace
{
using Digits512 = boost::multiprecision::uint512_t;   // wide enough for any intermediate result

constexpr int highestScale = 28;
const Digits512 largestCoefficient = (Digits512(1) << 96) - 1;

Digits512 PowerOfTen(int exponent) { return boost::multiprecision::pow(Digits512(10), unsigned(exponent)); }

/// Drops trailing digits, rounding half to even.
Digits512 WithoutDigits(const Digits512& value, int count)
{
    Digits512 unit = PowerOfTen(count);
    Digits512 rest;
    Digits512 result;
    boost::multiprecision::divide_qr(value, unit, result, rest);
    // Doubling the remainder compares it with half a unit without fractions. Cutting one digit off
    // 25 leaves 2 and a tie, and the even 2 stays; 35 becomes 4.
    rest *= 2;
    if (rest > unit || (rest == unit && (result & 1) != 0))
        ++result;
    return result;
}

constexpr int mostDigits = 60;   // of a text; further ones only affect the rounding

/// The digits of a number, `scale` of them behind the decimal point.
struct Mantissa
{
    Digits512 coefficient = 0;
    int64_t scale = 0;
};

/// Cuts the digits and the decimal point off the front of the text. Returns none when there is no digit.
std::optional<Mantissa> TakeMantissa(std::string_view& text)
{
    Mantissa result;
    int digits = 0;
    bool hasDigits = false;
    bool isBehindPoint = false;
    bool hasRest = false;
    for (; !text.empty(); text.remove_prefix(1))
    {
        const char c = text.front();
        if (c == '.' && !isBehindPoint)
        {
            isBehindPoint = true;
            continue;
        }
        if (c < '0' || c > '9')
            break;
        hasDigits = true;
        // Digits past the limit are not stored. One before the point still makes the number ten
        // times larger, which the lower scale records.
        if (digits == mostDigits)
        {
            hasRest |= c != '0';
            result.scale -= !isBehindPoint;
            continue;
        }
        result.coefficient = result.coefficient * 10 + (c - '0');
        // Leading zeros do not use up the limit.
        digits += result.coefficient != 0;
        result.scale += isBehindPoint;
    }
    // The extra 1 stands for all dropped digits that were not 0, so a number just above a half is
    // not taken for an exact tie.
    if (hasRest)
    {
        result.coefficient = result.coefficient * 10 + 1;
        ++result.scale;
    }
    return hasDigits ? std::optional(std::move(result)) : std::nullopt;
}

/// Reads "e-5". An empty text is 0, and any other text gives none.
std::optional<int> ReadExponent(std::string_view text)
{
    int exponent = 0;
    if (text.empty())
        return exponent;
    if (text.front() != 'e' && text.front() != 'E')
        return std::nullopt;
    text.remove_prefix(1);
    // from_chars accepts a minus but no plus. In "+-5" the plus stays, so that the text is
    // refused.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), exponent);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(exponent) : std::nullopt;
}

// Goes through text, so that 0.1 becomes exactly 0.1 and not the longer binary value next to it.
// Infinity and NaN print as words, which Parse refuses, and so they throw.
template<class Float> Decimal FromFloat(Float number, int significantDigits)
{
    char text[64];
    char* end = std::to_chars(text, std::end(text), number, std::chars_format::general, significantDigits).ptr;
    std::optional<Decimal> decimal = Decimal::Parse({text, end});
    if (!decimal)
        throw std::overflow_error("no decimal number is " + std::string(text, end));
    return *decimal;
}
}

// A widened coefficient without sign or scale; callers carry those two separately.
struct Decimal::Wide
{
    Digits512 number;

    Wide(Digits512 from) : number(std::move(from)) {}
    Wide(const Decimal& from) : number((Digits512(from.m_high) << 64) | from.m_low) {}
};

// Builds value / 10^scale, dropping as many decimals as the limits demand. The scale must not be
// negative. Throws when even the part before the point does not fit.
Decimal Decimal::FromWide(Wide value, int scale, bool isNegative)
{
    int surplus = std::max(0, scale - highestScale);
    Digits512 coefficient = WithoutDigits(value.number, surplus);
    while (coefficient > largestCoefficient)
    {
        if (++surplus > scale)
            throw std::overflow_error("a decimal number is too large");
        // Rounds the full value again on each try. Rounding in steps could go wrong: 251 would
        // become 25 and then 2 instead of 3.
        coefficient = WithoutDigits(value.number, surplus);
    }

    Decimal result;
    result.m_low = uint64_t(coefficient & UINT64_MAX);
    result.m_high = uint32_t(coefficient >> 64);
    result.m_scale = uint8_t(scale - surplus);
    // Zero never carries a sign, since the comparison looks at signs first and would put -0 below
    // 0.
    result.m_isNegative = isNegative && !result.IsZero();
    return result;
}

// Negating as unsigned also works for the smallest int64_t, whose magnitude does not fit into
// int64_t.
Decimal::Decimal(int64_t whole) : m_low(whole < 0 ? -uint64_t(whole) : uint64_t(whole)), m_isNegative(whole < 0) {}

Decimal::Decimal(double number) : Decimal(FromFloat(number, 15)) {}

Decimal::Decimal(float number) : Decimal(FromFloat(number, 7)) {}

std::optional<Decimal> Decimal::Parse(std::string_view text)
{
    text = Trimmed(text);
    const bool isNegative = text.starts_with('-');
    if (isNegative || text.starts_with('+'))
        text.remove_prefix(1);
    std::optional<Mantissa> mantissa = TakeMantissa(text);
    const std::optional<int> exponent = ReadExponent(text);
    if (!mantissa || !exponent)
        return std::nullopt;

    auto& [coefficient, scale] = *mantissa;
    // "1.5e3" is read as 15 with scale 1 and gets scale -2 here, which is turned into 1500 with
    // scale 0 below.
    scale -= *exponent;
    // Comes before the range checks, so that "0e99" is 0 and not refused. "0.00" keeps its two
    // decimals.
    if (coefficient == 0)
        return FromWide(coefficient, int(std::clamp<int64_t>(scale, 0, highestScale)), false);
    // The coefficient has at most 61 digits, so the number is below 10^-29 and rounds to 0. This
    // also keeps the powers of ten within 512 bits.
    if (scale > mostDigits + highestScale + 1)
        return FromWide(Digits512(0), highestScale, false);
    // The number is at least 10^29, while the largest coefficient is about 7.9 * 10^28.
    if (scale < -highestScale)
        return std::nullopt;
    if (scale < 0)
    {
        coefficient *= PowerOfTen(int(-scale));
        scale = 0;
    }
    try
    {
        return FromWide(coefficient, int(scale), isNegative);
    }
    catch (const std::overflow_error&)
    {
        return std::nullopt;
    }
}

std::string Decimal::ToText() const
{
    std::string text = Wide(*this).number.str();
    if (m_scale > 0)
    {
        // Makes sure a digit stands before the point: 5 with scale 2 becomes "005" and then
        // "0.05".
        if (text.size() <= m_scale)
            text.insert(0, m_scale + 1 - text.size(), '0');
        text.insert(text.size() - m_scale, ".");
    }
    return m_isNegative ? "-" + text : text;
}

double Decimal::ToDouble() const
{
    // from_chars finds the nearest double in one step, where converting the coefficient and then
    // dividing could round twice.
    std::string text = ToText();
    double number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

int32_t Decimal::ToInt() const
{
    int64_t whole = ToLong();
    if (whole != int32_t(whole))
        throw std::overflow_error(ToText() + " does not fit into 32 bits");
    return int32_t(whole);
}

int64_t Decimal::ToLong() const
{
    Digits512 whole = Wide(*this).number / PowerOfTen(m_scale);
    // The negative range reaches one further: -2^63 fits, 2^63 does not.
    if (whole > Digits512(INT64_MAX) + int(m_isNegative))
        throw std::overflow_error(ToText() + " does not fit into 64 bits");
    uint64_t size = uint64_t(whole);
    return int64_t(m_isNegative ? -size : size);
}

Decimal Decimal::operator-() const
{
    Decimal result = *this;
    result.m_isNegative = !m_isNegative && !IsZero();
    return result;
}

Decimal Decimal::operator+(const Decimal& other) const
{
    // Both coefficients are brought to the larger scale: 1.5 + 0.25 becomes 150 + 25 with scale 2.
    // They are unsigned, so for different signs the smaller is subtracted from the larger, whose
    // sign wins.
    int scale = std::max(m_scale, other.m_scale);
    Digits512 a = Wide(*this).number * PowerOfTen(scale - m_scale);
    Digits512 b = Wide(other).number * PowerOfTen(scale - other.m_scale);
    if (m_isNegative == other.m_isNegative)
        return FromWide(Digits512(a + b), scale, m_isNegative);
    return a < b ? FromWide(Digits512(b - a), scale, other.m_isNegative)
                 : FromWide(Digits512(a - b), scale, m_isNegative);
}

Decimal Decimal::operator-(const Decimal& other) const { return *this + -other; }

Decimal Decimal::operator*(const Decimal& other) const
{
    Digits512 product = Wide(*this).number * Wide(other).number;
    return FromWide(product, m_scale + other.m_scale, m_isNegative != other.m_isNegative);
}

Decimal Decimal::operator/(const Decimal& other) const
{
    if (other.IsZero())
        throw std::domain_error("a decimal number is divided by 0");

    Digits512 quotient;
    Digits512 rest;
    // Scales the dividend so that the quotient has 29 decimals, one more than a result can hold.
    // The exponent is at least 1, because m_scale is at most 28.
    Digits512 dividend = Wide(*this).number * PowerOfTen(highestScale + 1 + other.m_scale - m_scale);
    boost::multiprecision::divide_qr(dividend, Wide(other).number, quotient, rest);
    quotient = quotient * 10 + int(rest != 0);   // sticky digit: a half plus a remainder rounds up
    Decimal result = FromWide(quotient, highestScale + 2, m_isNegative != other.m_isNegative);

    // Keeps no more trailing zeros than the operands had.
    Digits512 coefficient = Wide(result).number;
    int scale = result.m_scale;
    // 1 / 4 arrives as 25 with 26 zeros behind it and is cut to 0.25, while 5.00 / 1 stops at
    // 5.00.
    while (scale > std::max(0, m_scale - other.m_scale) && coefficient % 10 == 0)
    {
        coefficient /= 10;
        --scale;
    }
    return FromWide(coefficient, scale, result.m_isNegative);
}

std::strong_ordering Decimal::operator<=>(const Decimal& other) const
{
    if (m_isNegative != other.m_isNegative)
        return m_isNegative ? std::strong_ordering::less : std::strong_ordering::greater;
    // Multiplying each side by the other's power of ten gives both the same scale: 5.00 and 5 are
    // compared as 500 and 500.
    Digits512 a = Wide(*this).number * PowerOfTen(other.m_scale);
    Digits512 b = Wide(other).number * PowerOfTen(m_scale);
    int order = m_isNegative ? b.compare(a) : a.compare(b);
    return order <=> 0;
}

Decimal Decimal::Rounded(int digits) const
{
    // A negative digit count is taken as 0. A number with fewer decimals is returned as it is,
    // without added zeros.
    int surplus = m_scale - std::max(0, digits);
    return surplus <= 0 ? *this : FromWide(WithoutDigits(Wide(*this).number, surplus), m_scale - surplus, m_isNegative);
}

Decimal Decimal::Floor() const
{
    // The division truncates towards zero, which is too high only for negative fractions: -2.5 is
    // cut to -2 and then lowered to -3.
    Decimal cut = FromWide(Digits512(Wide(*this).number / PowerOfTen(m_scale)), 0, m_isNegative);
    return cut > *this ? cut - Decimal(1) : cut;
}

// 2.1 is negated to -2.1, floored to -3 and negated again to 3.
Decimal Decimal::Ceiling() const { return -(-*this).Floor(); }
}
