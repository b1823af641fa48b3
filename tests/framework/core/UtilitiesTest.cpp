/*
 * Checks a handful of independent helpers: letter case, text direction, counting identifiers,
 * sorting by dependencies, message proxies, component search and font checks. Most tests compare
 * results with fixed values, chosen at the edges where a simple implementation would differ. The
 * last few work on scene objects and use the Mailbox component, which is reachable by name.
 */
#include "framework/core/spare/NativeProxyUtility.h"
#include "framework/core/spare/SimpleGuid.h"
#include "framework/core/utilities/ExtensionMethods.h"
#include "framework/core/utilities/FontUtility.h"
#include "framework/core/utilities/TextUtility.h"
#include "tests/support/EngineTest.h"

#include <map>

namespace Nembrio::Utility {

namespace {

using engine::Culture;
using enum TextCaseFormat;

class UtilitiesTest : public engine::EngineTest {};

TEST_F(UtilitiesTest, ChangesLetterCase) {
    struct Case {
        TextCaseFormat format;
        const char* culture;
        const char* text;
        const char* result;
    };
    // Turkish and Azeri pair the dotted i with a dotted capital and the dotless one with I.
    // Sentence case trims the ends and needs a space after the full stop, so the word after "day."
    // stays small. Raw keeps even the outer spaces.
    for (const auto& [format, culture, text, result] :
         std::vector<Case>{{Raw, "en", " aB ", " aB "},
                           {UpperCase, "de", "straße", "STRAßE"}, // as many characters as before
                           {UpperCase, "tr", "ısı ilk", "ISI İLK"},
                           {LowerCase, "az", "Iİ", "ıi"},
                           {SentenceCase, "en", "hello. WORLD.", "Hello. World."},
                           {SentenceCase, "en", "  good day.bye  ", "Good day.Bye"},
                           {SentenceCase, "en", "wait...", "Wait..."},
                           {SentenceCase, "en", " ", ""},
                           {TitleCase, "en", "DON'T stop-now", "Don't Stop-Now"}}) {
        EXPECT_EQ(TextUtility::ToCase(text, format, *Culture::Find(culture)), result) << text;
    }
    // An unknown format is refused even when there is no text to change.
    EXPECT_THROW(TextUtility::ToCase("", TextCaseFormat(9)), std::out_of_range);
}

TEST_F(UtilitiesTest, FindsTextThatRunsFromRightToLeft) {
    EXPECT_TRUE(TextUtility::IsAnyCharacterRightToLeft("abc א"));
    // The right-to-left mark is invisible but counts. The next character lies beyond 16 bits, so
    // the text has to be read by whole code points.
    EXPECT_TRUE(TextUtility::IsAnyCharacterRightToLeft("\u200F"));
    EXPECT_TRUE(TextUtility::IsAnyCharacterRightToLeft("\U00010B7F"));
    EXPECT_FALSE(
        TextUtility::IsAnyCharacterRightToLeft("abc Привет \u0660 😀")); // Arabic digits run the other way
    EXPECT_FALSE(TextUtility::IsAnyCharacterRightToLeft(""));
}

TEST_F(UtilitiesTest, CountsIdentifiersUp) {
    // Digits come before capitals and capitals before small letters. A z turns to 0 and carries to
    // the left: "0z" gives "10", and "zz" grows to "000". A character outside this set, like the
    // exclamation mark, becomes 0 without a carry.
    EXPECT_EQ(SimpleGuid::NextGuid(""), "0");
    EXPECT_EQ(SimpleGuid::NextGuid("09"), "0A");
    EXPECT_EQ(SimpleGuid::NextGuid("0z"), "10");
    EXPECT_EQ(SimpleGuid::NextGuid("zz"), "000");
    EXPECT_EQ(SimpleGuid::NextGuid("a!"), "a0");
    // Here the result may have no more than two characters, so there is no room for the carry.
    EXPECT_THROW(SimpleGuid::NextGuid("zz", 2), std::length_error);
    // The shorter identifier is filled up to three characters; one that is already at its full
    // length and overflows throws instead.
    EXPECT_EQ(SimpleGuid::NextGuidOfLength("z", 3), "000");
    EXPECT_THROW(SimpleGuid::NextGuidOfLength("zz", 2), std::length_error);
    std::string random = SimpleGuid::NewGuid(200);
    EXPECT_EQ(random.size(), 200u);
    EXPECT_TRUE(std::ranges::all_of(random, [](char c) { return std::isalnum(c); }));
    EXPECT_NE(random, SimpleGuid::NewGuid(200));
}

TEST_F(UtilitiesTest, SortsByDependencies) {
    std::map<char, std::vector<char>> needs{{'A', {'C'}}};
    // Asking for an item without an entry adds an empty list for it, so B and C need no entries of
    // their own.
    auto dependencies = [&](char item) { return needs[item]; };
    std::vector<char> items{'A', 'B', 'C'};
    // A needs C, so C moves ahead of it; B needs nothing and stays behind A.
    EXPECT_EQ(ExtensionMethods::TopologicalSort(items, dependencies, true), (std::vector{'C', 'A', 'B'}));
    needs['C'] = {'A'};
    // Now A and C need each other. Without the strict flag the cycle is passed over: starting from
    // A, C is placed first, and its need for A, which is already being visited, is ignored.
    EXPECT_EQ(ExtensionMethods::TopologicalSort(items, dependencies, false), (std::vector{'C', 'A', 'B'}));
    try {
        ExtensionMethods::TopologicalSort(items, dependencies, true);
        ADD_FAILURE() << "the cycle was not found";
    } catch (const std::invalid_argument& error) {
        EXPECT_STREQ(error.what(), "Cyclic dependency found on item 'A'");
    }
}

class Mailbox final : public engine::Component {
    DESCRIBED(Mailbox)

public:
    // Appends instead of replacing, so a message delivered twice would show.
    void Take(const std::string& text) { received += text; }
    std::string received;
};
DESCRIBE(Mailbox) {
    // Describing the method is what lets a message find it by the name Take.
    c.Name("Tests.Mailbox").Base<engine::Component>().METHOD(Take);
}

TEST_F(UtilitiesTest, ProxiesGetMessagesByName) {
    using Native::NativeProxyUtility;
    auto mailbox = NativeProxyUtility::GetOrAddNativeProxy<Mailbox>("Mail");
    EXPECT_EQ(NativeProxyUtility::GetOrAddNativeProxy<Mailbox>("Mail"), mailbox);
    EXPECT_NE(NativeProxyUtility::GetOrAddNativeProxy<Mailbox>("Other"), mailbox);
    engine::Send("Mail", "Take", "hello");
    // The message is addressed by name only, so frames are run to give it time to arrive.
    RunFrames(2);
    EXPECT_EQ(mailbox->received, "hello");
    EXPECT_TRUE(NativeProxyUtility::RemoveNativeProxy<Mailbox>("Mail"));
    // The first call has already removed the proxy, so there is nothing left to remove.
    EXPECT_FALSE(NativeProxyUtility::RemoveNativeProxy<Mailbox>("Mail"));
}

TEST_F(UtilitiesTest, FindsTheTopmostComponentsOfEachBranch) {
    auto root = FromText(R"(
        <template><object name="Root"><Tests.Mailbox/>
            <object name="A"><object name="B"><Tests.Mailbox/><object name="C"><Tests.Mailbox/></object></object></object>
            <object name="D"><Tests.Mailbox/></object>
        </object></template>)");
    std::string names;
    for (const auto& found : ExtensionMethods::GetFirstComponents<Mailbox>(*root))
        names += found->Object().Name();
    // The root's own mailbox doesn't count. A has none, so the search goes on down to B and stops
    // there, leaving out C; D is found in its own branch.
    EXPECT_EQ(names, "BD");
}

TEST_F(UtilitiesTest, MissingCharacterFallsBackToTheDefaultFont) {
    auto font = FontUtility::DefaultFont();
    // A tab, a no-break space and an emoji pass without a message.
    EXPECT_EQ(FontUtility::ValidateText(font, "Tacho\t 120\u00A0km/h 😀"), font);
    // The number in brackets is the code in decimal: hexadecimal E123 is 57635. The font is
    // returned despite the complaint.
    Expect("Unsupported character \uE123 (57635) in text");
    EXPECT_EQ(FontUtility::ValidateText(font, "\uE123"), font);
}

} // namespace

} // namespace Nembrio::Utility
