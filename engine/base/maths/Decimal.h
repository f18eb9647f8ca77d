#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine
{
/// An exact decimal number for money: a coefficient of 96 bits, a sign, and 0 to 28 digits behind the point. Results
/// with more digits round half to even. 5.00 keeps its zeros and prints so, and still equals 5.
class Decimal
{
public:
    constexpr Decimal() = default;
    Decimal(int32_t whole) : Decimal(int64_t(whole)) {}
    Decimal(int64_t whole);
    explicit Decimal(double number);   // takes 15 significant digits
    explicit Decimal(float number);   // takes 7

    /// Digits with an optional sign, point and exponent, blanks around them; none for anything else.
    static std::optional<Decimal> Parse(std::string_view text);

    std::string ToText() const;
    double ToDouble() const;
    float ToFloat() const { return float(ToDouble()); }
    /// Truncates towards zero. Throws on overflow.
    int32_t ToInt() const;
    int64_t ToLong() const;

    bool IsNegative() const { return m_isNegative; }
    bool IsZero() const { return m_low == 0 && m_high == 0; }
    int Scale() const { return m_scale; }

    Decimal operator-() const;
    Decimal operator+(const Decimal& other) const;   // these four throw when the result is too large
    Decimal operator-(const Decimal& other) const;
    Decimal operator*(const Decimal& other) const;
    Decimal operator/(const Decimal& other) const;   // throws for 0
    Decimal& operator+=(const Decimal& other) { return *this = *this + other; }
    Decimal& operator-=(const Decimal& other) { return *this = *this - other; }
    Decimal& operator*=(const Decimal& other) { return *this = *this * other; }
    Decimal& operator/=(const Decimal& other) { return *this = *this / other; }

    std::strong_ordering operator<=>(const Decimal& other) const;
    bool operator==(const Decimal& other) const { return (*this <=> other) == 0; }

    /// Rounds to this many decimals, half to even.
    Decimal Rounded(int digits = 0) const;
    Decimal Floor() const;
    Decimal Ceiling() const;

private:
    struct Wide;
    static Decimal FromWide(Wide value, int scale, bool isNegative);

    uint64_t m_low = 0;   // the lower 64 bits of the coefficient
    uint32_t m_high = 0;
    uint8_t m_scale = 0;
    bool m_isNegative = false;
};
}

template<> struct std::hash<engine::Decimal>
{
    size_t operator()(const engine::Decimal& number) const { return std::hash<double>()(number.ToDouble()); }
};
