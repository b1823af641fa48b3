/*
 * Checks what labels make of their texts: the font size that fits the box, the line breaks, the
 * written form in each language and the order of the drawn letters. The tests add a label with a
 * box of known size, set its content and read the outcome from the label and its layout. Text
 * gives the text as it is drawn, while Logical reads the same text in reading order. Starting the
 * services is the job of the fixture, except in the last test, which does so itself.
 */
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/ui/CanvasUpdate.h"
#include "engine/ui/Layout.h"
#include "tests/support/TextTest.h"

namespace Nembrio::UI {

using namespace engine;

class CountingLabel : public Label {
    DESCRIBED(CountingLabel)

public:
    // Shared by all instances, so a test has to reset it before it starts counting.
    inline static int refreshes = 0;

protected:
    void UpdatedInternal() override { ++refreshes; }
};
DESCRIBE(CountingLabel) {
    c.Base<Label>();
}

namespace {

constexpr const char* sentence = "Park the car between the two lorries without touching any of the cones";

class LabelTest : public TextTest {
protected:
    LabelTest() { StartWithTexts(); }

    // The qualified call takes the version of the base class, even where Label has its own.
    static std::string Logical(const Handle<Label>& label) { return label->TextElement::Text(); }

    // The left side of what is drawn for the first such part of the text.
    static float PlaceOf(const Handle<Label>& label, std::string_view part) {
        // Finds the part by its byte offset in the logical text and then the laid out character
        // that has this offset. The part has to occur in the text, as the result is used without a
        // check.
        auto characters = label->Layout().Characters();
        return std::ranges::find(characters, Logical(label).find(part), &TextCharacter::byte)->x;
    }

    static std::string WordOfWidth(int width, int fontSize) {
        // The fixed seed yields the same words in each run. Words of 18 letters are tried until
        // the rounded width fits, and an exception ends the search after 10000 attempts.
        Random random(1);
        for (int attempt = 0; attempt < 10000; ++attempt) {
            std::string word;
            while (word.size() < 18) word += char(random.Range('a', 'z'));
            if (std::lround(Font::BuiltIn()->Width(word, fontSize)) == width) return word;
        }
        throw std::logic_error("no such word");
    }
};

TEST_F(LabelTest, OneWordOnlyShrinks) {
    // The word is 400 wide at size 40, so a box of 200 halves its size to 20. Having no place to
    // break, it does so in both wrap modes, and it grows back when the box does.
    std::string word = WordOfWidth(400, 40);
    for (std::string wrapMode : {"NotAllowed", "Allowed"}) {
        Handle<Label> label =
            Add(Format(R"(text="{0}" fontSize="40" wrapMode="{1}")", word, wrapMode), {200, 500});
        EXPECT_EQ(label->FontSize(), 20);
        EXPECT_EQ(label->Layout().Lines().size(), 1u);
        label->Rect().SetSizeDelta({400, 500});
        RunFrames();
        EXPECT_EQ(label->FontSize(), 40);
    }
}

TEST_F(LabelTest, ANumberIsWrittenAnewInEachLanguage) {
    Handle<Label> label = Add(R"(fontSize="40")", {300, 120});
    label->SetContent(24000);
    for (auto [language, written] : {std::pair("English", "24,000"), {"German", "24.000"}}) {
        Texts().SetActiveLanguage(language);
        RunFrames();
        EXPECT_EQ(Logical(label), written);
        // The label keeps the number itself, not its written form, and can therefore write it
        // again for another language.
        EXPECT_EQ(label->FloatContent(), 24000);
    }
    label->SetTextDirectly("none");
    EXPECT_EQ(Logical(label), "none");
}

TEST_F(LabelTest, ASentenceWrapsWhereItShrinksLeast) {
    Handle<Label> label = Add(R"(fontSize="40")", {300, 120});
    label->SetTextDirectly(sentence);
    int unwrapped = label->FontSize();

    label->SetWrapping(Label::WrapMode::Allowed);
    EXPECT_GT(label->FontSize(), 2 * unwrapped);
    // Breaks have taken the place of spaces, and nothing else has changed.
    EXPECT_EQ(Replace(label->Text(), "\n", " "), sentence);
    EXPECT_EQ(label->Layout().Lines().size(), 3u); // breaking at the box's width would give six
    // One unit more than the box allows for rounding.
    EXPECT_LE(label->Layout().Size().x, 301);
    EXPECT_LE(label->Layout().Size().y, 120);

    // A single permitted line has to give the same result as no wrapping.
    label->SetMaxWrapLines(1);
    EXPECT_EQ(label->Text(), sentence);
    EXPECT_EQ(label->FontSize(), unwrapped);
}

TEST_F(LabelTest, WordsAndLinesAreBuiltAnew) {
    struct Case {
        const char *attributes, *text, *shown;
        // Wide enough that a case without a width of its own neither wraps nor shrinks.
        float width = 2000;
    };
    // Spaces at the edges and in a row go only when the label fits its box, and carriage returns
    // become line feeds. Tags take no width: the upper case row stays at size 40 in a box of 70.
    // The direction marks keep a whole text in one direction, so "BMX" below a Hebrew line gets
    // the mark for right to left, and Hebrew wrapped from an English line the one for left to
    // right.
    const Case cases[] = {
        {"", "  a  b \r\n\nc\r", "a b\n\nc\n"},
        {R"(fitToTransform="false")", "  a  b ", "  a  b "},
        {"", "はい、いいえ。 OK", "はい、いいえ。 OK"},
        {R"(wrapMode="Allowed")", "車を、駐車場に止めて", "車を、\n駐車場に\n止めて", 170},
        {R"(wrapMode="Allowed" isRich="true")", "次の<b>ゲート</b>、3回。", "次の\n<b>ゲート</b>、\n3回。",
         170},
        {R"(wrapMode="Allowed")", "Jedź w dół !", "Jedź\nw dół !", 150},
        {R"(isRich="true" caseFormat="UpperCase")", "<color=#ff0000>a</color> <b>b</b>",
         "<COLOR=#FF0000>A</COLOR> <B>B</B>", 70},
        {"", "\nשלום\nBMX", "\n\u200Fשלום\n\u200FBMX"},
        {R"(wrapMode="Allowed")", "Hello there שלום!", "Hello there\n\u200Eשלום!", 215},
    };
    for (const Case& c : cases) {
        Handle<Label> label = Add(Format(R"(fontSize="40" {0})", c.attributes), {c.width, 1000});
        label->SetTextDirectly(c.text);
        EXPECT_EQ(Logical(label), c.shown);
        EXPECT_EQ(label->FontSize(), 40) << c.text;
    }
}

TEST_F(LabelTest, OpenAndClosedLabelsTurnToArabicAndBack) {
    Handle<Label> open = Add(R"(font="Fonts/Latin" fontSize="40")"),
                  closed = Add(R"(font="Fonts/Latin" fontSize="40")");
    for (const Handle<Label>& label : {open, closed}) label->SetText("test.cars", "12");
    // An inactive label has to catch up with the change when it is activated.
    closed->Object().SetActive(false);

    Expect("Unsupported character");
    Texts().SetActiveLanguage("Arabic");
    closed->Object().SetActive(true);
    for (const Handle<Label>& label : {open, closed}) {
        // These are the joined forms of the letters, listed from left to right as drawn. The end
        // of the sentence therefore comes first, while 12 keeps the order of its digits.
        EXPECT_EQ(label->Text(), "\uFE93\uFEAD\uFE8E\uFEF4\uFEB3 12 \uFEF1\uFEAA\uFEDF");
        EXPECT_TRUE(label->UsingReplacementFont());
        EXPECT_LT(PlaceOf(label, "سيارة"), PlaceOf(label, "1"));
        EXPECT_LT(PlaceOf(label, "1"), PlaceOf(label, "2"));
        EXPECT_LT(PlaceOf(label, "2"), PlaceOf(label, "لدي"));
    }

    Texts().SetActiveLanguage("English");
    for (const Handle<Label>& label : {open, closed}) {
        EXPECT_EQ(label->Text(), "I have 12 cars");
        EXPECT_EQ(label->Font()->Name(), "Latin");
    }
}

TEST_F(LabelTest, WhatPlayersTypeIsNeverAFormat) {
    Handle<Label> label = Add("");
    label->SetText("test.hello", "Anna");
    label->SetTextDirectly("{0}");
    EXPECT_EQ(label->Text(), "{0}");
    // Setting a parameter makes the text a format again. Its {0} takes up "Anna", which is still
    // there from the first call.
    label->SetParameter(1, "Ben");
    EXPECT_EQ(label->Text(), "Anna");
    Handle<TextElement>(label)->SetText("{");
    EXPECT_EQ(label->Text(), "{");
    label->SetText("test.hello", "{1}");
    EXPECT_EQ(label->Text(), "Hello {1}!");

    // "Ben" still holds the second place, so there are two parameters, and {2} would need a third.
    // The text is then shown as it is.
    Expect("Incorrect parameters count (2) in label");
    label->SetTextDirectly("{2}", "Anna");
    EXPECT_EQ(label->Text(), "{2}");
}

TEST_F(LabelTest, AScreenAtRestRunsNoLayout) {
    Handle<SceneObject> list = &Add<VerticalLayout>("", {400, 1000}, "<ContentFit/>")->Object();
    for (int i = 0; i < 300; ++i) {
        Handle<Label> label = Add<CountingLabel>(R"(fontSize="30" wrapMode="Allowed")", {100, 20});
        // The sentence has 70 letters and spaces, so the lengths run from 1 to 70 and start over.
        label->SetTextDirectly(std::string_view(sentence).substr(0, 1 + i % 70));
        label->Object().SetParent(list);
    }
    // The first frames let the layout settle, so that what is counted afterwards comes from a
    // screen at rest.
    RunFrames(10);
    int builds = CanvasUpdate::Count().builds;
    CountingLabel::refreshes = 0;
    RunFrames(100);
    EXPECT_EQ(CountingLabel::refreshes, 0);
    EXPECT_EQ(CanvasUpdate::Count().builds, builds);
    for (const Handle<Label>& label : list->GetAllBelow<Label>()) {
        EXPECT_GE(label->FontSize(), 15) << label->Text();
        EXPECT_LE(label->Layout().Size().x, 401) << label->Text();
    }
}

// Uses the base fixture, since that of the labels would have started the services already.
TEST_F(TextTest, ALabelMayComeBeforeTheServicesAndOutliveThem) {
    StartCore();
    StopCore();
    Handle<Label> label = Add(R"(localizedStringKey="cancel")");
    EXPECT_EQ(label->Text(), "");
    StartCore();
    // The label fills in its text as soon as the services start, without a frame in between. After
    // the restart it must follow the new service, not the one it knew before.
    EXPECT_EQ(label->Text(), "Cancel");
    RestartCore();
    Texts().SetActiveLanguage("German");
    EXPECT_EQ(label->Text(), "Abbrechen");
}

} // namespace
} // namespace Nembrio::UI
