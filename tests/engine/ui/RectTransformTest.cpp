/*
 * Places elements under a canvas and compares their sizes, corners and positions with numbers
 * worked out by hand. Geometry is read back straight after a setter, with no frame in between,
 * while size notices and clicks are checked after RunFrames. Sized collects the widths it is told
 * of, so a test can count the notices too.
 */
#include "engine/ui/TextElement.h"
#include "tests/engine/ui/Screens.h"

namespace engine {
namespace {

class RectTransformTest : public ScreenTest {};

TEST_F(RectTransformTest, ACanvasFollowsTheWindow) {
    Handle<CanvasScaler> scaler = canvas->Object().Add<CanvasScaler>();
    // A match of 1 scales by height: 1080 pixels give a scale of 1 and a canvas 2400 wide, 720
    // give 2/3 and a canvas of 1280 / (2/3) = 1920.
    scaler->SetMatch(1);
    Handle<Image> button = Element("Right", {0, 0, 100, 50});
    button->Rect().SetAnchors({1, 0.5f}, {1, 0.5f});
    button->Rect().SetPivot({1, 0.5f});
    button->Rect().SetAnchoredPosition({-20, 0});
    Handle<Noting> noting = button->Object().Add<Noting>();
    Screen::SetResolution(2400, 1080, false);
    EXPECT_EQ(canvas->Rect().Size(), Vector2(2400, 1080));
    Screen::SetResolution(1280, 720, false);
    EXPECT_LT(Distance(canvas->Rect().Size(), {1920, 1080}), 0.01f);
    float right = button->Rect().Corners()[2].x;
    EXPECT_NEAR(right, 1280 - 20 * 2 / 3.0f, 0.01f);
    RunFrames();
    Click({right - 5, 360});
    EXPECT_EQ(noting->notes, "educx");
}

TEST_F(RectTransformTest, AnchorsAndOffsetsGiveTheRectangle) {
    RectTransform& parent = Element("Parent", {300, 300, 200, 100})->Rect();
    RectTransform& rect = *parent.Object().CreateChild("Child")->Add<RectTransform>();
    rect.SetPivot({0, 0});
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsets({10, 20}, {-30, -40});
    EXPECT_EQ(rect.Size(), Vector2(160, 40));
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(10, 20));
    // The upper offset minus the lower one: -30 - 10 and -40 - 20. Added to the parent's 200 x 100
    // it gives 160 x 40.
    EXPECT_EQ(rect.SizeDelta(), Vector2(-40, -60));
    EXPECT_EQ(rect.Corners()[0], Vector3(310, 320, 0));

    parent.SetSize(Axis::Horizontal, 300);
    EXPECT_EQ(rect.Size(), Vector2(260, 40));
    rect.SetLocalPosition({0, 0, 0});
    // The local position counts from the parent's pivot, here its centre, the anchored one from
    // the lower left anchor, so they differ by half of 300 x 100.
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(150, 50));
    rect.SetAnchoredPosition({5, 5});
    EXPECT_EQ(rect.LocalPosition(), Vector3(-145, -45, 0));

    rect.Mirror(Axis::Horizontal);
    EXPECT_EQ(rect.Pivot(), Vector2(1, 0));
    EXPECT_EQ(rect.Corners()[2].x,
              parent.Corners()[2].x - 5); // as far from the right as it was from the left
    Vector3 before = rect.Corners()[0];
    rect.Object().SetParent(&canvas->Object());
    // Since the mirroring the pivot is the lower right corner, 260 from corner 0. It keeps its
    // place in the world under the new parent.
    EXPECT_LT(Distance(rect.Transform::Position(), {before.x + 260, before.y, 0}), 0.01f);
}

class Sized : public UiComponent {
    DESCRIBED(Sized)

public:
    void OnRectSizeChanged() override { sizes.push_back(Rect().Size().x); }
    std::vector<float> sizes;
};
DESCRIBE(Sized) {
    c.Base<UiComponent>();
}

TEST_F(RectTransformTest, ComponentsLearnOfANewSizeOnce) {
    Handle<Image> parent = Element("Parent", {0, 0, 100, 100});
    Handle<Sized> sized = parent->Object().CreateChild("Child")->Add<Sized>();
    sized->Rect().SetAnchors({0, 0}, {1, 1});
    sized->Rect().SetOffsets({}, {});
    RunFrames();
    sized->sizes.clear();
    parent->Rect().SetSize({150, 100});
    parent->Rect().SetSize({200, 100});
    // A move changes no size, and of the two sizes set before the frame just the last is told.
    parent->Rect().SetAnchoredPosition({77, 0});
    RunFrames(2);
    EXPECT_EQ(sized->sizes, std::vector<float>{200});
}

} // namespace
} // namespace engine
