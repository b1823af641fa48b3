/*
 * Checks what a canvas rebuilds and when, how layouts size their children, and how a dropdown is
 * operated through a camera. The tests change elements, run frames so that the updates take place,
 * and then compare sizes or counters. Counting tells how often one mesh was filled,
 * CanvasUpdate::Count how often canvases were built.
 */
#include "engine/ui/CanvasBuilder.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasUpdate.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TextElement.h"
#include "tests/engine/ui/Screens.h"

namespace engine {
namespace {

class CanvasTest : public ScreenTest {};

// Counts how often its mesh is asked for and leaves the filling to Image, so it behaves like any
// other image.
class Counting : public Image {
    DESCRIBED(Counting)

public:
    int fills = 0;

protected:
    void FillMesh(UiMesh& mesh) override {
        ++fills;
        Image::FillMesh(mesh);
    }
};
DESCRIBE(Counting) {
    c.Base<Image>();
}

TEST_F(CanvasTest, MovingAndFadingAParentRebuildsNoMesh) {
    Handle<Image> parent = Element("Parent", {0, 0, 100, 100});
    Handle<Counting> child = parent->Object().CreateChild("Child")->Add<Counting>();
    RunFrames(2);
    EXPECT_EQ(child->fills, 1);
    // Position, angle and opacity of a parent must reach the child without its mesh being filled
    // again, as the mesh is kept in the child's own space.
    parent->Rect().SetAnchoredPosition({300, 200});
    parent->Transform().SetLocalAngles({0, 0, 30});
    parent->Object().Add<CanvasGroup>()->SetOpacity(0.5f);
    RunFrames(2);
    EXPECT_EQ(child->fills, 1);
    child->SetColor(Color::Red());
    // Setting the same colour again before the next frame must not cost a second filling.
    child->SetColor(Color::Red());
    RunFrames(2);
    EXPECT_EQ(child->fills, 2);

    child->Rect().SetPivot({0, 0}); // its mesh lies around the pivot
    RunFrames(2);
    EXPECT_EQ(child->fills, 3);
}

TEST_F(CanvasTest, LayoutsFollowChildrenTextsAndSizes) {
    Handle<Image> frame = Element("Frame", {0, 0, 400, 100});
    Handle<HorizontalLayout> row = frame->Object().Add<HorizontalLayout>();
    row->SetPadding({10, 10, 5, 5});
    row->SetSpacing(20);
    // Children are stretched in height but not in width, so their widths stay the preferred ones.
    row->SetSpreadsChildren(false, true);
    Handle<TextElement> text = frame->Object().CreateChild("Text")->Add<TextElement>();
    text->SetText("Speed");
    Handle<LayoutElement> fixed =
        Element("Fixed", {0, 0, 1, 1}, &frame->Object())->Object().Add<LayoutElement>();
    fixed->SetPreferredSize({50, 20});
    Handle<ContentFit> fit = frame->Object().Add<ContentFit>();
    // Fits the width of the frame to the row's contents and leaves the height at 100.
    fit->SetFits(true, false);
    RunFrames();
    float width = text->PreferredWidth();
    // The height is the frame's 100 less the padding of 5 above and below.
    EXPECT_EQ(text->Rect().Size(), Vector2(width, 90));
    EXPECT_EQ(fixed->Rect().Size(), Vector2(50, 90));
    // The 40 are the padding of 10 on either side and one spacing of 20.
    EXPECT_FLOAT_EQ(frame->Rect().Size().x, width + 50 + 40);
    EXPECT_FLOAT_EQ(fixed->Rect().Corners()[0].x - text->Rect().Corners()[2].x, 20);
    text->SetText("Speed limit");
    RunFrames();
    EXPECT_GT(text->Rect().Size().x, width + 10);
    text->Object().SetActive(false);
    RunFrames();
    // An inactive child takes neither room nor spacing: 10 + 50 + 10 = 70.
    EXPECT_FLOAT_EQ(frame->Rect().Size().x, 70);
    // Now the row no longer sets widths, so the child's own size counts and not its preferred 50:
    // 10 + 80 + 10 = 100.
    row->SetSizesChildren(false, true);
    RunFrames(2);
    fixed->Rect().SetSize(Axis::Horizontal, 80);
    RunFrames();
    EXPECT_FLOAT_EQ(frame->Rect().Size().x, 100);

    frame->Object().SetActive(false);
    Handle<Image> table = Element("Table", {0, 0, 400, 400});
    Handle<GridLayout> grid = table->Object().Add<GridLayout>();
    grid->SetColumns(3);
    grid->SetSpacing({10, 10});
    std::vector<Handle<Image>> cells;
    for (int i = 0; i < 4; ++i) cells.push_back(Element("Cell", {0, 0, 1, 1}, &table->Object()));
    // Moves the first cell to the end. The order is then 1, 2, 3, 0, which puts cell 3 in the
    // third column and cell 0 at the start of the second row.
    cells[0]->Object().SetIndex(3);
    // Lays out at once, so the corners can be read without running a frame.
    LayoutGroup::LayOutNow(table->Rect());
    // Cells are 100 wide and high: the third column starts at 2 * (100 + 10) = 220, and the first
    // row's lower edge is 400 - 100 = 300. The next row lies 110 lower, at 190.
    EXPECT_EQ(cells[3]->Rect().Corners()[0], Vector3(220, 300, 0));
    EXPECT_EQ(cells[0]->Rect().Corners()[0], Vector3(0, 190, 0));
}

// As a camera of its own draws it, which stands anywhere.
TEST_F(CanvasTest, ADropdownBeforeACameraOpensItsListAndChoosesFromIt) {
    // With the fixture's canvas and dispatcher off, the template's own ones have to answer the
    // clicks.
    canvas->Object().SetActive(false);
    dispatcher->Object().SetActive(false);
    Handle<SceneObject> root = Load("UI/Elements");
    Handle<Camera> camera = Create("Ui Camera")->Add<Camera>();
    camera->isOrthographic = true;
    // The plane distance below is 0, so the canvas lies in the camera's own plane. A near plane in
    // front of the camera would cut it away.
    camera->near = -10;
    camera->Transform().SetPosition({100, 50, 20});
    Handle<Canvas> shown = root->Child("Canvas")->Get<Canvas>();
    shown->SetCamera(camera);
    shown->SetPlaneDistance(0);
    shown->SetMode(CanvasMode::Camera);
    Handle<Dropdown> dropdown = root->GetBelow<Dropdown>();
    std::vector<int> told;
    Subscription telling = dropdown->changed.Add([&](int index) { told.push_back(index); });
    RunFrames(2);
    // Goes through the camera to find the place on the screen, and then runs two frames in which
    // the list can open or close.
    auto clickOn = [&](const SceneObject& object) {
        Click(camera->WorldToScreen(object.Transform().Position()).XY());
        RunFrames(2);
    };
    clickOn(dropdown->Object());
    ASSERT_TRUE(dropdown->IsOpen());
    clickOn(*dropdown->Object().FindBelow("Rain"));
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(dropdown->SelectedText(), "Rain");
    EXPECT_EQ(told, std::vector<int>{1});
    clickOn(dropdown->Object());
    Click({5, 5}); // elsewhere
    EXPECT_FALSE(dropdown->IsOpen());
    // A click beside the list closes it without a choice, so nobody is told anything.
    EXPECT_EQ(told.size(), 1u);

    // The first Return opens the list, Up goes from entry 1 to entry 0, and the second Return
    // chooses it.
    for (Key key : {Key::Return, Key::Up, Key::Return}) {
        DeviceEvents::KeyDown(key);
        DeviceEvents::KeyUp(key);
        RunFrames(3);
    }
    EXPECT_EQ(told, (std::vector<int>{1, 0}));
}

TEST_F(CanvasTest, TheTemplateWithEveryElementRests) {
    canvas->Object().SetActive(false);
    dispatcher->Object().SetActive(false);
    Load("UI/Elements");
    // Gives loading and layout time to settle. After that a screen on which nothing changes must
    // not be built again.
    RunFrames(10);
    int builds = CanvasUpdate::Count().builds;
    RunFrames(10);
    EXPECT_EQ(CanvasUpdate::Count().builds, builds);
}

// A sign in the world faces the camera, which turns it in each frame.
TEST_F(CanvasTest, OneThatMovesAsAWholeKeepsItsPictureUntilAPartMoves) {
    Handle<Image> part = Element("Part", {0, 0, 100, 100});
    canvas->SetMode(CanvasMode::World);
    RunFrames(3);
    int builds = CanvasUpdate::Count().builds;
    canvas->Transform().SetLocalAngles({0, 30, 0});
    RunFrames(2);
    EXPECT_EQ(CanvasUpdate::Count().builds, builds);
    part->Rect().SetAnchoredPosition({50, 0});
    RunFrames(2);
    // One move is one build, although two frames have passed.
    EXPECT_EQ(CanvasUpdate::Count().builds, builds + 1);
}

} // namespace
} // namespace engine
