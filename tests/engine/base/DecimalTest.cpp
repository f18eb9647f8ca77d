/*
 * Checks how Decimal reads, calculates, converts and compares, mostly through tables of inputs and
 * printed results. Results are compared as texts because equality ignores the scale, the number of
 * places after the point, which the texts show. The largest value, 2^96 - 1 or
 * 79228162514264337593543950335, and the limit of 28 places set most of the edge cases.
 */
#include "engine/base/maths/Decimal.h"

using namespace engine;

namespace
{
// A refused text throws here, so a mistyped number can't slip into a test.
Decimal D(std::string_view text) { return Decimal::Parse(text).value(); }
}

TEST(Decimal, ReadsTextsAndPrintsThemWithTheirScale)
{
    struct Case
    {
        std::string_view text;
        std::string_view printed;   // empty: refused
    };
    // Too many places are rounded, but too large a value is refused. The 29th digit 5 is exactly
    // half and leaves the even 8 before it; a 1 far behind it makes it more than half, and the 8
    // becomes 9. A tiny exponent gives a zero with 28 places.
    const Case cases[] = {
        {"5.00", "5.00"},
        {" -0.50\n", "-0.50"},
        {"+.5", "0.5"},
        {"7.", "7"},
        {"-0.0", "0.0"},
        {"15e-3", "0.015"},
        {"1.5E+2", "150"},
        {"0000000000000000000000000000000000000000000000000000000000000000000012", "12"},
        {"79228162514264337593543950335", "79228162514264337593543950335"},
        {"79228162514264337593543950336", ""},
        {"1e29", ""},
        {"1e-99999", "0.0000000000000000000000000000"},
        {"1e99999999999", ""},
        {"0.12345678901234567890123456785", "0.1234567890123456789012345678"},
        {"0.123456789012345678901234567850000000000000000000000000000000000000000001",
            "0.1234567890123456789012345679"},
        {"", ""},
        {" ", ""},
        {".", ""},
        {"-", ""},
        {"1.2.3", ""},
        {"1,5", ""},
        {"12 3", ""},
        {"1e", ""},
        {"1e+-2", ""},
    };
    for (const Case& test : cases)
    {
        std::optional<Decimal> read = Decimal::Parse(test.text);
        EXPECT_EQ(read ? read->ToText() : "", test.printed) << '"' << test.text << '"';
    }
}

TEST(Decimal, CalculatesExactlyAndRoundsHalfToEvenBeyondItsDigits)
{
    // A sum keeps the larger scale, and a product adds both. 5e-14 * 1e-14 = 5e-28 just fits;
    // 5e-14 * 1e-15 is half of the last place and goes to the even 0, while 15e-14 * 1e-15 is one
    // and a half and goes to 2.
    const std::pair<Decimal, std::string_view> cases[] = {
        {D("1.50") + D("0.5"), "2.00"},
        {D("1") - D("1.25"), "-0.25"},
        {D("-1.5") + D("1.5"), "0.0"},
        {D("30") * Decimal(0.1), "3.0"},
        {D("-7") * D("0.5"), "-3.5"},
        {D("0.00000000000005") * D("0.00000000000001"), "0.0000000000000000000000000005"},
        {D("0.00000000000005") * D("0.000000000000001"), "0.0000000000000000000000000000"},
        {D("0.00000000000015") * D("0.000000000000001"), "0.0000000000000000000000000002"},
        {D("79228162514264337593543950335") + D("0.4"), "79228162514264337593543950335"},
        {D("1") / D("4"), "0.25"},
        {D("6.00") / D("2"), "3.00"},
        {D("100") / D("0.1"), "1000"},
        {D("2") / D("3"), "0.6666666666666666666666666667"},
        {D("-20") / D("3"), "-6.6666666666666666666666666667"},
        {D("2.5").Rounded(), "2"},
        {D("-3.5").Rounded(), "-4"},
        {D("1.2251").Rounded(2), "1.23"},
        {D("-1.1").Floor(), "-2"},
        {D("-1.1").Ceiling(), "-1"},
        {D("1.1").Ceiling(), "2"},
    };
    for (const auto& [result, text] : cases)
        EXPECT_EQ(result.ToText(), text);

    // Exactly half above the largest value, which is odd, so rounding to even would go up and out
    // of range. The 0.4 above is rounded away.
    EXPECT_THROW(D("79228162514264337593543950335") + D("0.5"), std::overflow_error);
    EXPECT_THROW(D("1") / D("0.0"), std::domain_error);
}

TEST(Decimal, TakesAndGivesOtherNumbers)
{
    EXPECT_EQ(Decimal(0.1).ToText(), "0.1");
    EXPECT_EQ(Decimal(0.1f).ToText(), "0.1");
    EXPECT_EQ(Decimal(100.0).ToText(), "100");
    EXPECT_EQ(Decimal(0.0).ToText(), "0");
    // A double is taken with 15 significant digits, and a float with 7, which turns 16777216 into
    // 16777220.
    EXPECT_EQ(Decimal(1234567890.123456789).ToText(), "1234567890.12346");
    EXPECT_EQ(Decimal(-16777216.f).ToText(), "-16777220");
    EXPECT_EQ(Decimal(INT64_MIN).ToText(), "-9223372036854775808");
    EXPECT_THROW(Decimal(1e30), std::overflow_error);
    EXPECT_THROW(Decimal(std::nan("")), std::overflow_error);

    // Whole numbers are cut towards zero, not rounded.
    EXPECT_EQ(D("7.9").ToLong(), 7);
    EXPECT_EQ(D("-7.9").ToInt(), -7);
    EXPECT_EQ(Decimal(INT64_MIN).ToLong(), INT64_MIN);
    // One more than the largest int64_t; only its negative, INT64_MIN, fits.
    EXPECT_THROW(D("9223372036854775808").ToLong(), std::overflow_error);
    EXPECT_THROW(D("2147483648").ToInt(), std::overflow_error);
    EXPECT_EQ(D("-99.99").ToDouble(), -99.99);
}

TEST(Decimal, ComparesByValue)
{
    EXPECT_EQ(D("1.50"), D("1.5"));
    // Equal values need equal hashes whatever their scale, or a hash table would hold them as two
    // keys.
    EXPECT_EQ(std::hash<Decimal>()(D("1.50")), std::hash<Decimal>()(D("1.5")));
    EXPECT_EQ(D("-0"), D("0.00"));
    EXPECT_LT(D("-2"), D("-1.99"));
    EXPECT_LT(D("-1"), D("0"));
    EXPECT_GT(D("10"), D("9.999999999999999999999999999"));
}
