/*
 * Tests how windows are shared out among canvases and how the layout keeps clear of the edges of
 * unusual screens. The order of windows is read back in two ways: by what a hit in the middle of
 * the screen meets, and by the sorting orders of the canvases. Some tests run under both kinds of
 * hierarchy, while the last one skips the windows and checks the calculation against a table.
 */
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/render/Screen.h"
#include "framework/ui/canvases/CanvasUtility.h"
#include "framework/ui/canvases/SafeAreaStretch.h"
#include "tests/framework/ui/controls/ControlsTest.h"

namespace Nembrio::UI {
namespace {

using engine::Screen;

// Goes into the UI's configuration; a window then asks for the second canvas with
// alternativeCanvas='other'.
constexpr const char* TwoKinds = R"("useCanvasHierarchy": true, "alternativeCanvases": [{"name": "other"}])";

class CanvasesTest : public ControlsTest {
protected:
    // The windows under the middle of the screen, the one in front first.
    static std::string FrontToBack() {
        // Each window adds the last character of its key, so "32" means that the third one opened
        // lies in front of the second.
        std::string keys;
        for (const engine::UiHit& hit : engine::EventDispatcher::Current()->HitsAt({960, 540}))
            keys += hit.object->GetAbove<Window>()->Key().back();
        return keys;
    }
    static std::vector<int> Orders(const std::vector<Handle<Window>>& windows) {
        std::vector<int> orders;
        for (const Handle<Window>& window : windows) orders.push_back(window->Canvas()->SortingOrder());
        return orders;
    }
    static int LiveCanvases() {
        // Canvases that are set aside have the order -1 and are not counted.
        return int(
            std::ranges::count_if(Core::UI()->Camera()->Object().Parent()->GetAllBelow<engine::Canvas>(),
                                  [](const auto& canvas) { return canvas->SortingOrder() >= 0; }));
    }
};

class BothHierarchiesTest : public CanvasesTest, public testing::WithParamInterface<bool> {};
// Bool() gives false first, so index 0 is the run without canvases of their own.
INSTANTIATE_TEST_SUITE_P(, BothHierarchiesTest, testing::Bool(),
                         [](const auto& info) { return info.index ? "Canvases" : "Transforms"; });

TEST_P(BothHierarchiesTest, SafeAreaAndStretchesFollowTheScreen) {
    Screen::SetResolution(2400, 1080, false);
    StartUi(GetParam() ? TwoKinds : "");
    Handle<Window> window = Open("<object name='Ground'><SafeAreaStretch stretchToTheTop='false'/></object>");
    Handle<engine::CanvasScaler> scaler = window->Canvas()->Get<engine::CanvasScaler>();
    auto safe = window->Object().Parent()->Get<engine::RectTransform>();
    engine::RectTransform& ground = window->GetBelow<SafeAreaStretch>()->Rect();
    // The ground reaches 2 units beyond the free strips at the sides and at the bottom. Its top
    // stays at 0 because stretchToTheTop is false.
    auto expectFree = [&](float free) {
        EXPECT_NEAR(scaler->ReferenceResolution().x, 1920 + 2 * free, 0.01);
        EXPECT_LT(Distance(safe->OffsetMin(), {free, 0}), 0.01);
        EXPECT_LT(Distance(safe->OffsetMax(), {-free, 0}), 0.01);
        EXPECT_LT(Distance(safe->Size(), {1920, 1080}), 0.01);
        EXPECT_LT(Distance(ground.OffsetMin(), {-free - 2, -2}), 0.01);
        EXPECT_LT(Distance(ground.OffsetMax(), {free + 2, 0}), 0.01);
        EXPECT_EQ(Core::UI()->IsShrankToSafeArea(), free > 0);
    };
    // At the reference height of 1080 the screen is 2400 wide, 480 more than the 1920 needed,
    // which leaves 240 on each side.
    expectFree(240);
    Screen::SetResolution(1920, 1080, false);
    expectFree(0);
    // Half the size but the same shape as the first screen: doubled to the reference height it is
    // 2400 wide again.
    Screen::SetResolution(1200, 540, false);
    expectFree(240);
}

TEST_P(BothHierarchiesTest, ANewWindowLiesInFrontAlsoWhileAnUnloadedOneLingers) {
    StartUi(GetParam() ? TwoKinds : "");
    Handle<Window> first = Open();
    Open();
    Handle<Window> third = Open();
    third->HideWithoutTransition();
    Core::UI()->UnloadAndUnregisterWindow(first);
    // No frame has run since the first window was unloaded, so it may still be among the others
    // when the third one gets its place.
    third->ShowWithoutTransition();
    RunFrames();
    EXPECT_EQ(FrontToBack(), "32");
}

TEST_F(CanvasesTest, CanvasesSplitAndMergeAsWindowsAreShownClickedAndHidden) {
    StartUi(TwoKinds);
    Handle<Window> first = Open(), other = Open("", "alternativeCanvas='other'"), third = Open();
    // The other kind lies between two windows of the main kind, so these cannot share a canvas and
    // three are needed.
    EXPECT_EQ(Orders({first, other, third}), (std::vector{0, 10, 20}));
    EXPECT_EQ(FrontToBack(), "321");

    // Makes the first window wide enough to be hit at 200, where the others do not reach.
    first->Rect().SetSizeDelta({1600, 800});
    Click({200, 540});
    EXPECT_EQ(FrontToBack(), "132");
    // From back to front it is now other, third, first. The two of the main kind are neighbours
    // and share the canvas at 10.
    EXPECT_EQ(Orders({first, other, third}), (std::vector{10, 0, 10}));

    other->HideWithoutTransition();
    EXPECT_EQ(Orders({first, other, third}), (std::vector{0, -1, 0}));
    EXPECT_EQ(other->Canvas()->Object().Name(), "Canvas - other(inactive)");
    EXPECT_EQ(LiveCanvases(), 1);

    Expect("The canvas nowhere can't be found");
    Expect("The canvas nowhere can't be found");
    // A name that is not configured is logged, here twice, and the window goes to the main canvas.
    EXPECT_EQ(Open("", "alternativeCanvas='nowhere'")->Canvas(), first->Canvas());
}

TEST_F(CanvasesTest, EachModeKeepsItsOwnDistance) {
    struct Case {
        SafeAreaMode mode;
        Vector2 screen;
        engine::Rect safe;
        int cap;
        Vector2 reference; // with the padding
        std::array<float, 4> leftRightTopBottom;
    };
    using enum SafeAreaMode;
    // In the third row 500 pixels stand for 1920 units, so the height is 3840; of the 2760 beyond
    // 1080, half goes to each end, 1380. In the first Hybrid row one pixel is two units: the safe
    // area leaves 100 pixels on the left and 1200 - 1160 = 40 on the right, which gives 200 and
    // 80, and its width of 1060 becomes 2120.
    const Case cases[] = {
        {CanvasConfiguration, {1440, 1080}, {}, 0, {1920, 1080}, {}},
        {CanvasConfiguration, {2400, 1080}, {}, 100, {2400, 1080}, {100, 100, 0, 0}},
        {CanvasConfiguration, {500, 1000}, {}, 0, {1920, 3840}, {0, 0, 1380, 1380}},
        {Disabled, {2400, 1080}, {100, 0, 2200, 1080}, 0, {1920, 1080}, {}},
        {ScreenSafeArea, {1280, 720}, {}, 0, {1280, 720}, {}},
        {ScreenSafeArea, {2400, 1080}, {100, 30, 2250, 1050}, 0, {2250, 1050}, {100, 50, 0, 30}},
        {Hybrid, {1200, 540}, {100, 0, 1060, 540}, 0, {2120, 1080}, {200, 80, 0, 0}},
        {Hybrid, {720, 540}, {}, 0, {1440, 1080}, {}},
    };
    for (const Case& c : cases) {
        // Names the row by its index when a check fails.
        SCOPED_TRACE(&c - cases);
        Screen::SetResolution(int(c.screen.x), int(c.screen.y), false);
        Screen::SetSafeArea(c.safe);
        UIConfigNode node;
        node.safeAreaMode = c.mode;
        node.maximumCanvasSafeAreaOffset = c.cap;
        SafeArea area = CanvasUtility::CalculateSafeArea(node.mainCanvas, node);
        EXPECT_LT(Distance(area.referenceResolution + area.scalerPadding, c.reference), 0.01);
        std::array insets = {area.left, area.right, area.top, area.bottom};
        for (std::size_t i = 0; i < 4; ++i) EXPECT_NEAR(insets[i], c.leftRightTopBottom[i], 0.01);
        // The area counts as shrunk as soon as one of the four insets is not zero.
        EXPECT_EQ(area.isShrank, c.leftRightTopBottom != decltype(insets)());
    }

    UIConfigNode node;
    // Puts the model of the running machine on the list, so that the entry matches wherever the
    // test runs.
    node.safeAreaHorizontalBottomOffsetDevices = {engine::Device::Get<engine::Machine>().Model()};
    EXPECT_EQ(CanvasUtility::CalculateSafeArea(node.mainCanvas, node).bottom, 134);
}

} // namespace
} // namespace Nembrio::UI
