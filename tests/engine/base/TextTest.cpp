/*
 * Checks the text helpers on UTF-8 strings. Broken bytes are replaced, never passed on, positions
 * can be counted in UTF-16 units, and letter case is ignored beyond ASCII too. The remaining tests
 * cover trimming, splitting, joining and replacing, mostly at their edges.
 */
#include "engine/base/Text.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Text, ReplacesWhatIsNoUtf8) {
    struct Case {
        std::string_view bytes;
        std::u32string_view codePoints;
    };
    for (const Case& c : {Case{"aż€😀", U"aż€😀"},
                          {"\xC5", U"\uFFFD"},                     // cut off
                          {"\xC0\xAF", U"\uFFFD\uFFFD"},           // too long a form
                          {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"}, // half of a pair
                          {"\xF5x", U"\uFFFDx"}}) {
        std::u32string read;
        // Reading goes on right after the bad bytes: the x following F5 survives.
        for (char32_t codePoint : CodePoints(c.bytes)) read += codePoint;
        EXPECT_EQ(read, c.codePoints) << c.bytes;
    }
}

TEST(Text, CountsIn16BitUnits) {
    std::string_view text = "zł😀ok";
    // The emoji takes two units, so the text has 6 of them in 9 bytes.
    EXPECT_EQ(Utf16Length(text), 6);
    EXPECT_EQ(Utf16At(text, 2), 0xD83D);
    EXPECT_EQ(Utf16At(text, 3), 0xDE00);
    EXPECT_EQ(Utf16At(text, 6), 0);
    EXPECT_EQ(Utf16Slice(text, 1, 3), "ł😀");
    // Starting in the middle of the emoji leaves half a pair, which becomes the replacement
    // character.
    EXPECT_EQ(Utf16Slice(text, 3), "\uFFFDok");
    EXPECT_EQ(Utf16Slice(text, 9), "");
    EXPECT_EQ(Utf16IndexOf(text, "ok"), 4);
    EXPECT_EQ(Utf16IndexOf(text, "z", 1), -1);
    EXPECT_EQ(text.substr(ByteIndex(text, 4)), "ok");
    EXPECT_EQ(FromUtf16(ToUtf16(text)), text);

    std::vector<std::byte> bytes = ToUtf16Bytes("aż");
    // The low byte comes first: ż is U+017C and gives 7C, then 01.
    EXPECT_EQ(bytes, (std::vector{std::byte{0x61}, std::byte{0}, std::byte{0x7C}, std::byte{1}}));
    EXPECT_EQ(FromUtf16Bytes(bytes.data(), bytes.size()), "aż");
}

TEST(Text, IgnoresLetterCaseInEveryScript) {
    EXPECT_TRUE(EqualsIgnoringCase("ŻÓŁĆ Gate", "żółć gATE"));
    EXPECT_FALSE(EqualsIgnoringCase("gate", "gates"));
    EXPECT_LT(CompareIgnoringCase("Gate", "gates"), 0);
    EXPECT_GT(CompareIgnoringCase("b", "A"), 0);
    // The position is in bytes: the ż before the match takes two, hence 7 and not 6.
    EXPECT_EQ(FindIgnoringCase("Ważny GŁOS", "głos"), 7u);
    EXPECT_EQ(FindIgnoringCase("aab", "AB"), 1u);
    EXPECT_EQ(FindIgnoringCase("ab", "abc"), std::string_view::npos);
}

TEST(Text, TrimsSplitsJoinsAndReplaces) {
    EXPECT_EQ(Trim("\u00A0\t a b \u3000\n"), "a b");
    EXPECT_TRUE(IsBlank(" \u2003"));
    // The separator is matched as a whole, so the first of the two commas stays with the b.
    EXPECT_EQ(Split("a, b,, ", ", "), (std::vector<std::string>{"a", "b,", ""}));
    EXPECT_EQ(Split("", ","), std::vector<std::string>{""});
    EXPECT_EQ(SplitAtAny(";a,b;;", ",;", EmptyParts::Drop), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(Join(std::vector<std::string>{"a", "", "b"}, ";"), "a;;b");
    // Matches are taken from the left and don't overlap, so the last a is left over. In the next
    // line, inserted dots are not searched again.
    EXPECT_EQ(Replace("aaa", "aa", "b"), "ba");
    EXPECT_EQ(Replace("a.b.", ".", "..."), "a...b...");
}

} // namespace engine
