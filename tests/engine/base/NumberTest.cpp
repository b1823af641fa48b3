/*
 * Checks the way from text to numbers and back, and the rounding and narrowing of numbers. Reading
 * takes the whole text or nothing: space around it is fine, but any leftover character or a value
 * out of range gives an empty result. Written numbers have to read back as the same value.
 */
#include "engine/base/Number.h"

#include <cmath>
#include <limits>

#include <gtest/gtest.h>

namespace engine {

TEST(Number, ReadsWholeTextsOnly) {
    EXPECT_EQ(ParseInt(" -42\n"), -42);
    EXPECT_EQ(ParseInt("+7"), 7);
    EXPECT_EQ(ParseInt("1,234,567", Thousands::Allowed), 1234567);
    // The lowest int has no positive counterpart, so negating an int after reading the digits
    // would overflow. One past the highest is refused further down, not clamped.
    EXPECT_EQ(ParseInt("-2147483648"), std::numeric_limits<int>::min());
    EXPECT_EQ(ParseLong("9223372036854775807"), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(ParseUnsignedLong("18446744073709551615"), std::numeric_limits<std::uint64_t>::max());
    for (const char* bad : {"", " ", "-", "+-1", "--1", "1.0", "1 2", "1x", "0x1", "1,234", "2147483648"}) {
        EXPECT_FALSE(ParseInt(bad)) << bad;
    }
    EXPECT_FALSE(ParseInt(",1", Thousands::Allowed));
    EXPECT_FALSE(ParseUnsignedLong("-1"));

    EXPECT_EQ(ParseDouble(" -1.5e3 "), -1500);
    EXPECT_EQ(ParseFloat(".5"), 0.5f);
    EXPECT_EQ(ParseFloat("5."), 5.0f);
    EXPECT_EQ(ParseFloat("1E+20"), 1e20f);
    // Group sizes are not checked: the comma is simply skipped, and 1,5 reads as 15.
    EXPECT_EQ(ParseFloat("1,5", Thousands::Allowed), 15.0f);
    // Too small a number becomes 0, whereas one too large, like 1e99 below, is refused.
    EXPECT_EQ(ParseFloat("1e-99"), 0.0f);
    EXPECT_EQ(ParseDouble("-Infinity"), -std::numeric_limits<double>::infinity());
    EXPECT_TRUE(std::isnan(ParseDouble("NaN").value()));
    for (const char* bad :
         {"", ".", "-", "1,5", "1e", "1e+", "1e+-3", "e5", "1.2.3", "inf", "0x10", "1f", "1e99"}) {
        EXPECT_FALSE(ParseFloat(bad)) << bad;
    }

    EXPECT_EQ(ParseBool(" TRUE "), true);
    EXPECT_EQ(ParseBool("false"), false);
    EXPECT_FALSE(ParseBool("1"));
}

TEST(Number, ReadsTheSignsOfACulture) {
    // In German the point parts the thousands and the comma starts the fraction, the reverse of
    // the default.
    EXPECT_EQ(ParseDouble(Culture::Find("de").value(), "1.234,5", Thousands::Allowed), 1234.5);
    EXPECT_EQ(ParseInt(Culture::Find("pl").value(), "1 234", Thousands::Allowed), 1234);
    EXPECT_EQ(ParseFloat(Culture::Find("sv").value(), "-0,5"), -0.5f);
}

TEST(Number, WritesTheFewestDigitsThatReadBackTheSame) {
    EXPECT_EQ(ToText(0.1f), "0.1");
    // It takes all 17 digits to tell this sum from 0.3.
    EXPECT_EQ(ToText(0.1 + 0.2), "0.30000000000000004");
    EXPECT_EQ(ToText(16777216.0f), "16777216");
    EXPECT_EQ(ToText(100.0), "100");
    EXPECT_EQ(ToText(0.0001), "0.0001");
    EXPECT_EQ(ToText(0.00001), "1E-05");
    EXPECT_EQ(ToText(-1.5e300), "-1.5E+300");
    EXPECT_EQ(ToText(1e20f), "1E+20");
    EXPECT_EQ(ToText(0.0), "0");
    EXPECT_EQ(ToText(true), "True");
    // The extremes are included: the smallest normal double, the largest one, and 4.9e-324, the
    // smallest above zero.
    for (double value : {std::numeric_limits<double>::min(), std::numeric_limits<double>::max(), 4.9e-324,
                         1.0 / 3, 1e15, 123456789012345678.0}) {
        EXPECT_EQ(ParseDouble(ToText(value)), value);
    }
}

TEST(Number, RoundsHalvesToEvenAndSaturates) {
    EXPECT_EQ(RoundToEven(2.5), 2);
    // -3.5 lies midway between -3 and -4, and -4 is the even one.
    EXPECT_EQ(RoundToEven(-3.5), -4);
    EXPECT_EQ(RoundToEven(40.0 / 540, 4), 0.0741);
    // A number this large has no decimals left to round and must come back unchanged.
    EXPECT_EQ(RoundToEven(1e300, 4), 1e300);
    EXPECT_EQ(ToInt(-1.9), -1);
    EXPECT_EQ(ToInt(-1e10), std::numeric_limits<int>::min());
    // A plain cast of a value that doesn't fit, or of NaN, is undefined in C++. Here the nearest
    // limit is taken, and 0 for NaN.
    EXPECT_EQ(ToInt(1e10), std::numeric_limits<int>::max());
    EXPECT_EQ(ToLong(1e19), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(ToInt(std::nan("")), 0);
}

} // namespace engine
