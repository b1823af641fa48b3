/*
 * Checks how cultures are found by code, change case, compare text and are taken from the
 * environment. Several cases set a language's own rules against those of the invariant culture.
 * The test of the environment hands its result back as the exit code of a child process.
 */
#include "engine/base/Culture.h"

#include <cstdlib>

#include <gtest/gtest.h>

namespace engine {

TEST(Culture, KnowsCodesAndNames) {
    Culture polish = Culture::Find("PL_pl").value();
    EXPECT_EQ(polish, Culture::Find("pl-PL"));
    EXPECT_EQ(polish.Identifier(), "pl-PL");
    EXPECT_EQ(polish.Language(), "pl");
    EXPECT_EQ(polish.Language3(), "pol");
    EXPECT_EQ(polish.Country(), "PL");
    EXPECT_EQ(polish.Country3(), "POL");
    EXPECT_EQ(polish.EnglishName(), "Polish (Poland)");
    EXPECT_EQ(Culture::Find("pl")->Country(), "");
    for (const char* unknown : {"xx", "pl-XX", "not a culture", "-", "\xFF"})
        EXPECT_FALSE(Culture::Find(unknown)) << unknown;
}

TEST(Culture, ChangesLettersByItsRules) {
    Culture turkish = Culture::Find("tr").value();
    EXPECT_EQ(turkish.Upper("iı"), "İI");
    EXPECT_EQ(Culture::Invariant().Upper("iż"), "IŻ");
    EXPECT_EQ(Culture::Invariant().Lower("IŻ"), "iż");
    // An apostrophe does not begin a new word, and the capitals inside ŻÓŁTY become small.
    EXPECT_EQ(Culture::Find("en")->Title("the driver's ŻÓŁTY car"), "The Driver's Żółty Car");
}

TEST(Culture, SortsLikeItsDictionaries) {
    Culture polish = Culture::Find("pl").value();
    EXPECT_LT(polish.Compare("łan", "mak"), 0); // by bytes it is the other way round
    // Digits are compared one by one, so the 1 of a10 comes before the 2 of a2.
    EXPECT_LT(polish.Compare("a10", "a2"), 0);
    EXPECT_LT(Culture::Invariant().Compare("b", "C"), 0);
    EXPECT_EQ(polish.Compare("ż", "ż"), 0);
}

TEST(Culture, TakesTheDevicesFromTheFirstVariableThatIsSet) {
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // a new process each, because the device is asked once
    struct Case {
        const char *all, *messages, *lang, *expected;
    };
    // Empty counts as not set. A set "C.UTF-8" ends the search with an empty identifier although
    // LANG names a culture, and fr_XX keeps its language where the country is unknown.
    for (const Case& c : {Case{"", "pl_PL.UTF-8", "de_DE", "pl-PL"},
                          {"de_AT@euro", "pl_PL", "", "de-AT"},
                          {"", "", "fr_XX", "fr"},
                          {"C.UTF-8", "", "de_DE", ""},
                          {"", "", "klingon", ""}}) {
        auto ask = [&] {
            setenv("LC_ALL", c.all, 1);
            setenv("LC_MESSAGES", c.messages, 1);
            setenv("LANG", c.lang, 1);
            std::_Exit(Culture::Device().Identifier() == c.expected ? 0 : 1);
        };
        EXPECT_EXIT(ask(), testing::ExitedWithCode(0), "") << c.expected;
    }
}

} // namespace engine
