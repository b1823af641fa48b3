/*
 * Checks text formatting with numbered placeholders, each of which may carry a width and a format.
 * The tests cover the culture that decides separators, the number formats one by one, values of
 * other types, and the patterns that must throw. Without a culture argument the result has to be
 * the same on every system.
 */
#include "engine/base/Format.h"

#include <cstdlib>
#include <limits>

#include <gtest/gtest.h>

#include "engine/base/DateTime.h"

namespace elsewhere {

struct Place {
    int x;
};
// Found through the namespace of its argument, so a type can be formatted without engine knowing
// about it.
std::string ToText(const Place& place) {
    return "at " + std::to_string(place.x);
}

} // namespace elsewhere

namespace engine {

TEST(Format, FollowsTheGivenCultureAndNeverTheSystems) {
    // German is put into the environment so that a formatter reading it would write 05,50 and fail
    // below.
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    // A width of 14 pads on the left: 1,234,567.89 has 12 characters, so two spaces come first.
    const char* pattern = "{0:00}:{1:00.00}|{2,14:N2}";
    EXPECT_EQ(Format(pattern, 7, 5.5, 1234567.891), "07:05.50|  1,234,567.89");
    EXPECT_EQ(Format(Culture::Device(), pattern, 7, 5.5, 1234567.891), "07:05,50|  1.234.567,89");
    EXPECT_EQ(Format(Culture::Find("en-IN").value(), "{0:N0}", 1234567), "12,34,567");
}

TEST(Format, WritesNumbersInEveryForm) {
    struct Case {
        const char* pattern;
        FormatArgument value;
        const char* text;
    };
    constexpr std::uint8_t byte = 200;
    // Halves go away from zero as the decimal digits are written: 1.005 gives 1.01 although the
    // nearest double lies slightly below it. G turns to an exponent after rounding: 999.9 at three
    // digits becomes 1000, which needs four, hence 1E+03, while 999.96 at four digits still fits
    // as 1000. A result rounded to zero loses its minus, as -0.04 does.
    for (const Case& c : std::initializer_list<Case>{
             {"{0}", 0.1f, "0.1"},
             {"{0}", byte, "200"},
             {"{0}", std::numeric_limits<std::int64_t>::min(), "-9223372036854775808"},
             {"{0:G7}", 0.123456789, "0.1234568"},
             {"{0:g2}", 1234, "1.2e+03"},
             {"{0:G3}", 999.9, "1E+03"},
             {"{0:G4}", 999.96, "1000"},
             {"{0:D2}", -5, "-05"},
             {"{0:d}", 100, "100"},
             {"{0:F}", 1.005, "1.01"},
             {"{0:f0}", 2.5, "3"},
             {"{0:F3}", 1e-9, "0.000"},
             {"{0:F1}", -0.04, "0.0"},
             {"{0:F2}", 1e21, "1000000000000000000000.00"},
             {"{0:N0}", 999999.5f, "1,000,000"},
             {"{0:n0}", 0, "0"},
             {"{0:N1}", -123, "-123.0"},
             {"{0:x4}", 0xABC, "0abc"},
             {"{0:X}", std::int16_t(-1), "FFFF"},
             {"{0:0}", 2.5, "3"},
             {"{0:0}", -2.5, "-3"},
             {"{0:0}", 0.5, "1"},
             {"{0:0}", 0.49, "0"},
             {"{0:0.##}", 1.5, "1.5"},
             {"{0:0.##}", 3, "3"},
             {"{0:#.##}", 0.25, ".25"},
             {"{0:#}", 0, ""},
             {"{0:00000.000}", 12.3456, "00012.346"},
             {"{0:0.0}", 99.95, "100.0"},
             {"{0:0.0}", std::numeric_limits<float>::infinity(), "Infinity"},
         }) {
        std::string text;
        FormatTo(text, Culture::Invariant(), c.pattern, std::span(&c.value, 1));
        EXPECT_EQ(text, c.text) << c.pattern;
    }
}

TEST(Format, PlacesValuesOfAnyType) {
    std::string name = "żó";
    // Doubled braces stand for one brace. Width counts characters and not bytes: the name takes
    // four bytes in UTF-8 but still gets two spaces to reach four, and a width below the text's
    // length cuts nothing.
    EXPECT_EQ(Format("{{{1,4}|{0,-4}}}|{0, 1}", name, 5), "{   5|żó  }|żó");
    EXPECT_EQ(Format("{0} {1} {2} {3:00} {4}", true, 'c', U'ż', "5", static_cast<const char*>(nullptr)),
              "True c ż 5 ");
    EXPECT_EQ(Format("{0,6}", elsewhere::Place{3}), "  at 3");
    EXPECT_EQ(Format("[{0:mm\\:ss}] {1:HH:mm}", TimeSpan::FromSeconds(125), DateTime(2021, 11, 10, 9, 5)),
              "[02:05] 09:05");
    EXPECT_EQ(Format("none"), "none");
}

TEST(Format, RefusesBadPatterns) {
    for (const char* bad :
         {"{",     "}",        "{0",      "{0:",     "{0:F2",     "{}",           "{a}",
          "{1}",   "{-1}",     "{0,}",    "{0,x}",   "{0 1}",     "{0,99999999}", "{99999999999}",
          "{0:Q}", "{0:F100}", "{0:F-1}", "{0:F2x}", "{0:0.0.0}", "{0:D2}",       "{0:X}"}) {
        // The value is a fraction on purpose: D and X take whole numbers only, so they have to be
        // refused here.
        EXPECT_THROW(Format(bad, 1.5), FormatError) << bad;
    }
    EXPECT_THROW(Format("{0:Qq}", DateTime()), FormatError);
}

} // namespace engine
