/*
 * Checks how TextLayout turns a text and its settings into characters, lines and quads. Lay builds
 * the fixture's one layout anew with the current settings, so each test changes the settings first
 * and then looks at the result. The cases cover wrapping and cutting, best fit, rich text tags,
 * scripts that run from the right and the built-in font.
 */
#include "engine/text/TextLayout.h"
#include "engine/base/Text.h"
#include "engine/text/VisualOrder.h"
#include "tests/support/EngineTest.h"

namespace engine {
namespace {

class TextLayoutTest : public EngineTest {
protected:
    // Returns the shared layout, not a copy: the next call replaces what an earlier reference
    // showed.
    const TextLayout& Lay(std::string_view text) {
        layout.Build(text, settings);
        return layout;
    }

    TextSettings settings = [] {
        TextSettings made;
        made.size = 20;
        made.box = {400, 200};
        // With this pivot the box reaches from (0, 0) to (400, 200), so a first line starts at the
        // top with y = 200.
        made.pivot = {0, 0};
        return made;
    }();
    TextLayout layout;
};

TEST_F(TextLayoutTest, CharactersLinesAndQuads) {
    Lay("AB");
    // One entry more than there are letters: the last marks the end of the text, where the last
    // letter stops.
    ASSERT_EQ(layout.Characters().size(), 3u);
    EXPECT_EQ(layout.Quads().size(), 2u); // eight vertices
    EXPECT_EQ(layout.Characters()[0].x, 0);
    EXPECT_GT(layout.Characters()[1].x, 8);
    EXPECT_EQ(layout.Characters()[2].x, layout.Characters()[1].x + layout.Characters()[1].width);
    EXPECT_EQ(layout.Lines()[0].top, 200);

    Lay("");
    EXPECT_EQ(layout.Lines().size(), 1u);
    EXPECT_EQ(layout.Characters().size(), 1u);
    // An empty text still has a line, 1.25 times as high as the font size: 20 gives 25.
    EXPECT_EQ(layout.Lines()[0].height, 25);

    Lay("a\n\nbc\n");
    ASSERT_EQ(layout.Lines().size(), 4u);
    // The indices are a 0, breaks 1 and 2, b 3, c 4, break 5 and the end 6. The last break opens a
    // fourth line that holds only the end.
    EXPECT_EQ(layout.Lines()[2].firstCharacter, 3);
    EXPECT_EQ(layout.Lines()[3].firstCharacter, 6);
    EXPECT_EQ(layout.Characters()[1].width, 0);
}

TEST_F(TextLayoutTest, WrapsAtBlanksAndCutsWhatDoesNotFit) {
    // Lines are 25 high, so two take 50 of the 60 and a third would reach 75.
    settings.box = {100, 60};
    Lay("one two three four five six");
    EXPECT_EQ(layout.Lines().size(), 2u);
    EXPECT_LT(layout.VisibleCount(), 27);
    // The size is that of the whole text, including what was cut.
    EXPECT_GT(layout.Size().y, 60);
    for (const TextQuad& quad : layout.Quads()) EXPECT_LE(quad.corners[1].position.x, 101);
    EXPECT_EQ(layout.Characters()[std::size_t(layout.Lines()[1].firstCharacter)].x, 0);

    settings.beyondBox = true;
    // All 27 characters of the text count as visible; the entry for the end is not among them.
    EXPECT_EQ(Lay("one two three four five six").VisibleCount(), 27);
    EXPECT_GT(layout.Lines().size(), 2u);

    Lay("Donaudampfschifffahrtsgesellschaft"); // no blank to break at
    EXPECT_GT(layout.Lines().size(), 2u);
    Lay("北京市是中华人民共和国的首都"); // between any two
    EXPECT_GT(layout.Lines().size(), 1u);
    Lay("ภาษาไทยเป็นภาษาที่มีระดับเสียง"); // between words that no blank parts
    EXPECT_GT(layout.Lines().size(), 1u);
}

TEST_F(TextLayoutTest, ALetterWiderThanTheBoxKeepsItsMarks) {
    settings.beyondBox = true;
    settings.box.x = 5;
    // The four code points make two lines, since a mark must not be parted from its letter even
    // when neither fits.
    EXPECT_EQ(Lay("e\u0301e\u0301").Lines().size(), 2u);
    settings.box.x = 0;
    // Nine code points, the two marks and the blank included: without any width the text is still
    // complete.
    EXPECT_EQ(Lay("رًا شكرًا").VisibleCount(), 9);
}

TEST_F(TextLayoutTest, StretchedGlyphsShareOnePicture) {
    settings.beyondBox = true;
    std::set<std::pair<float, float>> pictures;
    for (settings.size = 401; settings.size < 440; ++settings.size) {
        // The texture coordinates show which picture a glyph uses. There are 39 sizes here, so a
        // picture for each would yield far more than four corners.
        const Vector2& corner = Lay("W").Quads()[0].corners[0].coordinates;
        pictures.emplace(corner.x, corner.y);
    }
    EXPECT_LE(pictures.size(), 4u); // one for each quarter of a pixel
}

TEST_F(TextLayoutTest, BestFitIsTheLargestSizeThatFits) {
    settings.bestFit = true;
    settings.box = {120, 30};
    settings.largestSize = 100;
    int size = Lay("Best fit").FontSize();
    EXPECT_GT(size, 15);
    // At 1.25 of line height for each unit of size, 24 already fills the height of 30.
    EXPECT_LT(size, 28);
    EXPECT_LE(layout.Size().x, 120.5f);
    settings.box = {1, 1};
    // Nothing fits into this box, and the size then stops at the lower limit.
    EXPECT_EQ(Lay("Best fit").FontSize(), settings.smallestSize);
}

TEST_F(TextLayoutTest, TagsAreUnderstoodInAnyCaseAndOthersShow) {
    settings.isRich = true;
    Lay("<B>x</B><COLOR=\"#FF000080\">y</COLOR><color=lime>z</color>");
    ASSERT_EQ(layout.Quads().size(), 3u);
    EXPECT_EQ(layout.Quads()[1].corners[0].color, Color32(255, 0, 0, 128));
    EXPECT_EQ(layout.Quads()[2].corners[0].color, Color32(0, 255, 0, 255));
    // Quads keep the index in the raw text, tags included: z is preceded by 48 characters. The
    // tags are characters as well, but have no width and no quad.
    EXPECT_EQ(layout.Quads()[2].character, 48);
    EXPECT_EQ(layout.Characters()[0].width, 0);
    // Neither the unknown tag nor a closing tag without its opening one is understood, so all
    // eight characters are drawn.
    EXPECT_EQ(Lay("<u>x</b>").Quads().size(), 8u);
    Lay("a<size=40>b</size>");
    // The largest letter sets the height of the line: 40 times 1.25.
    EXPECT_EQ(layout.Lines()[0].height, 50);
}

TEST_F(TextLayoutTest, ArabicRunsFromTheRightAndNumbersDoNot) {
    // The six letters have the indices 0 to 5, the blank 6 and the digits 7 and 8.
    const std::string text = "السلام 12";
    Lay(text);
    auto at = [&](int i) { return layout.Characters()[std::size_t(i)]; };
    EXPECT_GT(at(0).x, at(5).x); // the first letter stands furthest right
    EXPECT_GT(at(5).x, at(8).x);
    EXPECT_GT(at(8).x, at(7).x); // but 1 before 2
    EXPECT_EQ(at(7).x, 0);
    // Joined: the letters take less room than each alone.
    float alone = 0;
    for (char32_t letter : CodePoints(text)) alone += float(Font::BuiltIn()->Advance(letter, 20));
    EXPECT_LT(layout.Size().x, alone * 0.9f);

    std::string visual = ToVisualOrder("\u200F" + text);
    EXPECT_TRUE(visual.starts_with("12 "));
    // The direction mark must be gone, and the plain letter U+0627 must have given way to one of
    // its joined forms.
    for (char32_t c : CodePoints(visual)) EXPECT_TRUE(c != 0x200F && c != 0xFEFF && c != 0x0627);
    // Each line is ordered by itself. The two letters swap, while the brackets are mirrored and
    // still enclose them.
    EXPECT_EQ(ToVisualOrder("abc\n(אב)"), "abc\n(בא)");
    // The mark alone turns a line.
    EXPECT_GT(Lay("\u200Fab גד").Characters()[1].x, layout.Characters()[4].x);
}

TEST_F(TextLayoutTest, TheBuiltInFontKnowsTheLanguagesOfTheGame) {
    Ref<Font> font = Font::BuiltIn();
    EXPECT_TRUE(font->Prepare("Ąß Ωж שלום سلام ไทย हिन्दी 日本語 한국어 中文", 24));
    // A code point that Unicode reserves as no character, so no glyph can be expected for it.
    EXPECT_FALSE(font->Prepare("\U0010FFFE"));
    EXPECT_EQ(font->LineHeight(), 40);
    EXPECT_EQ(Lay("\U0010FFFE").Quads().size(), 1u); // a box
    EXPECT_EQ(resources.Load<Font>("Fonts/None"), nullptr);
}

} // namespace
} // namespace engine
