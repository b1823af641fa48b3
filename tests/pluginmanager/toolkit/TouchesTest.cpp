/*
 * Checks what observers on the overlay hear of fingers and of the Return key, and when a press
 * counts as a tap, a drag or neither. Watch turns the events of an observer into letters in a
 * string, so a whole gesture can be compared as one word such as "dbmeu". The gestures come from
 * Press, Move and Release of the base class, which run frames after each step so that the events
 * are handed out before the comparison.
 */
#include "engine/device/ScreenDialogs.h"
#include "engine/ui/Selectable.h"
#include "pluginmanager/toolkit/DragObserverPMGUI.h"
#include "pluginmanager/toolkit/ExtendedObserverColliderPMGUI.h"
#include "tests/pluginmanager/toolkit/Overlay.h"

namespace PM {
namespace {

using namespace engine;

// Adds observers to the overlay's elements and keeps their subscriptions in one list for the
// length of a test.
class TouchesTest : public OverlayTest {
protected:
    // Notes what an observer tells: d(own), b(egin), m(ove), e(nd), u(p), c(ancel).
    template <class Observer>
    Handle<Observer> Watch(const Handle<Image>& image, std::string& told) {
        Handle<Observer> observer = image->Object().Add<Observer>();
        auto note = [&](ObserverColliderPMGUI::TouchEvent& event, char letter) {
            kept.push_back(event.Add([&told, letter](ObserverTouchPMGUI&) { told += letter; }));
        };
        note(observer->TouchDown, 'd');
        note(observer->BeginMove, 'b');
        note(observer->Moving, 'm');
        note(observer->EndMove, 'e');
        note(observer->TouchUp, 'u');
        note(observer->TouchCancel, 'c');
        return observer;
    }
    // Presses the middle and goes that far to the right with each frame.
    void Drag(std::initializer_list<float> way) {
        Press({});
        for (float x : way) Move({x, 0});
        // The finger is lifted where the last movement ended. An empty way lifts it in the middle,
        // which makes a plain tap.
        Release({way.size() ? *(way.end() - 1) : 0, 0});
    }

    std::vector<Subscription> kept;
};

// Both elements reach 200 pixels from the middle. For the plain observer a movement of 3 already
// begins a drag, and it still hears "u" unless the finger has left the element, as at 300. The
// precise one takes 3 and 2 for a tap, while a way on to 20 and 30 earns a cancel and no "u".
TEST_F(TouchesTest, ADragIsNoTapHoweverFewMovementsTellOfIt) {
    struct Case {
        std::initializer_list<float> way;
        std::string_view plain, precise;
    };
    std::string plain, precise;
    Handle<Image> first = Element("Plain", {}, {400, 400});
    Watch<ObserverColliderPMGUI>(first, plain);
    Handle<Image> second = Element("Precise", {}, {400, 400});
    Watch<ExtendedObserverColliderPMGUI>(second, precise);
    for (const Case& wanted :
         {Case{{}, "du", "du"}, Case{{3, 2}, "dbmeu", "du"}, Case{{3, 20, 30}, "dbmmeu", "dbcme"},
          Case{{20, 30}, "dbmeu", "dbbce"}, Case{{100}, "dbeu", "dbec"}, Case{{100, 300}, "dbec", "dbec"}}) {
        plain.clear();
        precise.clear();
        Drag(wanted.way);
        // The precise element was made later and lies in front, so it takes the first drag. With
        // it switched off, the same drag reaches the plain one.
        second->Object().SetActive(false);
        Drag(wanted.way);
        second->Object().SetActive(true);
        EXPECT_EQ(plain, wanted.plain);
        EXPECT_EQ(precise, wanted.precise);
    }
}

TEST_F(TouchesTest, APressReachesOnlyWhatLiesInFront) {
    Handle<Canvas> window = Create("Window")->Add<Canvas>();
    window->Object().Add<GraphicRaycaster>();
    Handle<Selectable> button =
        Element("Button", {}, {200, 200}, &window->Object())->Object().Add<Selectable>();
    std::string told;
    // The icon on the overlay covers the button in the window, so the button stays Normal under
    // the press.
    Watch<ObserverColliderPMGUI>(Element("Icon", {}, {100, 100}), told);
    Press({});
    EXPECT_EQ(button->State(), SelectionState::Normal);
    Release({});
    EXPECT_EQ(told, "du");

    // Now the dialog lies in front of both: the button doesn't change and the icon's string stays
    // at "du".
    ScreenDialogs dialogs;
    Answer<AlertAnswer> answer = dialogs.Alert("Alert", "", {"OK"});
    RunFrames(2);
    Press({});
    EXPECT_EQ(button->State(), SelectionState::Normal);
    Release({});
    EXPECT_EQ(told, "du");

    PMCameraController::DisableOlvexCamera();
}

TEST_F(TouchesTest, NineFingersDoNoHarm) {
    std::string told;
    Handle<Image> icon = Element("Icon", {}, {100, 100});
    Watch<ObserverColliderPMGUI>(icon, told);
    // The fingers land at 0, 100, 200 and so on up to 800. The icon reaches 50 to either side, so
    // the first finger alone meets it, and one "d" is told.
    for (int finger = 1; finger <= 9; ++finger) Press({float(finger - 1) * 100, 0}, finger);
    icon->Object().SetActive(false);
    for (int finger = 1; finger <= 9; ++finger) Release({float(finger - 1) * 100, 0}, finger);
    EXPECT_EQ(told, "dc") << "what nobody sees is not tapped";
    icon->Object().SetActive(true);
    // A fresh tap works again, so none of the nine fingers is still held to be down.
    Drag({});
    EXPECT_EQ(told, "dcdu");
}

TEST_F(TouchesTest, ALostPressIsNoTapWhereFingersMayWander) {
    std::string told;
    Handle<Image> list = Element("List", {}, {200, 200});
    // With this off, a finger that leaves the icon doesn't lose it: at 300 it is far outside, yet
    // the press runs on until the focus is lost.
    Watch<ObserverColliderPMGUI>(Element("Icon", {}, {100, 100}, &list->Object()), told)->registerInAreaOnly =
        false;
    Press({});
    Move({300, 0});
    DeviceEvents::FocusLost();
    RunFrames(2);
    EXPECT_EQ(std::exchange(told, ""), "dbec");
    Press({});
    // Hiding the parent cancels the press as well. Showing it again before the finger is lifted
    // doesn't bring the press back, so no "u" follows.
    list->Object().SetActive(false);
    RunFrames();
    list->Object().SetActive(true);
    Release({});
    EXPECT_EQ(told, "dc");
}

TEST_F(TouchesTest, WhoBlocksTouchesAndDiesGivesThemBack) {
    std::string told;
    Watch<ObserverColliderPMGUI>(Element("Icon", {}, {100, 100}), told);
    // The two blockers are tiny and stand 500 pixels aside, so they can't catch the presses meant
    // for the icon.
    Handle<Image> first = Element("First", {500, 0}, {1, 1}), second = Element("Second", {500, 0}, {1, 1});
    Press({});
    DragObserverPMGUI::Instance()->BlockTouches(first);
    DragObserverPMGUI::Instance()->BlockTouches(second);
    Release({});
    EXPECT_EQ(told, "du") << "a touch that runs goes on";
    // Touches stay blocked as long as one blocker is left. The second never unblocks but is
    // destroyed, and that counts as giving them back.
    DragObserverPMGUI::Instance()->UnblockTouches(first);
    Drag({});
    EXPECT_EQ(told, "du");
    second->Object().Destroy();
    RunFrames();
    Drag({});
    EXPECT_EQ(told, "dudu");
}

TEST_F(TouchesTest, ReturnIsATapOnWhatIsSelected) {
    std::string told;
    Handle<Image> icon = Element("Icon", {}, {100, 100});
    Watch<ExtendedObserverColliderPMGUI>(icon, told);
    // The key goes to what is selected, so without this the icon would hear nothing.
    icon->Object().Add<Selectable>()->Select();
    DeviceEvents::KeyDown(Key::Return);
    RunFrames();
    DeviceEvents::KeyUp(Key::Return);
    RunFrames();
    EXPECT_EQ(told, "du");
}

} // namespace
} // namespace PM
