/*
 * Drives a text field through raw device events and compares what it stores, what its label shows
 * and where its caret stands. The fixture opens the field in a window of its own; the tests start
 * an edit with Edit or a click, then send keys, text, compositions or pointer moves. Events take
 * effect in the frames that the helpers run after them. Stored text and label text are checked
 * apart, because stars, scrolling and an open composition make them differ.
 */
#include "framework/ui/controls/InputField.h"

#include "framework/ui/controls/InputCaret.h"
#include "framework/ui/localization/Label.h"
#include "tests/framework/ui/controls/ControlsTest.h"

namespace Nembrio::UI {
namespace {

using engine::DeviceEvents;

constexpr engine::KeyModifiers Shift = {.shift = true};
constexpr engine::KeyModifiers Ctrl = {.ctrl = true};

class InputFieldTest : public ControlsTest {
protected:
    InputFieldTest() {
        StartUi();
        field = OpenControl<InputField>("InputField");
        label = field->TextComponent();
    }

    // Ends a running edit first, so that the text is set from outside an edit. Activating selects
    // the whole text: keys typed right afterwards replace it unless the caret is moved.
    void Edit(std::string text) {
        field->DeactivateInputField();
        field->SetText(std::move(text));
        field->ActivateInputField();
        RunFrames(2);
    }
    // As a desktop does it: each key, then its text.
    void Type(std::string_view keys) {
        // The key code is made from the small letter, while the text keeps its case: 'J' sends the
        // key 'j' and the text "J".
        for (char key : keys) {
            DeviceEvents::KeyDown(Key(std::tolower(key)));
            DeviceEvents::Text({&key, 1});
            DeviceEvents::KeyUp(Key(std::tolower(key)));
            RunFrames(2);
        }
    }
    void MakeLines() {
        field->SetLineType(LineType::MultiLineNewline);
        field->Rect().SetSizeDelta({560, 170}); // three lines
        label->SetAlignment(engine::TextAlignment::UpperLeft);
    }
    InputCaret& Caret() { return *field->GetBelow<InputCaret>(); }
    // Of the place before a character of the label.
    Vector2 PixelBefore(int character) {
        // Reads the label's present layout, so the character counts from the first one shown, not
        // from the start of a scrolled text. The point lies 1 unit right of the place and 20 below
        // the line's top, to hit that line and that side of the character.
        CaretPlaces places(label->Layout());
        return PixelOf(label->Rect(),
                       {places.XOf(character) + 1, places.Line(places.LineOf(character)).top - 20});
    }

    Handle<InputField> field;
    Handle<Label> label;
};

TEST_F(InputFieldTest, ContentTypesFilterWhatIsTyped) {
    constexpr int All = -1; // the whole text is selected
    struct Case {
        ContentType type;
        const char* before;
        int caret;
        const char* keys;
        const char* after;
    };
    using enum ContentType;
    // Each key is judged by the text around the caret. In "-1-2.x" the second minus is not at the
    // start, and the point and the x are no digits, which leaves "-12". In "Ann Ee" with the caret
    // at 4, the typed space is refused beside the one already there, and the l after it becomes a
    // capital.
    const Case cases[] = {
        {Standard, "", 0, "a {0} <b>", "a {0} <b>"},
        {Name, "", 0, "jOHN o'neil", "John O'neil"},
        {Name, "", 0, " a  b'c'D1", "A B'cd"},
        {Name, "Ann Ee", 4, " l", "Ann LEe"},
        {Name, "Ann", All, "bob", "Bob"},
        {DecimalNumber, "", 0, "3.1.4", "3.14"},
        {DecimalNumber, "2.5", All, ".5", ".5"},
        {IntegerNumber, "", 0, "-1-2.x", "-12"},
        {IntegerNumber, "-12", 0, "5", "-12"},
        {IntegerNumber, "7", All, "-3", "-3"},
        {Alphanumeric, "", 0, "a-B 1", "aB1"},
        {EmailAddress, "", 0, "a+b@c@..d e", "a+b@c.de"},
        {EmailAddress, "a.b", 2, ".", "a.b"},
        {Pin, "", 0, "1a2", "12"},
    };
    for (const Case& c : cases) {
        field->SetContentType(c.type);
        Edit(c.before);
        // With All the caret stays untouched, so the selection made by Edit is what the first
        // accepted key replaces.
        if (c.caret != All) field->SetCaretPosition(c.caret);
        Type(c.keys);
        EXPECT_EQ(field->Text(), c.after) << c.keys;
    }
    // Goes on with the last case, "12" and the caret behind it. Setting a single validation turns
    // the content type into Custom, and the callback then decides instead of it: the dashes typed
    // at positions 2 and 3 become '2' and '3'.
    field->SetCharacterValidation(CharacterValidation::Alphanumeric);
    EXPECT_EQ(field->GetContentType(), Custom);
    field->onValidateInput = [](const std::string&, int position, char32_t) {
        return char32_t('0' + position);
    };
    Type("--");
    EXPECT_EQ(field->Text(), "1223");
}

TEST_F(InputFieldTest, ATemplateMayNameAContentTypeOrSingleSettings) {
    for (std::string settings : {"contentType='Pin'", "inputType='Password' characterValidation='Integer'"}) {
        SCOPED_TRACE(settings);
        field = OpenControl<InputField>("InputField", "<InputField " + settings + "/>");
        Edit("");
        Type("1a2");
        EXPECT_EQ(field->Text(), "12");
        EXPECT_EQ(field->TextComponent()->Text(), "**");
    }
}

TEST_F(InputFieldTest, EscapeCancelsTheEditAndOnlyTheNextOneClosesTheWindow) {
    Handle<FreeWindow> window = field->GetAbove<FreeWindow>();
    field->SetText("old");
    Note(field->ValueChanged, "ended");
    Click(PixelOf(field->Rect()));
    Type("new");
    EXPECT_EQ(label->Text(), "new");
    // The edit ends with the old text restored, and the event reports that text. The second that
    // follows would be long enough to see the window close, had it taken the same key.
    Hit(Key::Escape);
    RunSeconds(1);
    EXPECT_EQ(TakeNotes(), Notes{"ended \"old\""});
    EXPECT_EQ(label->Text(), "old");
    EXPECT_TRUE(field->WasCanceled() && window->IsVisible());

    Hit(Key::Escape);
    RunSeconds(1);
    EXPECT_TRUE(window->IsHidden());
    EXPECT_EQ(notes, Notes{});
}

TEST_F(InputFieldTest, EveryWayOutGivesTheKeysBack) {
    Note(field->ValueChanged, "ended");
    // Each way out is paired with the number of ValueChanged reports it causes. Destroying the
    // field has to stay last, since the passes share one field.
    const std::pair<std::function<void()>, int> ways[] = {
        {[&] { Hit(Key::Return); }, 1},
        {[&] { HitPad("a"); }, 1},
        {[&] { HitPad("b"); }, 1},
        {[&] {
             Click({10, 10});
         },
         1},
        {[&] { field->GetAbove<Window>()->Disable(); }, 0}, // as under a dialog
        {[&] { field->Object().Destroy(); }, 1},
    };
    for (const auto& [leave, reports] : ways) {
        // Undoes the pass that disabled the window; a new edit needs it enabled.
        field->GetAbove<Window>()->Enable();
        Edit("text");
        ASSERT_TRUE(engine::input.IsEditingText());
        leave();
        RunFrames(3);
        EXPECT_FALSE(engine::input.IsEditingText());
        EXPECT_EQ(std::ssize(TakeNotes()), reports);
    }
}

TEST_F(InputFieldTest, KeysSelectDeleteAndUseTheClipboard) {
    Edit("one two,three");
    Hit(Key::Right);
    // Right has dropped the selection and put the caret at the end, 13. This moves it to 8, before
    // "three", and the next key selects "two," from 4 to 8.
    Hit(Key::Left, Ctrl);
    Hit(Key::Left, {.shift = true, .ctrl = true});
    DeviceEvents::KeyDown(Key('x'), Ctrl);
    // The text that comes along with a shortcut must not be typed; no x turns up in the result
    // below.
    DeviceEvents::Text("x");
    Hit(Key::Home);
    Hit(Key('v'), Ctrl);
    EXPECT_EQ(field->Text(), "two,one three");
    // The pasted "two," leaves the caret at 4. Backspace takes the comma, Delete the o behind the
    // caret, and Tab adds nothing.
    Hit(Key::Backspace);
    Hit(Key::Delete);
    Hit(Key::Tab);
    EXPECT_EQ(field->Text(), "twone three");

    field->characterLimit = 3;
    Edit("abc");
    Hit(Key::End);
    Hit(Key::Left, Shift);
    // The x replaces the selected c and fills the limit of 3 again, so the y is refused.
    Type("xy");
    EXPECT_EQ(field->Text(), "abx");

    field->SetContentType(ContentType::Password);
    Hit(Key('a'), Ctrl);
    Hit(Key('c'), Ctrl);
    EXPECT_EQ(engine::input.Clipboard(), "");
    EXPECT_EQ(label->Text(), "***");
}

TEST_F(InputFieldTest, CharactersOfTwoUnitsStayWhole) {
    Edit("a\U0001F697b");
    Hit(Key::End);
    // Positions count UTF-16 units, not characters or bytes: 1 + 2 + 1 makes 4. Moving left goes
    // from 4 to 3 and then straight to 1, and Backspace at 3 removes both units of the pair.
    EXPECT_EQ(field->CaretPosition(), 4);
    Hit(Key::Left);
    Hit(Key::Left);
    EXPECT_EQ(field->CaretPosition(), 1);
    field->SetCaretPosition(3);
    Hit(Key::Backspace);
    EXPECT_EQ(field->Text(), "ab");
}

TEST_F(InputFieldTest, ACompositionIsShownAtTheCaretUntilItIsTyped) {
    Edit("ab");
    field->SetCaretPosition(1);
    DeviceEvents::Composition("ni");
    RunFrames();
    EXPECT_EQ(label->Text(), "anib");
    EXPECT_EQ(field->CaretPosition(), 3);
    // Typed text takes the place of the open composition "ni", and the new composition starts
    // behind it. Only the label shows the h; the stored text has just the x.
    DeviceEvents::Text("x");
    DeviceEvents::Composition("h"); // the next one begins in the same frame
    RunFrames();
    EXPECT_EQ(label->Text(), "axhb");
    EXPECT_EQ(field->Text(), "axb");
}

TEST_F(InputFieldTest, ALongLineScrollsWithCaretAndPointer) {
    const std::string text = "The quick brown fox jumps over the lazy dog and runs away";
    Edit(text);
    Hit(Key::End);
    ASSERT_TRUE(text.ends_with(label->Text()) && label->Text().size() < text.size());
    EXPECT_NEAR(Caret().Areas().front().x, label->Rect().Area().Max().x, 30);

    // The index of the first character shown, as the label holds only the tail of the text. It
    // turns places in the label into positions in the text.
    int drawStart = int(text.size() - label->Text().size());
    Press(PixelBefore(4));
    EXPECT_EQ(field->CaretPosition(), drawStart + 4);
    Move(PixelOf(field->Rect(), {-400, 0}));
    // No further move is sent: the pointer resting to the left keeps scrolling and pulls the
    // selection's focus along, while the anchor stays where the press was.
    RunSeconds(0.6);
    EXPECT_NEAR(field->SelectionFocusPosition(), drawStart - 11, 1);
    EXPECT_EQ(field->SelectionAnchorPosition(), drawStart + 4);
    EXPECT_EQ(Caret().Color(), field->selectionColor);
    Release(PixelOf(field->Rect(), {-400, 0}));

    Hit(Key::Home);
    EXPECT_TRUE(text.starts_with(label->Text()));
}

TEST_F(InputFieldTest, SeveralLinesScrollAndKeepTheCaretInTheLineThatWasMeant) {
    MakeLines();
    Edit("first line\nab\nthird line\nfourth");
    Hit(Key::End);
    Hit(Key::Return);
    Type("fifth");
    EXPECT_EQ(label->Text(), "third line\nfourth\nfifth");

    field->SetCaretPosition(8);
    Hit(Key::Down, Shift);
    EXPECT_EQ(label->Text(), "first line\nab\nthird line\n");
    // Position 8 has no counterpart in the short line "ab", so the focus stops at its end, 11 + 2
    // = 13. The selection covers parts of two lines and therefore has two areas.
    EXPECT_EQ(field->SelectionFocusPosition(), 13);
    EXPECT_EQ(Caret().Areas().size(), 2);

    Click(PixelBefore(0) + Vector2(400, 0));
    // A click to the right of a line belongs to that line: 10 is the place before its line break,
    // 11 would already be the next line.
    EXPECT_EQ(field->CaretPosition(), 10);
}

TEST_F(InputFieldTest, BlinkingLaysOutNothing) {
    EXPECT_TRUE(field->placeholder->IsEnabled());
    Edit("");
    int layouts = field->LayoutCount();
    Type("abc");
    Hit(Key::Left);
    EXPECT_FALSE(field->placeholder->IsEnabled());
    // One layout for each of the three characters; moving the caret costs none.
    EXPECT_EQ(field->LayoutCount(), layouts + 3);

    // Has to stay in scope during the loop, so that a mark on the label's mesh fails the test
    // while the caret blinks.
    engine::Subscription watching = label->meshMarked.Add([] { ADD_FAILURE() << "the label was touched"; });
    for (float alpha : {1, 0, 1, 0}) {
        EXPECT_EQ(Caret().DrawnAlpha(), alpha);
        RunSeconds(0.6);
    }
    EXPECT_EQ(field->LayoutCount(), layouts + 3);
}

} // namespace
} // namespace Nembrio::UI
