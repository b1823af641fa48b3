/*
 * Checks movement from the formulas up: the easing curves as plain functions, tweens that
 * AnimMaster runs by id, and an animation that moves only when it is asked. The fixture writes
 * each end of a tween as a word with its id, such as "stop1", so a test sees in one text how every
 * tween ended and in which order.
 */
#include "pluginmanager/spare/ClockedAnimationPMGUI.h"
#include "pluginmanager/toolkit/AnimMaster.h"
#include "pluginmanager/toolkit/EquationsPMGUI.h"
#include "tests/support/EngineTest.h"

namespace PM {
namespace {

using namespace engine;

class MotionTest : public EngineTest {
protected:
    MotionTest() {
        Note(AnimMaster::stopAnimationEvent, "stop");
        Note(AnimMaster::interruptAnimationEvent, "interrupt");
        Note(AnimMaster::animatedObjectIsNullEvent, "gone");
    }
    void Note(Event<int>& event, std::string what) {
        kept.push_back(event.Add([=, this](int id) { told += what + std::to_string(id) + " "; }));
    }

    std::string told;
    std::vector<Subscription> kept;
};

TEST_F(MotionTest, EachCurveHasItsForm) {
    using E = EquationsPMGUI;
    // The arguments are time, beginning, change and duration. A quarter of the time is the middle
    // of the first half, which covers 4 of the 8: 4 × (1 − 0.5²) = 3.
    EXPECT_FLOAT_EQ(E::EaseOutInQuad(0.25f, 0, 8, 1), 3);
    EXPECT_NEAR(E::EaseInBack(0.5f, 0, 1, 1), -0.0877f, 1e-4f);
    EXPECT_NEAR(E::EaseOutBack(0.5f, 0, 1, 1), 1.0877f, 1e-4f);
    // The exponential ease-in ends a thousandth short of its change. Here it covers only the
    // second half, so 0.1 of 100 is missing from 200.
    EXPECT_FLOAT_EQ(E::EaseOutInExpo(1, 0, 200, 1), 199.9f);
    EXPECT_FLOAT_EQ(E::EaseInExpo(1, 0, 100, 1), 99.9f);
    EXPECT_FLOAT_EQ(E::EaseInOutCubic(0.75f, 0, 100, 1), 93.75f);
    EXPECT_FLOAT_EQ(E::EaseOutBounce(0.5f, 0, 1, 1), 0.765625f);
    // One past the last curve that the loop below visits; such a value gives a zero vector.
    EXPECT_EQ(E::ChangeVector(0.5f, {1, 1, 1}, {1, 1, 1}, 1, EasePMGUI(41)), Vector3());

    // All but the two that fall short lead from the beginning to the end, and none jumps on its way.
    for (int i = 0; i <= 40; ++i) {
        auto ease = EasePMGUI(i);
        bool fallsShort = ease == EasePMGUI::EaseInExpo || ease == EasePMGUI::EaseOutInExpo;
        EXPECT_NEAR(E::ChangeFloat(0, 5, 10, 2, ease), 5, 1e-4f) << i;
        // With a change of 10 a thousandth is 0.01, hence the wider tolerance for these two
        // curves.
        EXPECT_NEAR(E::ChangeFloat(2, 5, 10, 2, ease), 15, fallsShort ? 0.011f : 1e-4f) << i;
        for (int step = 0; step < 1000; ++step) {
            // Steps of 0.002 up to the full 2 seconds; a jump between the pieces of a curve would
            // exceed 0.7.
            float t = float(step) / 500;
            EXPECT_NEAR(E::ChangeFloat(t, 5, 10, 2, ease), E::ChangeFloat(t + 0.002f, 5, 10, 2, ease), 0.7f)
                << i;
        }
    }
}

TEST_F(MotionTest, AnArcTakesItsTimeWhileTheGameStandsStill) {
    Clock::SetTimeScale(0);
    Handle<SceneObject> icon = Create();
    // The direction has length 2, yet the arc rises to 50 and not 100 at half time, so only its
    // direction counts.
    int id = AnimMaster::CurveMove(icon, {}, {100, 0, 0}, 0.8f, 50, {0, 2, 0});
    RunSeconds(0.4);
    EXPECT_NEAR(icon->Transform().Position().x, 50, 3);
    EXPECT_NEAR(icon->Transform().Position().y, 50, 1);
    EXPECT_TRUE(AnimMaster::RoutineStillAlive(id));
    RunSeconds(0.5);
    EXPECT_TRUE(Approximately(icon->Transform().Position(), {100, 0, 0}));
    EXPECT_EQ(told, "stop1 ");
    // The clock is shared state, so its scale is put back.
    Clock::SetTimeScale(1);
}

TEST_F(MotionTest, EachTweenEndsInOneWay) {
    Handle<SceneObject> icon = Create(), dying = Create();
    // Without a duration the target is set and the end told before the call returns, so no frame
    // is needed.
    EXPECT_EQ(AnimMaster::ScaleTo(icon, {2, 2, 2}, 0), 1);
    EXPECT_EQ(told, "stop1 ") << "inside the call";
    EXPECT_EQ(icon->Transform().LocalScale(), Vector3(2, 2, 2));

    int moving = AnimMaster::MoveTo(icon, {100, 0, 0}, 1);
    int orphan = AnimMaster::MoveTo(dying, {100, 0, 0}, 1);
    RunSeconds(0.5);
    AnimMaster::StopRoutine(moving);
    AnimMaster::StopRoutine(orphan);
    EXPECT_FALSE(AnimMaster::RoutineStillAlive(moving));
    // Stopping has already made the tween count as dead, but its end isn't told yet. Because the
    // object vanishes first, "gone3" is told and not "interrupt3".
    dying->DestroyNow();
    RunSeconds(1);
    EXPECT_EQ(told, "stop1 interrupt2 gone3 ");
    EXPECT_NEAR(icon->Transform().Position().x, 50, 3);

    // Turns around the icon's own position, so only the angle changes and the move started next
    // isn't disturbed.
    AnimMaster::RotateTowardsToPoint(icon, {0, 1, 0}, icon->Transform().Position(), 90, 0.33f);
    AnimMaster::MoveTo(icon, {}, 1, 0.3f, true);
    RunSeconds(0.25);
    EXPECT_NEAR(icon->Transform().Position().x, 50, 3) << "it waits first";
    RunSeconds(1);
    EXPECT_EQ(icon->Transform().Position(), Vector3());
    EXPECT_NEAR(icon->Transform().Angles().y, 90, 0.01f);
    EXPECT_EQ(told, "stop1 interrupt2 gone3 stop4 stop5 ");
}

TEST_F(MotionTest, APropertyMovesByItsOwnClock) {
    Handle<SceneObject> icon = Create();
    ClockedAnimationPMGUI motion;
    motion.type = AnimationType::Move;
    motion.animationTime = 1;
    motion.to = {100, 0, 0};
    motion.timeMode = TimeMode::GameTime;
    motion.Start();
    RunSeconds(0.5);
    // The first call comes after half a second and lands near 50 at once: the place follows from
    // the time since Start(), not from the number of calls.
    EXPECT_TRUE(motion.MoveNext(icon->Transform()));
    EXPECT_NEAR(icon->Transform().LocalPosition().x, 50, 3);
    RunSeconds(0.6);
    // At 1.1 seconds the time is over. The last call still sets the exact end before it answers
    // false.
    EXPECT_FALSE(motion.MoveNext(icon->Transform()));
    EXPECT_EQ(icon->Transform().LocalPosition().x, 100);
    motion.Reset(icon->Transform());
    EXPECT_EQ(icon->Transform().LocalPosition().x, 0);
}

} // namespace
} // namespace PM
