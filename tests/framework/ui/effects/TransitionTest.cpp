/*
 * Plays show and hide transitions frame by frame and checks opacity, position, sound and callbacks
 * on the way and at the end. The fixture builds windows from markup, registers them with the UI
 * service and collects the words of their callbacks in one string, so a single comparison covers
 * which callbacks ran and in what order. Windows shown together wait for one another, and several
 * tests rely on that queue. The last test drives an effect group directly, without a window. The
 * expected values fit frames of 0.02 seconds.
 */
#include "engine/audio/AudioSource.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/effects/EffectGroup.h"
#include "framework/ui/windows/Window.h"
#include "tests/framework/ui/effects/EffectScreen.h"

namespace Nembrio::Effects {
namespace {

using namespace engine;

class TransitionTest : public EffectScreen {
protected:
    // Its show and its hide take a second.
    Handle<UI::Window> Window(const std::string& effectors, const std::string& more = "") {
        Handle<UI::Window> window = Element("<FreeWindow showTransitionTime='1'/>" +
                                            EffectOf("controlMode='Transition'", effectors) + more)
                                        ->Get<UI::Window>();
        // The counter gives the windows of one test different keys, so several can be registered
        // side by side.
        window->SetKeyInternal("Window" + std::to_string(++windows));
        Core::UI()->RegisterWindow(window);
        return window;
    }
    // The callback writes to the fixture through this, so it must not run after the test has
    // ended.
    Delegate<void()> Note(const std::string& word) {
        return [this, word] { notes += word + " "; };
    }

    static std::string SoundsPlaying() {
        // The paths are joined without a separator, so comparing with one path also proves that no
        // second source is playing.
        std::string paths;
        for (Handle<AudioSource> source : scenes.FindAll<AudioSource>()) {
            if (source->IsPlaying()) paths += source->Clip()->Path();
        }
        return paths;
    }

    int windows = 0;
    std::string notes;
};

TEST_F(TransitionTest, AHideTurnsAShowRoundWhereItStands) {
    Handle<UI::Window> window = Window(Fade());
    Handle<UI::Window> next = Window(Fade());
    window->Show(Note("shown"), Note("interrupted"));
    next->Show();
    RunFrames(14);
    EXPECT_NEAR(OpacityOf(&window->Object()), 0.3, 0.021);
    // The show has come to about 0.3, and the hide takes its first step back at once, to 0.28.
    // From there it needs about 14 frames, not a whole second: 13 leave it just short of the end,
    // and three more carry it past.
    window->Hide(Note("hidden"), Note("not hidden"));
    EXPECT_NEAR(OpacityOf(&window->Object()), 0.28, 0.021);
    RunFrames(13);
    EXPECT_EQ(notes, "interrupted ");
    // The second window stays hidden until the first has finished its hide, and then plays its own
    // show.
    EXPECT_TRUE(next->IsHidden());
    RunFrames(3);
    EXPECT_EQ(notes, "interrupted hidden ");
    RunSeconds(1.1);
    EXPECT_TRUE(next->IsVisible());
    EXPECT_EQ(notes, "interrupted hidden ");
}

TEST_F(TransitionTest, ALongFrameMovesItOnByATenthOfASecond) {
    Handle<UI::Window> window = Window(Fade());
    window->Show();
    RunFrames();
    float before = OpacityOf(&window->Object());
    // With a transition of one second, opacity grows by as much as the time that is counted. Half
    // a second passes here, but 0.1 is the most that one frame may add.
    RunFrames(1, 0.5);
    EXPECT_NEAR(OpacityOf(&window->Object()) - before, 0.1, 1e-4);
}

TEST_F(TransitionTest, TheStartLookIsThereBeforeAnyLateFrame) {
    Handle<UI::Window> window = Window(Fade() + Item("Slide", "intValues='0 0'", {"0 -100 0"}));
    RunFrames(1, 0);
    window->Show();
    // No frame runs between Show and these checks, so the call itself must set the first values of
    // both effects.
    EXPECT_EQ(OpacityOf(&window->Object()), 0);
    EXPECT_EQ(window->Rect().AnchoredPosition().y, -100);
}

TEST_F(TransitionTest, ItEndsWhateverBecomesOfItsWindow) {
    Handle<UI::Window> window = Window(Fade() + Item("Slide", "intValues='2 1'"));
    // The slide moves the window, so its place is noted before the show starts.
    Vector2 place = window->Rect().AnchoredPosition();
    Handle<UI::Window> doomed = Window(Fade());
    Handle<UI::Window> last = Window(Fade());
    for (Handle<UI::Window> queued : {window, doomed, last}) queued->Show();
    RunSeconds(0.5);
    Handle<SceneObject> parent = Element("", window->Object().Parent());
    window->Object().SetParent(parent, false);
    // The first window becomes inactive half way through its show. That the next one is showing
    // three frames later proves that the first has ended and freed the queue; destroying the
    // second must free it for the third in the same way.
    parent->SetActive(false);
    RunFrames(3);
    EXPECT_TRUE(doomed->IsShowing());
    doomed->Object().Destroy();
    RunFrames(4);
    EXPECT_TRUE(last->IsShowing());

    parent->SetActive(true);
    EXPECT_TRUE(window->IsVisible());
    EXPECT_EQ(OpacityOf(&window->Object()), 1);
    EXPECT_EQ(window->Rect().AnchoredPosition(), place);
}

TEST_F(TransitionTest, AFaultyEffectDoesNotHoldItUp) {
    Exceptions::Initialize(Make<SmartProperty<std::string>>("true"));
    Handle<UI::Window> window = Window(Item("Alpha", "floatValues='0'"));
    // At 0.02 seconds a frame, 0.05 seconds takes three steps, which gives the count of messages
    // below.
    window->showTransitionTime = 0.05f;
    for (int look = 0; look < 5; ++look) Expect("An effector of"); // the start, three steps, the end
    window->Show();
    RunFrames(5);
    EXPECT_TRUE(window->IsVisible());
}

TEST_F(TransitionTest, EachSoundIsHeardInItsOwnDirectionOnly) {
    auto window = As<UI::Window>(Core::UI()->LoadAndRegisterWindow("Effects/Samples/Window", "Sample"));
    for (int round = 0; round < 3; ++round) {
        window->Show();
        RunSeconds(0.3);
        EXPECT_EQ(SoundsPlaying(), "Sounds/Interface/success");
        // The pause lets the sound run out. If it still played during the next direction, its path
        // would be joined to the other one and the comparison would fail.
        RunSeconds(4);
        window->Hide();
        RunSeconds(0.3);
        EXPECT_EQ(SoundsPlaying(), "Sounds/Interface/failure");
        RunSeconds(4);
    }
    window->ShowWithoutTransition();
    RunFrames(3);
    EXPECT_EQ(SoundsPlaying(), "");
}

TEST_F(TransitionTest, AShakenWindowEndsWhereItStood) {
    Handle<UI::Window> window = Window(Item("Shake", "intValues='4'", {"30 30 0", "0 0 10"}));
    window->ShowWithoutTransition();
    Vector2 place = window->Rect().AnchoredPosition();
    float widest = 0;
    for (int round = 0; round < 20; ++round) {
        // The window starts out shown, so even rounds hide it and odd ones show it. The 55 frames
        // make 1.1 seconds, enough to finish either.
        round % 2 == 0 ? window->Hide() : window->Show();
        for (int frame = 0; frame < 55; ++frame) {
            Vector2 before = window->Rect().AnchoredPosition();
            RunFrames();
            widest = std::max(widest, Distance(window->Rect().AnchoredPosition(), place));
            ASSERT_LT(Distance(window->Rect().AnchoredPosition(), before), 12)
                << "it glides between its jolts";
        }
        ASSERT_EQ(window->Rect().AnchoredPosition(), place);
        ASSERT_EQ(window->Transform().LocalRotation(), Quaternion::Identity());
    }
    // Without this, an effect that moved nothing would pass the checks above.
    EXPECT_GT(widest, 10);
}

TEST_F(TransitionTest, TakesEffectsThatComeLaterButNotThoseOfAnotherElement) {
    Handle<UI::Window> window = Window("");
    window->ShowWithoutTransition();
    std::string fade = EffectOf("controlMode='Transition'", Fade());
    Handle<SceneObject> added = Element(fade, &window->Object());
    Handle<SceneObject> showOnly = Element(EffectOf("controlMode='TransitionShow'", Fade()), added);
    Handle<SceneObject> nested = Element("<UIElement/>" + fade, added);
    // The element added after the window was shown fades with it. The second keeps its opacity
    // because its effect belongs to showing alone, the third because it has a UIElement of its
    // own.
    window->HideWithoutTransition();
    EXPECT_EQ(OpacityOf(added), 0);
    EXPECT_EQ(OpacityOf(showOnly), 1);
    EXPECT_EQ(OpacityOf(nested), 1);
}

TEST_F(TransitionTest, AJumpEndsTheRunningOneAndALostOwnerFailsTheNext) {
    Handle<SceneObject> element = Element(EffectOf("controlMode='Transition'", Fade()));
    auto group = Make<EffectGroup>(element->Get<CanvasGroup>());
    group->ShowTransitionTime = group->HideTransitionTime = 1;
    group->PlayShowTransition(Note("replaced"), Note("replaced"));
    // Playing again drops the first show without calling either of its callbacks. The jump that
    // follows ends the second show as completed, so it notes "shown".
    group->PlayShowTransition(Note("shown"), Note("interrupted"));
    group->PlayImmediateShowTransition();
    group->PlayHideTransition(Note("hidden"), Note("interrupted"));
    RunFrames(24);
    // 24 frames take opacity from 1 to about 0.52. Two routines at work would have brought it
    // close to 0.
    EXPECT_NEAR(OpacityOf(element), 0.5, 0.021) << "one routine moves it, not two";
    group->StopTransition();
    element->DestroyNow();
    Expect("The target Tarsel of Effect group is null");
    group->PlayShowTransition(Note("shown"), Note("failed"));
    // The hide was stopped half way, yet it notes "hidden" and not "interrupted". With its element
    // gone, the last show calls its second callback straight away.
    EXPECT_EQ(notes, "shown hidden failed ");
}

} // namespace
} // namespace Nembrio::Effects
