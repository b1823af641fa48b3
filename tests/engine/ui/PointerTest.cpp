/*
 * Checks which elements pointers, fingers and arrow keys reach. Noting writes a letter for each
 * event it gets, and the tests compare the sequence: a plain click reads "educx", for entering,
 * pressing, releasing, clicking and leaving. The cases put controls under lists, groups, masks and
 * a mirrored canvas in the world, and Recording notes the states a Selectable shows.
 */
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "tests/engine/ui/Screens.h"

namespace engine {

// Stands outside the unnamed namespace, because other tests use Noting too, and in a single source
// file, because it may be defined only once.
DESCRIBE(Noting) {
    c.Base<UiComponent, EventHandler>();
}

namespace {

class PointerTest : public ScreenTest {
protected:
    // Makes an element that notes its events; without a parent it is placed as Element does by
    // default.
    Handle<Noting> Control(std::string name, const Rect& area, Handle<SceneObject> parent = nullptr) {
        return Element(name, area, parent)->Object().Add<Noting>();
    }
};

TEST_F(PointerTest, APressedPointerSlidesFromOneControlToTheNext) {
    Handle<Noting> first = Control("First", {0, 0, 100, 100});
    Handle<Noting> second = Control("Second", {100, 0, 100, 100});
    RunFrames();
    for (float x : {10.0f, 90.0f, 110.0f, 190.0f, 300.0f}) Move({x, 50});
    EXPECT_EQ(first->notes + second->notes, ""); // a mouse that only passes
    Press({50, 50});
    EXPECT_EQ(first->notes, "ed");
    // Sliding on with the button held lets the second control be entered but not pressed, so it
    // gets "e" without a "d".
    Move({150, 50});
    EXPECT_EQ(first->notes, "edx");
    EXPECT_EQ(second->notes, "e");
    Move({300, 50});
    Release({300, 50});
    // The release goes to the control where the press began, although the pointer is elsewhere by
    // then. There is no "c", as it was not released over it.
    EXPECT_EQ(first->notes, "edxu");
    EXPECT_EQ(second->notes, "ex");
}

TEST_F(PointerTest, AListScrollsBeyondTheThresholdAndItsControlsClickWithinIt) {
    Handle<Image> frame = Element("List", {0, 0, 200, 200});
    Handle<ScrollView> list = frame->Object().Add<ScrollView>();
    // Reaches from -400 to 200 with its upper end at that of the frame, so its middle is at -100.
    // The item fills the upper third and thereby the visible part.
    Handle<Image> content = Element("Content", {0, -400, 200, 600}, &frame->Object());
    list->SetContent(&content->Rect());
    list->SetHorizontal(false);
    Handle<Noting> control = Control("Item", {0, 400, 200, 200}, &content->Object());
    RunFrames();
    EXPECT_EQ(list->NormalizedPosition().y, 1);

    auto drag = [&](float way) {
        // Each drag starts with empty notes, so that the returned ones belong to it alone.
        control->notes.clear();
        Press({100, 100});
        Move({100, 100 + way / 2});
        Move({100, 100 + way});
        Release({100, 100 + way});
        return control->notes;
    };
    // Below the threshold the pointer may tremble: the press stays a click and the list does not
    // move.
    EXPECT_EQ(drag(9), "educx");
    EXPECT_EQ(content->Rect().AnchoredPosition().y, -100);
    // Beyond the threshold the press turns into a drag, and the click is left out.
    EXPECT_EQ(drag(11), "edux");
    // The threshold of 10 is taken off the way: 11 - 10 = 1, from -100 to -99.
    EXPECT_NEAR(content->Rect().AnchoredPosition().y, -99, 0.5f); // glides a little further
    // The higher threshold applies while "held" lives, so a way of 40 is still a click.
    auto held = dispatcher->HoldDragThreshold(50);
    EXPECT_EQ(drag(40), "educx");

    // The release comes from outside too, and the view then leaves the mouse alone.
    held.reset();
    // Without this the view would glide on after the release and blur the comparison of places.
    list->SetGlides(false);
    Press({100, 100});
    Move({100, 150});
    Release({-50, 5000});
    RunSeconds(1);
    float place = content->Rect().AnchoredPosition().y;
    Move({100, 20});
    Move({100, 190});
    EXPECT_EQ(content->Rect().AnchoredPosition().y, place);
    // The release far above pulled the content to its other end, and no further: 1 was the start,
    // 0 is the end.
    EXPECT_EQ(list->NormalizedPosition().y, 0);

    content->Rect().SetAnchoredPosition({100, 0}); // others may move a view at rest
    RunSeconds(0.5);
    EXPECT_EQ(content->Rect().AnchoredPosition(), Vector2(100, 0));
}

TEST_F(PointerTest, AShortTapIsOneClickAtTenFramesASecond) {
    Handle<Noting> control = Control("Button", {0, 0, 100, 100});
    RunFrames();
    // Down and up arrive before any frame has run, so both fall into one long frame. Neither may
    // get lost or count twice.
    DeviceEvents::FingerDown(99, {50, 50});
    DeviceEvents::FingerUp(99, {50, 50});
    RunFrames(3, 0.1);
    EXPECT_EQ(control->notes, "educx");

    Click({50, 50});
    EXPECT_TRUE(dispatcher->IsOverUi()); // still in the frame of the release
}

TEST_F(PointerTest, GroupsMasksAndNewcomersTakeNoPress) {
    Handle<Noting> behind = Control("Behind", {0, 0, 100, 100});
    Handle<Noting> front = Control("Front", {0, 0, 100, 100});
    Handle<CanvasGroup> group = front->Object().Add<CanvasGroup>();
    // The front control lies over the other one but lets the pointer through, so the click reaches
    // the one behind.
    group->SetBlocksRaycasts(false);
    RunFrames();
    Click({50, 50});
    EXPECT_EQ(front->notes, "");
    // Takes the notes and empties them in one step, ready for the next check.
    EXPECT_EQ(std::exchange(behind->notes, ""), "educx");

    group->SetBlocksRaycasts(true);
    front->Object().Add<RectMask>();
    // Reaches from 60 to 160, while the mask of its parent ends at 100. The click at 150 hits the
    // rectangle but not its visible part.
    Handle<Noting> cut = Control("Cut", {60, 0, 100, 100}, &front->Object());
    RunFrames();
    Click({150, 50}); // outside the mask
    EXPECT_EQ(cut->notes, "");
    front->Object().SetActive(false);
    // The front control is off at this moment, so the press belongs to what lies behind it.
    Press({50, 50});
    front->Object().SetActive(true); // under a resting finger
    Move({52, 50});
    EXPECT_EQ(front->notes, "");
    Release({52, 50});
    // A fresh press does reach the control that came back.
    Click({50, 50});
    EXPECT_EQ(front->notes, "educx");
}

class Recording : public Selectable {
    DESCRIBED(Recording)

public:
    std::string notes;

protected:
    // Notes the number of the state and lets the base class show it, so that colours still change.
    void ShowState(SelectionState state, bool atOnce) override {
        notes += std::to_string(int(state));
        Selectable::ShowState(state, atOnce);
    }
};
DESCRIBE(Recording) {
    c.Base<Selectable>();
}

TEST_F(PointerTest, ASelectableShowsItsStates) {
    Handle<Recording> left = Element("Left", {0, 0, 100, 100})->Object().Add<Recording>();
    Handle<Recording> right = Element("Right", {200, 0, 100, 100})->Object().Add<Recording>();
    RunFrames();
    // The state is shown once at the start, before a pointer has come near.
    EXPECT_EQ(std::exchange(left->notes, ""), "0");
    Move({50, 50});
    EXPECT_EQ(left->State(), SelectionState::Highlighted);
    Press({50, 50});
    EXPECT_EQ(left->State(), SelectionState::Pressed);
    // The colour fades over to that of the pressed state; after this time it must have arrived.
    RunSeconds(0.2);
    EXPECT_NEAR(left->TargetGraphic()->Fade().r, left->Colors().pressed.r, 0.01f);
    Release({50, 50});
    // After the release the control stays selected, and the arrow key below starts from it.
    EXPECT_EQ(left->State(), SelectionState::Selected);
    DeviceEvents::KeyDown(Key::Right);
    RunFrames();
    EXPECT_EQ(right->State(), SelectionState::Selected);
    Click({1000, 1000}); // elsewhere
    EXPECT_EQ(dispatcher->Selected(), nullptr);
    left->SetInteractable(false);
    EXPECT_EQ(left->State(), SelectionState::Disabled);
    // The control's own switch gave Disabled at once. A group's switch takes the interaction away
    // too, but with no frame run in between the state still reads Normal.
    right->Object().Add<CanvasGroup>()->SetInteractable(false);
    EXPECT_FALSE(right->IsInteractable());
    EXPECT_EQ(right->State(), SelectionState::Normal);
}

// As from a tab to the slider below, whose middle lies far to the side.
TEST_F(PointerTest, AnArrowGoesToTheWideControlNextToItNotToASmallOneFartherOn) {
    Handle<Recording> tab = Element("Tab", {400, 900, 200, 60})->Object().Add<Recording>();
    Handle<Recording> slider = Element("Slider", {560, 800, 500, 40})->Object().Add<Recording>();
    Element("Button", {420, 400, 100, 40})->Object().Add<Recording>();
    RunFrames();
    // Tab and slider overlap in width from 560 to 600 and are 60 apart. The slider's middle is 310
    // to the side, the button's only 30, but the button lies 460 below the tab: a search by the
    // middle alone could prefer it.
    EXPECT_EQ(tab->FindDown(), slider);
}

TEST_F(PointerTest, ACanvasInTheWorldTakesClicksWhereItIsSeenAlsoMirrored) {
    canvas->Object().SetActive(false);
    Handle<Camera> camera = Create("Camera")->Add<Camera>();
    camera->Object().SetTag("MainCamera");
    Handle<Canvas> board = Create("Board")->Add<Canvas>();
    board->SetMode(CanvasMode::World);
    board->Object().Add<GraphicRaycaster>();
    // World units: the board is 4 wide, and the control takes its rightmost quarter.
    board->Rect().SetSizeDelta({4, 2});
    board->Transform().SetPosition({0, 0, 5});
    Handle<Noting> right = Control("Right", {3, 0, 1, 2}, &board->Object());
    for (float side : {1.0f, -1.0f}) {
        // The camera's picture and the board are mirrored together.
        camera->SetProjectionFactor(Matrix4::Scale({side, 1, 1}));
        // The two mirrorings cancel out on the screen, so the control must be seen, and hit, in
        // the right half both times: beyond 960 of 1920.
        board->Transform().SetLocalScale({side, 1, 1});
        RunFrames();
        Vector3 seen = camera->WorldToScreen(right->Transform().Position());
        EXPECT_GT(seen.x, 960);
        Click(seen.XY());
        EXPECT_EQ(std::exchange(right->notes, ""), "educx") << side;
    }
}

} // namespace
} // namespace engine
