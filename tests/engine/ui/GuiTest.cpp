/*
 * Checks the immediate screens, whose controls exist only as calls within OnGui. The small
 * components draw buttons, fields and a scroll view and note what was returned to them. The tests
 * click and type through device events, run frames and read those notes. Much depends on how a
 * control is recognised from one frame to the next, by its order or by a given name.
 */
#include "engine/ui/Gui.h"
#include "tests/engine/ui/Screens.h"

namespace engine {
namespace {

// Two instances can be laid over each other: "Shared" has the same place in both, while "own"
// moves the other button out of the way.
class TesterScreen : public Component, public GuiHook {
    DESCRIBED(TesterScreen)

public:
    void OnGui(Gui& gui) override {
        if (gui.Button(Rect{own, 100, 100, 50}, "Own")) pressed += "o";
        if (gui.Button(Rect{300, 100, 100, 50}, "Shared")) pressed += "s";
        if (hasField) {
            // The field returns the edited text and leaves storing it to the caller. With keeps
            // off the edit is dropped, and the field gets the old text again.
            std::string edited = gui.TextField(Rect{500, 100, 200, 30}, text);
            if (keeps) text = edited;
        }
        if (hasLines) {
            scroll = gui.Scroll(Rect{500, 200, 200, 100}, scroll, [&] {
                for (int i = 0; i < 50; ++i) gui.Label({}, "Line");
            });
        }
    }

    float own = 100;
    bool hasField = false;
    bool hasLines = false;
    bool keeps = true;
    std::string text = "ab";
    std::string pressed;
    // Starts far beyond any end; OnGui stores what Scroll returns, which brings the value back
    // into range.
    Vector2 scroll = {0, 1e9f};
};
DESCRIBE(TesterScreen) {
    c.Base<Component, GuiHook>();
}

class GuiTest : public ScreenTest {
protected:
    // From the upper left, as the screens count.
    void ClickAt(float x, float y) { Click({x, 1080 - y}); }
};

TEST_F(GuiTest, TheFrontControlWinsAndTheRearScreenStaysAlive) {
    Handle<Noting> below = Element("Below", {0, 0, 1920, 1080})->Object().Add<Noting>();
    Handle<TesterScreen> front = Create()->Add<TesterScreen>();
    Handle<TesterScreen> rear = Create()->Add<TesterScreen>();
    // The larger depth lies further back.
    rear->guiDepth = 1;
    rear->own = 200;
    RunFrames(2);
    // Both screens have "Shared" here, but the press may count only once, for the one in front.
    ClickAt(350, 125);
    EXPECT_EQ(front->pressed, "s");
    EXPECT_EQ(rear->pressed, "");
    // From 200 to 300 only the rear screen has a button, so the front one must not swallow the
    // click.
    ClickAt(250, 125);
    EXPECT_EQ(rear->pressed, "o");
    EXPECT_EQ(front->pressed, "s");
    EXPECT_EQ(below->notes, "");
    // No control of either screen lies here, so the click goes through to the canvas element.
    ClickAt(350, 300);
    EXPECT_EQ(below->notes, "educx");
    EXPECT_FALSE(Gui::IsOperated());
    Gui::isCovered = true;
    RunFrames(2);
    ClickAt(350, 125);
    EXPECT_EQ(front->pressed, "s") << "a dialog of the system lies over it";
}

TEST_F(GuiTest, AFieldHasTheKeysWhileItIsEdited) {
    Handle<TesterScreen> screen = Create()->Add<TesterScreen>();
    screen->hasField = true;
    RunFrames(2);
    ClickAt(600, 115);
    RunFrames(2);
    EXPECT_TRUE(Gui::IsOperated());
    // Puts the cursor behind "ab", so that the next letter is appended.
    DeviceEvents::KeyDown(Key::End);
    RunFrames();
    DeviceEvents::KeyDown(Key('c'));
    DeviceEvents::Text("c");
    RunFrames();
    // While a field is edited, its keys must not reach the game as well.
    EXPECT_FALSE(input.WentDown(Key('c')));
    EXPECT_EQ(screen->text, "abc");
    screen->keeps = false;
    // The screen no longer stores the result, so "d" is lost, and typing "e" afterwards must not
    // bring it back.
    DeviceEvents::Text("d");
    RunFrames(3);
    DeviceEvents::Text("e");
    RunFrames(3);
    EXPECT_EQ(screen->text, "abc");
    ClickAt(1000, 700);
    RunFrames(2);
    EXPECT_FALSE(input.IsEditingText());
}

TEST_F(GuiTest, BeyondTheEndOfAScrollViewMeansItsEnd) {
    Handle<TesterScreen> screen = Create()->Add<TesterScreen>();
    screen->hasLines = true;
    RunFrames(3);
    float end = screen->scroll.y;
    EXPECT_GT(end, 500);
    EXPECT_LT(end, 5000);
    // At 250 from the top the pointer is inside the view, which reaches from 200 to 300.
    DeviceEvents::MouseMove({600, 1080 - 250});
    DeviceEvents::Wheel({0, 1});
    RunFrames();
    EXPECT_LT(screen->scroll.y, end - 20);
}

// Its buttons share one label and its fields one empty text, so only their order tells the rows
// apart.
class Form : public Component, public GuiHook {
    DESCRIBED(Form)

public:
    void OnGui(Gui& gui) override {
        for (int i = 0; i < rows; ++i) {
            if (gui.Button(Rect{0, float(i) * 50, 100, 40}, "Reset")) pressed += std::to_string(i);
            gui.TextField(Rect{200, float(i) * 50, 100, 40}, "");
        }
    }
    int rows = 4;
    std::string pressed;
};
DESCRIBE(Form) {
    c.Base<Component, GuiHook>();
}

TEST_F(GuiTest, EqualControlsAreToldApartAndAFieldThatVanishesGivesTheKeysBack) {
    Handle<Form> form = Create()->Add<Form>();
    RunFrames(2);
    for (float row : {0.0f, 1.0f, 2.0f}) {
        // Row 0 is pressed at 20 from the top and released at 70, which is on row 1. That is a
        // click on neither, so the notes stay empty until ClickAt hits row 2, from 100 to 140.
        Press({50, 1060 - row * 50});
        Release({50, 1010 - row * 50}); // on its neighbour
    }
    ClickAt(50, 120);
    EXPECT_EQ(form->pressed, "2");

    // This is the field of row 3, from 150 to 190; with three rows it is no longer drawn.
    ClickAt(250, 170);
    EXPECT_TRUE(input.IsEditingText());
    form->rows = 3;
    RunFrames(2);
    EXPECT_FALSE(input.IsEditingText());
}

class NamedFields : public Component, public GuiHook {
    DESCRIBED(NamedFields)

public:
    void OnGui(Gui& gui) override {
        Rect place = {200, 0, 100, 40};
        for (auto& [name, text] : texts) {
            // Applies to the control drawn next, so it has to come right before the field.
            gui.NameNext(name);
            text = gui.TextField(place, text);
            place.y += 50;
        }
    }
    // A map goes through its keys in order, so a new "a1" is drawn before "m" and pushes the
    // others down.
    std::map<std::string, std::string> texts = {{"m", ""}, {"z", ""}};
};
DESCRIBE(NamedFields) {
    c.Base<Component, GuiHook>();
}

TEST_F(GuiTest, ANamedFieldKeepsItsLettersWhenOthersComeBeforeIt) {
    Handle<NamedFields> fields = Create()->Add<NamedFields>();
    RunFrames(2);
    // Lies in the second field, from 50 to 90, which belongs to "z".
    ClickAt(250, 70);
    RunFrames(2);
    for (const char* letter : {"1", "2", "3"}) {
        DeviceEvents::Text(letter);
        RunFrames(2);
        // The index operator inserts an empty text. If fields were recognised by order, the next
        // letter would go to another one.
        fields->texts["a" + std::string(letter)];
    }
    EXPECT_EQ(fields->texts["z"], "123");
}

} // namespace
} // namespace engine
