/*
 * Plays the user of the dialogs that the engine draws itself, sending keys, text and clicks and
 * checking the answers. The dialogs must work while the game stands at time scale 0 with its
 * touches off, must keep keys from the game and must leave its state as they found it. Events take
 * effect in the next frame, so frames run after each press. As elsewhere, told collects "(" and
 * ")" for pause and resume. The last test draws into a window and looks at a pixel.
 */
#include "engine/device/ScreenDialogs.h"

#include "engine/base/Files.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideButton.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/Sharing.h"
#include "engine/input/DeviceEvents.h"
#include "engine/render/PictureFile.h"
#include "engine/scene/Application.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Gui.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/TextElement.h"

#include "tests/support/WindowTest.h"

namespace engine {

namespace {

// Down and up go in without a frame between them, so a dialog has to notice a key that is already
// up again when the frame runs.
void Press(Key key) {
    DeviceEvents::KeyDown(key);
    DeviceEvents::KeyUp(key);
}

// Dialogs as the player sees them, in a game at time scale 0 whose touches are off.
class ScreenDialogsTest : public EngineTest {
protected:
    ScreenDialogsTest() {
        listening = application.paused.Add([this](bool paused) { told += paused ? "(" : ")"; });
        Clock::SetTimeScale(0);
        gameTouches = Create("Touches")->Add<EventDispatcher>();
        gameTouches->SetEnabled(false);
    }
    // The time scale belongs to the Clock and not to the fixture, so it would stay at 0 for later
    // tests.
    ~ScreenDialogsTest() override { Clock::SetTimeScale(1); }

    // The object has to exist and have a RectTransform; the result is the middle of its bounds.
    Vector2 PlaceOf(std::string_view name) {
        Vector3 centre = As<RectTransform>(&scenes.FindObject(name)->Transform())->Bounds().centre;
        return {centre.x, centre.y};
    }
    void Click(std::string_view name) {
        DeviceEvents::MouseDown(MouseButton::Left, PlaceOf(name));
        // A frame passes between down and up, so the press is handled before the release comes.
        RunFrames(1);
        DeviceEvents::MouseUp(MouseButton::Left, PlaceOf(name));
        RunFrames(2);
    }

    ScreenDialogs dialogs;
    Handle<EventDispatcher> gameTouches;
    std::string told;
    Subscription listening;
};

} // namespace

TEST_F(ScreenDialogsTest, APromptIsTypedIntoAndTheNextOneWaits) {
    auto first = dialogs.Prompt("Redeem", "Enter the code", "code", "OK", "Cancel");
    auto second = dialogs.Prompt("Again", "", "", "OK", "Cancel");
    RunFrames(3);
    EXPECT_EQ(told, "(");
    // This gives "ab x"; Backspace takes the x and the next letter makes it "ab c". The "code"
    // passed to Prompt is no part of the answer.
    for (const char* letter : {"a", "b", " ", "x"}) DeviceEvents::Text(letter);
    Press(Key::Backspace);
    DeviceEvents::Text("c");
    RunFrames(1);
    EXPECT_FALSE(input.WentDown(Key::Backspace)) << "no key reaches the game";
    Press(Key::Return);
    RunFrames(1);
    EXPECT_FALSE(input.WentDown(Key::Return));
    ASSERT_TRUE(first.IsDone());
    EXPECT_EQ(first.Value(), "ab c");
    EXPECT_FALSE(second.IsDone());
    // One frame closes the first prompt, resumes the game and opens the second, which pauses it
    // again.
    EXPECT_EQ(told, "()(");
    RunFrames(2);
    Press(Key::Escape);
    RunFrames(3);
    EXPECT_EQ(told, "()()");
    // Cancelling gives no value at all, which keeps it apart from an empty text that was
    // confirmed.
    EXPECT_EQ(second.Value(), std::nullopt);
    // The touches were off before the dialogs came, so closing them must not switch them on.
    EXPECT_FALSE(gameTouches->IsEnabled());
    EXPECT_FALSE(OutsideScreen::IsAnyOpen());
}

TEST_F(ScreenDialogsTest, TheGameGetsItsSelectionAndItsImmediateControlsBack) {
    gameTouches->SetEnabled(true);
    Handle<SceneObject> play = Create("Play");
    gameTouches->SetSelected(play);
    dialogs.Alert("Title", "Text", {"OK"});
    RunFrames(3);
    EXPECT_FALSE(gameTouches->Selected());
    EXPECT_TRUE(Gui::isCovered);
    Press(Key::Return);
    RunFrames(2);
    EXPECT_EQ(gameTouches->Selected(), play);
    EXPECT_FALSE(Gui::isCovered);

    // This time the game has nothing selected when the dialog opens. What gets selected meanwhile
    // must stay, rather than be replaced by the nothing that was remembered.
    gameTouches->SetSelected(nullptr);
    dialogs.Alert("Title", "Text", {"OK"});
    RunFrames(3);
    EventDispatcher::Current()->SetSelected(play); // a window comes up below
    RunFrames(1);
    Press(Key::Return);
    RunFrames(2);
    EXPECT_EQ(gameTouches->Selected(), play);
}

TEST_F(ScreenDialogsTest, AnAlertTakesAnyNumberOfButtons) {
    auto answer = dialogs.Alert("Title", "Text", {"a", "b", "c", "d", "e"});
    RunFrames(3);
    std::vector<Handle<OutsideButton>> buttons = scenes.FindAll<OutsideButton>();
    ASSERT_EQ(buttons.size(), 5u);
    // Click looks objects up by name, so the button gets one of its own. Index 3, counted from 0,
    // is the caption "d".
    buttons[3]->Object().SetName("Fourth");
    Click("Fourth");
    EXPECT_EQ(answer.Value().index, 3);
    EXPECT_EQ(answer.Value().caption, "d");

    auto byKeys = dialogs.Alert("Title", "Text", {"a", "b"});
    RunFrames(3);
    // The first button is selected at the start, so one step to the right leads to "b".
    Press(Key::Right);
    RunFrames(2);
    Press(Key::Return);
    RunFrames(2);
    EXPECT_EQ(byKeys.Value().caption, "b");
    EXPECT_EQ(told, "()()");
}

TEST_F(ScreenDialogsTest, ANoticeIsLeftOnlyByAccepting) {
    PrivacyNotice notice;
    notice.linkAddresses = {"", "https://a.example/privacy"};
    notice.leaving = "Please accept";
    notice.stopsGameTime = true;
    // Neither 0, as the fixture sets it, nor 1: this way the test sees both that the notice stops
    // the time and that it brings back the old scale.
    Clock::SetTimeScale(0.5f);
    Answer<> answer = dialogs.Notice(notice);
    RunFrames(3);
    EXPECT_FALSE(scenes.FindObject("First link")) << "it leads nowhere";
    EXPECT_EQ(Clock::TimeScale(), 0);
    // Escape doesn't close a notice; it only brings up the text set as leaving.
    Press(Key::Escape);
    RunFrames(2);
    EXPECT_FALSE(answer.IsDone());
    EXPECT_EQ(scenes.FindObject("Leaving")->Get<TextElement>()->Text(), "Please accept");
    EXPECT_EQ(told, "") << "the game is not paused";
    // Right leads from the accepting button to the remaining link and Return opens it. The way
    // back is the Key::Left further down.
    for (Key key : {Key::Right, Key::Return}) {
        Press(key);
        RunFrames(1);
        EXPECT_FALSE(input.WentDown(key)) << "no key reaches the game";
    }
    EXPECT_EQ(DesktopApps::Get().opened, std::vector<std::string>{"https://a.example/privacy"});
    // The pause belongs to the opened address, not to the notice, and ends by itself after about a
    // second when the focus stays.
    RunSeconds(1.1);
    EXPECT_EQ(told, "()") << "the player was in the browser";
    Press(Key::Left);
    RunFrames(1);
    Press(Key::Return);
    RunFrames(1);
    EXPECT_TRUE(answer.IsDone());
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
}

TEST_F(WindowTest, TheSharePanelShowsThePictureAndSavesIt) {
    // Plain red and twice as wide as high, so both the proportions of the preview and the colour
    // at its centre can be checked.
    Bytes picture = WritePng(Texture(40, 20, {255, 0, 0, 255}));
    Answer<> closed = Device::Get<Sharing>().Share("My car", "Look at it", "Share", picture);
    RunFrames(3);
    EXPECT_TRUE(application.IsPaused());
    Box preview = scenes.Find<RawImage>()->Rect().Bounds();
    EXPECT_NEAR(preview.size.x / preview.size.y, 2, 0.01);
    EXPECT_EQ(Picture()->Pixel(int(preview.centre.x), int(preview.centre.y)), (Color32{255, 0, 0, 255}));

    // Two steps to the right lead to the third button, the one that saves.
    for (Key key : {Key::Right, Key::Right, Key::Return}) {
        Press(key);
        RunFrames(2);
    }
    EXPECT_TRUE(closed.IsDone());
    EXPECT_FALSE(application.IsPaused());
    EXPECT_EQ(ReadBytes(folders.data / "Pictures" / List(folders.data / "Pictures").at(0)), picture);
}

} // namespace engine
