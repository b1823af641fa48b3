#include "engine/input/DeviceEvents.h"
#include "tests/support/EngineTest.h"

namespace engine {
namespace {

class InputTest : public EngineTest {};

TEST_F(InputTest, ATapShorterThanAFrameIsDownForOne) {
    DeviceEvents::MouseDown(MouseButton::Left, {100, 50});
    DeviceEvents::MouseUp(MouseButton::Left, {104, 50});
    DeviceEvents::KeyDown(Key::Space);
    DeviceEvents::KeyUp(Key::Space);
    RunFrames(1, 0.1);
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
    EXPECT_EQ(input.Touches()[0].position, Vector2(100, 50));
    EXPECT_TRUE(input.WentDown(Key::Space) && input.IsHeld(Key::Space) && !input.WentUp(Key::Space));
    EXPECT_TRUE(input.IsPressedAnywhere());
    RunFrames(1, 0.1);
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Ended);
    EXPECT_EQ(input.Touches()[0].movement, Vector2(4, 0));
    EXPECT_TRUE(input.WentUp(Key::Space) && !input.IsHeld(Key::Space) && !input.WentDown(Key::Space));
    EXPECT_TRUE(input.WentUp(MouseButton::Left));
    RunFrames(1, 0.1);
    EXPECT_TRUE(input.Touches().empty());
    EXPECT_FALSE(input.WentUp(Key::Space));
}

TEST_F(InputTest, FingersKeepTheirSmallNumbers) {
    DeviceEvents::FingerDown(5'000'000'000, {1, 1});
    DeviceEvents::FingerDown(7, {2, 2});
    RunFrames();
    DeviceEvents::FingerUp(5'000'000'000, {1, 1});
    DeviceEvents::FingerMove(7, {12, 2});
    DeviceEvents::FingerDown(8, {3, 3});
    RunFrames();
    ASSERT_EQ(input.Touches().size(), 3u);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Ended);
    EXPECT_EQ(input.Touches()[1].phase, TouchPhase::Moved);
    EXPECT_EQ(input.Touches()[2].id, 2); // 0 has only just ended
    DeviceEvents::FingerDown(9, {4, 4});
    RunFrames();
    ASSERT_EQ(input.Touches().size(), 3u);
    EXPECT_EQ(input.Touches()[2].id, 0);

    input.SetMultiTouch(false);
    DeviceEvents::FocusLost();
    RunFrames();
    for (const Touch& touch : input.Touches()) EXPECT_EQ(touch.phase, TouchPhase::Cancelled);
    RunFrames();
    DeviceEvents::FingerDown(1, {1, 1});
    DeviceEvents::FingerDown(2, {2, 2});
    RunFrames();
    EXPECT_EQ(input.Touches().size(), 1u);
}

TEST_F(InputTest, KeysBelongToTheTextWhileItIsEdited) {
    input.SetCompositionMode(CompositionMode::On);
    RunFrames();
    DeviceEvents::KeyDown(Key('d'));
    DeviceEvents::Text("d");
    DeviceEvents::KeyDown(Key::Space);
    DeviceEvents::Text(" ");
    DeviceEvents::KeyDown(Key::Escape);
    DeviceEvents::KeyDown(Key::F12);
    RunFrames();
    EXPECT_TRUE(input.WentDown(Key::F12)); // it writes nothing
    const std::vector<TypedKey> expected = {{Key('d'), {}, 0},    {Key::None, {}, 'd'}, {Key::Space, {}, 0},
                                            {Key::None, {}, ' '}, {Key::Escape, {}, 0}, {Key::F12, {}, 0}};
    EXPECT_TRUE(std::ranges::equal(input.TypedKeys(), expected));
    input.SetCompositionMode(CompositionMode::Automatic); // the Escape ended it
    auto nothing = [] {
        return !input.WentDown(Key('d')) && !input.WentDown(Key::Space) && !input.WentDown(Key::Escape) &&
               !input.WentUp(Key::Escape) && !input.IsHeld(Key::Escape) && input.Axis("Horizontal") == 0;
    };
    EXPECT_TRUE(nothing());
    RunFrames();
    EXPECT_TRUE(nothing());
    DeviceEvents::KeyUp(Key::Escape);
    RunFrames();
    EXPECT_TRUE(nothing());
    DeviceEvents::KeyDown(Key::Escape);
    RunFrames();
    EXPECT_TRUE(input.WentDown(Key::Escape));
}

TEST_F(InputTest, OfTwoGamepadsTheOnePushedFurthestCounts) {
    constexpr int held = 3, drifting = 4;
    DeviceEvents::GamepadAxis("righttrigger", 1, held);
    DeviceEvents::GamepadAxis("leftx", -1, held);
    DeviceEvents::GamepadAxis("leftx", 0.04f, drifting);
    DeviceEvents::GamepadAxis("righttrigger", 0.04f, drifting);
    DeviceEvents::GamepadAxis("righttrigger", 0, drifting);
    RunFrames();
    EXPECT_EQ(input.Axis("Throttle"), 1);
    EXPECT_EQ(input.Axis("Horizontal"), -1);
    DeviceEvents::GamepadGone(drifting);
    RunFrames();
    EXPECT_EQ(input.Axis("Throttle"), 1);
    DeviceEvents::GamepadGone(held);
    RunFrames();
    EXPECT_EQ(input.Axis("Throttle"), 0);
}

TEST_F(InputTest, NamesStandForKeysAndGamepads) {
    DeviceEvents::KeyDown(Key('a'));
    DeviceEvents::KeyDown(Key('e'));
    DeviceEvents::GamepadAxis("righttrigger", 1);
    RunFrames();
    EXPECT_EQ(input.Axis("Horizontal"), -1);
    EXPECT_EQ(input.Axis("Throttle"), 1);
    EXPECT_TRUE(input.ButtonWentDown("ShiftUp") && input.IsButtonHeld("ShiftUp"));
    DeviceEvents::KeyDown(Key('d')); // against the other one
    DeviceEvents::KeyUp(Key('e'));
    DeviceEvents::GamepadGone();
    RunFrames();
    EXPECT_EQ(input.Axis("Horizontal"), 0);
    EXPECT_EQ(input.Axis("Throttle"), 0);
    EXPECT_TRUE(input.ButtonWentUp("ShiftUp"));
    Expect("has no Turbo");
    EXPECT_EQ(input.Axis("Turbo") + input.Axis("Turbo"), 0);
}

} // namespace
} // namespace engine
