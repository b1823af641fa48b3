/*
 * Checks the windows, slide lists, grids and text helpers of the toolkit by where things stand and
 * what is told after a given time. WindowsTest opens and closes windows through the menu manager
 * and notes the four events of a window in one string. SlideListTest builds lists from plain
 * elements and moves them with fingers or keys, noting the index with each change of focus. Both
 * let frames pass with set lengths, so a test can look into the middle of a motion as well as at
 * its end.
 */
#include "engine/scene/Template.h"
#include "engine/ui/Selectable.h"
#include "pluginmanager/toolkit/DragObserverPMGUI.h"
#include "pluginmanager/toolkit/GridPMGUI.h"
#include "pluginmanager/toolkit/MenuManagerPMGUI.h"
#include "pluginmanager/toolkit/SlideListPMGUI.h"
#include "pluginmanager/toolkit/UtilPMGUI.h"
#include "tests/pluginmanager/toolkit/Overlay.h"

namespace PM {
namespace {

using namespace engine;

class WindowsTest : public OverlayTest {
protected:
    // A window "A" leaves " +A" when it starts to open, " A" when it is open, " -A" when it starts
    // to close and " xA" when it is closed. The order of these marks is what the tests compare.
    WindowsTest() {
        auto note = [this](Event<MenuWindowPMGUI&>& event, std::string what) {
            kept.push_back(
                event.Add([=, this](MenuWindowPMGUI& window) { told += what + window.Object().Name(); }));
        };
        note(manager.MenuOpen, " +");
        note(manager.MenuOpened, " ");
        note(manager.MenuClose, " -");
        note(manager.MenuClosed, " x");
    }

    // One that slides in from the right within half a second, with elements that take as long.
    Handle<MenuWindowPMGUI> Window(std::string name, int children = 0) {
        // The motion is set up before the window component is added, and the frames at the end let
        // the window take its waiting place outside the screen.
        Handle<SceneObject> window = overlay->CreateChild(std::move(name));
        window->Add<RectTransform>();
        AnimationDataPMGUI& move = Animate(window);
        move.isUsed = true;
        move.positionFromType = PositionType::ScreenEdgeOutside;
        move.positionFromEdge = ScreenEdgePosition::Right;
        for (int i = 0; i < children; ++i) {
            Handle<SceneObject> child = window->CreateChild("Row");
            Animate(child, AnimationType::Scale).isUsed = true;
            // A row starts at a scale of zero, so a test can tell from its scale whether its own
            // animation has begun.
            child->Get<VelkanAnimationPMGUI>()->animationData[1].scaleFrom = {};
            child->Add<MenuElementPMGUI>();
        }
        Handle<MenuWindowPMGUI> added = window->Add<MenuWindowPMGUI>();
        RunFrames();
        return added;
    }
    // The type serves as the index, so it must stay below the three entries made here. The
    // reference points into the vector and holds until that is resized.
    AnimationDataPMGUI& Animate(const Handle<SceneObject>& object, AnimationType type = AnimationType::Move) {
        Handle<VelkanAnimationPMGUI> animation = object->Add<VelkanAnimationPMGUI>();
        animation->animationData.resize(3);
        return animation->animationData[std::size_t(type)];
    }
    // Counts from the middle of the screen: 0 is in place, 1920 is one screen's width to the right
    // and -1920 as far to the left.
    float PlaceOf(const Handle<MenuWindowPMGUI>& window) { return window->Transform().LocalPosition().x; }
    std::string Told() { return std::exchange(told, ""); }

    MenuManagerPMGUI& manager = MenuManagerPMGUI::Instance();
    std::string told;
    std::vector<Subscription> kept;
};

TEST_F(WindowsTest, TheOneThatIsReplacedLeavesToTheSideItComesBackFrom) {
    Handle<MenuWindowPMGUI> first = Window("A"), second = Window("B");
    EXPECT_EQ(PlaceOf(first), 1920) << "nobody sees it";
    manager.OpenMenu("A");
    RunSeconds(1);
    EXPECT_EQ(Told(), " +A A");
    EXPECT_EQ(PlaceOf(first), 0);

    // Both windows move at once, A to the left while B comes from the right, so A's closing and
    // B's opening are interleaved. Until both have arrived, touches are blocked.
    manager.OpenMenu("B");
    EXPECT_TRUE(manager.IsAnimating() && DragObserverPMGUI::Instance()->IsBlocked());
    RunSeconds(1);
    EXPECT_EQ(Told(), " -A +B xA B");
    EXPECT_EQ(PlaceOf(first), -1920);
    EXPECT_FALSE(manager.IsAnimating() || DragObserverPMGUI::Instance()->IsBlocked());

    manager.GoBack();
    // A look into the middle of the way: A is still left of its place and coming back, B has
    // already set out to the right where it came from.
    RunSeconds(0.1);
    EXPECT_LT(PlaceOf(first), 0);
    EXPECT_GT(PlaceOf(second), 0);
    RunSeconds(1);
    EXPECT_EQ(manager.CurrentMenu(), first);
    // No window is left to return to, so this closes A itself. It goes out to the right, and the
    // cycle is empty.
    manager.GoBack();
    RunSeconds(1);
    EXPECT_EQ(PlaceOf(first), 1920);
    EXPECT_EQ(manager.WindowsInCycle(), 0);
}

// Without an animation a window is parked one screen height down, at -1080, whether its place is
// given as local or not. Opening puts it in the middle at once, with no frame in between.
TEST_F(WindowsTest, OneWithoutAMotionWaitsBelowTheScreen) {
    for (bool isLocal : {true, false}) {
        Handle<SceneObject> window = overlay->CreateChild("Plain");
        window->Add<RectTransform>();
        window->Add<MenuWindowPMGUI>()->defaultPlacementData.useLocalPosition = isLocal;
        RunFrames();
        EXPECT_EQ(window->Transform().LocalPosition().XY(), Vector2(0, -1080)) << isLocal;
        manager.OpenMenu("Plain");
        EXPECT_EQ(window->Transform().LocalPosition().XY(), Vector2()) << isLocal;
        // Gone at once, so that the name "Plain" means the new window in the next round.
        window->DestroyNow();
    }
}

TEST_F(WindowsTest, AWindowThatDiesOnItsWayLeavesNothingBehind) {
    Handle<MenuWindowPMGUI> first = Window("A"), second = Window("B"), third = Window("B");
    manager.OpenMenu("A", false);
    // Opened by handle, because two windows are called "B" and the name alone would not say which
    // one.
    manager.OpenMenu(second);
    RunSeconds(0.2);
    second->Object().Destroy();
    // Together with the 0.2 seconds before, 0.6 have passed, more than the half second A needs to
    // leave. The death of B must neither keep touches blocked nor stop the way back to A.
    RunSeconds(0.4); // the first one has left by now
    EXPECT_FALSE(DragObserverPMGUI::Instance()->IsBlocked());
    EXPECT_EQ(manager.GetMenu("B"), third) << "a newer one of the same name";
    manager.GoBack();
    RunSeconds(1);
    EXPECT_EQ(manager.CurrentMenu(), first);
    EXPECT_EQ(first->CurrentMenuState(), MenuState::Open);
}

// The window takes half a second and its rows another half after it. At 0.4 the rows are still at
// zero, at 0.7 they grow, and at 1.2 all is done. "Opened" is told after the rows have finished,
// not when the window arrives.
TEST_F(WindowsTest, ItsElementsFollowIt) {
    Handle<MenuWindowPMGUI> window = Window("A", 2);
    engine::Transform& row = window->Object().Children().front()->Transform();
    window->Open();
    RunSeconds(0.4);
    EXPECT_EQ(row.LocalScale(), Vector3()) << "it waits for the window";
    RunSeconds(0.3);
    EXPECT_GT(row.LocalScale().x, 0);
    EXPECT_EQ(Told(), " +A");
    RunSeconds(0.5);
    EXPECT_EQ(Told(), " A");

    window->Close();
    // Closing runs the other way round: the rows go first, so after 0.3 seconds the window hasn't
    // moved.
    RunSeconds(0.3);
    EXPECT_EQ(PlaceOf(window), 0);
    window->Open(); // the closing counts as done, and what waited for it never comes
    RunSeconds(2);
    EXPECT_EQ(Told(), " -A xA +A A");
    EXPECT_EQ(row.LocalScale(), Vector3(1, 1, 1));
}

// The screen reaches 640 to the sides and 360 up and down, and the icon measures 80 x 40. Inside
// the top edge with a margin of 10 it stands at 360 - 20 - 10 = 330, and outside the right edge at
// 640 + 40 = 680. The other coordinate is kept.
TEST_F(WindowsTest, ThingsStandAtTheEdgesOfTheScreen) {
    Screen::SetResolution(1280, 720, false);
    RunFrames();
    Handle<Image> image = Element("Icon", {5, 7}, {80, 40});
    auto place = [&](ScreenEdgePosition edge, float margin, bool isInside) {
        return PlacementManagerPMGUI::GetScreenEdgePosition(
                   edge, image->Transform(), image->Transform().LocalPosition(), image->Rect().Bounds(),
                   {margin, margin}, true, isInside)
            .XY();
    };
    EXPECT_EQ(place(ScreenEdgePosition::Top, 10, true), Vector2(5, 330));
    EXPECT_EQ(place(ScreenEdgePosition::Right, 0, false), Vector2(680, 7));
    // The place now means the lower left corner, so the icon is just outside when that corner
    // touches the edge at 640, without the 40 for half its width.
    image->Rect().SetPivot({0, 0}); // what is seen of it counts
    EXPECT_EQ(place(ScreenEdgePosition::Right, 0, false).x, 640);
    EXPECT_EQ(place(ScreenEdgePosition::None, 10, true), image->Transform().LocalPosition().XY());
}

class SlideListTest : public OverlayTest {
protected:
    // Makes a list with that many elements of one size, which can be selected so that keys reach
    // them. The member holds one subscription, so the list made last is the one being noted. Tests
    // that compare the notes run a frame or two and clear them first.
    Handle<SlideListPMGUI> List(AlignmentPMGUI alignment, Vector2 window, int count, Vector2 size,
                                SlideListPMGUI::SnapMode snap = SlideListPMGUI::SnapMode::CurrentPage) {
        Handle<SlideListPMGUI> list = Element("List", {}, window)->Object().Add<SlideListPMGUI>();
        list->alignment = alignment;
        list->snapMode = snap;
        list->SetVisibleArea(window);
        for (int i = 0; i < count; ++i) {
            Handle<Image> element = Element("Element", {}, size);
            element->Object().Add<Selectable>();
            list->AddElement(element->Object().Add<ListElementPMGUI>());
        }
        focused = list->FocusChange.Add([this](int index) { told += std::to_string(index); });
        return list;
    }

    std::string told;
    Subscription focused;
};

TEST_F(SlideListTest, ASlowPullTurnsThePageAtAnyFrameRate) {
    for (double frameSeconds : {0.02, 0.2}) {
        Handle<SlideListPMGUI> list = List(AlignmentPMGUI::Vertical, {300, 300}, 4, {300, 300});
        RunFrames(2);
        told.clear();
        Press({0, -100});
        // Fifty steps of 4 pixels pull the list up by 200, more than half of its 300 pixel page.
        // That takes one second with short frames and ten with long ones, and both must end on the
        // next page.
        for (int way = 4; way <= 200; way += 4) Move({0, float(way - 100)}, 1, frameSeconds);
        // Sent directly and not through Release, which would run frames of its own and not of the
        // length under test.
        DeviceEvents::FingerUp(1, Vector2{0, 100} + middle);
        for (double passed = 0; passed < 2; passed += frameSeconds) RunFrames(1, frameSeconds);
        EXPECT_EQ(told, "1") << frameSeconds;
        EXPECT_EQ(list->Content()->LocalPosition().y, 300);
        list->Object().DestroyNow();
    }
}

// A flick covers 60 of 300 pixels in four quick steps, too little to turn a page by distance, so
// its speed must do it. At the last page the index stays 2 but is told once more, hence "1221".
TEST_F(SlideListTest, AFlickTurnsOnePageAndNeverPastTheEnd) {
    Handle<SlideListPMGUI> list = List(AlignmentPMGUI::Horizontal, {300, 100}, 3, {300, 100});
    auto flick = [&](float way) {
        Press({0, 0});
        for (int i = 1; i <= 4; ++i) Move({way * float(i) / 4, 0});
        Release({way, 0});
        RunSeconds(1.5);
        return list->CurrentElement();
    };
    RunFrames();
    told.clear();
    EXPECT_EQ(flick(-60), 1);
    EXPECT_EQ(flick(-60), 2);
    EXPECT_EQ(flick(-60), 2);
    EXPECT_EQ(flick(60), 1);
    EXPECT_EQ(told, "1221");
}

// The first element's centre lies at -302 / 2 + 50 = -101. Three elements fit into the window, so
// the content returns there after any pull. With four it can travel 101 further to -202, and a
// pull of 300 is brought back to that end.
TEST_F(SlideListTest, AListThatFitsStaysAtItsStart) {
    for (int count : {3, 4}) {
        Handle<SlideListPMGUI> list = List(AlignmentPMGUI::Horizontal, {302, 100}, count, {100, 100},
                                           SlideListPMGUI::SnapMode::ListBounds);
        EXPECT_EQ(list->Content()->LocalPosition().x, -101);
        Press({0, 0});
        for (float x : {-50.0f, -100.0f, -300.0f}) Move({x, 0});
        Release({-300, 0});
        RunSeconds(2);
        EXPECT_EQ(list->Content()->LocalPosition().x, count == 3 ? -101 : -202);
        // Asking for the last element is held to the same bounds as a pull.
        list->SetCurrentElement(count - 1, false);
        EXPECT_EQ(list->Content()->LocalPosition().x, count == 3 ? -101 : -202) << "nothing lies beyond";
        list->Object().DestroyNow();
    }
}

TEST_F(SlideListTest, ArrowsLeadThroughAllPages) {
    Handle<SlideListPMGUI> list = List(AlignmentPMGUI::Horizontal, {300, 100}, 3, {300, 100});
    // Arrow keys start from what is selected, so the first element has to be selected before the
    // first key.
    list->Elements()[0]->Get<Selectable>()->Select();
    for (int page = 1; page <= 3; ++page) {
        DeviceEvents::KeyDown(Key::Right);
        RunFrames();
        DeviceEvents::KeyUp(Key::Right);
        RunSeconds(1.5);
        // Pages count from 0, so the first two presses lead to 1 and 2, and the third has nowhere
        // to go and stays at 2.
        EXPECT_EQ(list->CurrentElement(), std::min(page, 2));
    }
    EXPECT_EQ(EventDispatcher::Current()->Selected(), Handle<SceneObject>(&list->Elements()[2]->Object()));
}

TEST_F(SlideListTest, AGridFillsItsRowsFromTheUpperLeft) {
    Handle<GridPMGUI> grid = overlay->CreateChild("Grid")->Add<GridPMGUI>();
    grid->elementMargin = {10, 10};
    grid->SetSize({320, 200});
    grid->SetGridCellSize({90, 90});
    // Three cells and two margins take 290 of the 320 in width, two cells and one margin 190 of
    // the 200 in height. That makes 3 x 2 = 6 places, and the seventh element is turned away.
    ASSERT_EQ(grid->GridCapacity(), 6);
    for (int i = 0; i < 7; ++i) grid->AddElement(Create());
    EXPECT_EQ(grid->Elements().size(), 6u);
    // The room is shared out evenly: columns are 320 / 3 wide and rows 100 high. Element 0 is one
    // column left of the middle and 50 up, element 4 is the middle one of the second row.
    EXPECT_TRUE(Approximately(grid->Elements()[0]->Transform().LocalPosition(), {-320.0f / 3, 50, -0.1f}));
    EXPECT_TRUE(Approximately(grid->Elements()[4]->Transform().LocalPosition(), {0, -50, -0.1f}));
}

TEST_F(SlideListTest, TextsAreReadAsTheyWereWritten) {
    Color color = {0.5f, 0.25f, 1};
    EXPECT_EQ(UtilPMGUI::ColorFromString(UtilPMGUI::ColorToString(color)), color);
    // The literal is split because a hex escape takes in every hex digit that follows: "\x1E1"
    // would be a single character. A part that is no number makes the whole colour white.
    EXPECT_EQ(UtilPMGUI::ColorFromString("0.5\x1E"
                                         "x\x1E"
                                         "1"),
              Color::White());
    EXPECT_EQ(UtilPMGUI::Wrap("one two", 7), "one two");
    // The space moves to the next line and counts there, so " Weltr" fills all 6 places. A word
    // that is too long is cut, and wrapped text ends with a line break, whereas text that fits
    // comes back unchanged.
    EXPECT_EQ(UtilPMGUI::Wrap("one two, Weltraumfahrt", 6), "one\n two,\n Weltr\naumfah\nrt\n");
}

} // namespace
} // namespace PM
