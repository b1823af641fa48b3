/*
 * Drives the snapshot playback with a simulated car whose true path is known, so that smoothness,
 * delay and distance from the path can be measured in numbers. Play advances one step counter that
 * lives on between calls, hands in the latest snapshot and records how far the shown pose moved. A
 * test therefore chains calls to make a steady phase, a dark line or a clock change, and the
 * strides stay continuous across them. The last test leaves this helper aside and raises snapshots
 * at a controller with a real body.
 */
#include "engine/physics/RigidBody.h"
#include "game/multiplayer/cars/NetworkingViewController.h"
#include "tests/support/EngineTest.h"

#include <numeric>

namespace Lotmark::Multiplayer {
namespace {

using namespace engine;
using Snapshot = SnapshotPlayback::Snapshot;

// A car on a level circle of 100 m at 20 m/s, whose snapshots leave ten times a second and take 60 ms.
class PlaybackTest : public EngineTest {
protected:
    static constexpr float radius = 100, speed = 20, step = 0.02f;

    // The circle lies around the origin: at time 0 the car is at (-100, 0, 0) heading along +z,
    // and it turns by 20 / 100 = 0.2 radians a second. Both timestamps carry the clock offset, the
    // pose doesn't.
    Snapshot SnapshotAt(double time) const {
        Snapshot shot;
        shot.rotation = Quaternion::Euler(0, ToDegrees(float(time) * speed / radius), 0);
        shot.position = shot.rotation * Vector3{-radius, 0, 0};
        shot.velocity = shot.rotation * Vector3{0, 0, speed};
        shot.angularVelocity = {0, speed / radius, 0};
        shot.sendTimestamp = float(time + clockOffset);
        shot.reciveTimestamp = shot.sendTimestamp + 0.06f;
        return shot;
    }

    // Answers the metres of each step.
    std::vector<float> Play(double seconds, bool isLineUp = true) {
        std::vector<float> strides;
        for (int end = steps + int(std::lround(seconds / step)); steps < end; ++steps) {
            double now = steps * double(step) + clockOffset;
            // Five steps of 20 ms make the 100 ms between snapshots, and three make the 60 ms of
            // travel: step 8 delivers the snapshot of step 5.
            if (steps % 5 == 3 && isLineUp) last = SnapshotAt((steps - 3) * double(step));
            if (last) playback.BufferData(*last, now); // the view repeats it in each step
            std::optional<SnapshotPlayback::Pose> pose = playback.Step(now, step);
            if (!pose) continue;
            // The first pose has nothing to be measured from, so it adds no stride. Later calls
            // begin with the place left by the one before.
            if (place) strides.push_back(Distance(*place, pose->position));
            place = pose->position;
            furthestOff = std::max(furthestOff, std::abs(place->Length() - radius) + std::abs(place->y));
        }
        return strides;
    }
    double Delay() const { return steps * double(step) + clockOffset - playback.ShownTime(); }

    SnapshotPlayback playback;
    double clockOffset = 1200;
    int steps = 0;
    std::optional<Snapshot> last;
    std::optional<Vector3> place;
    float furthestOff = 0; // metres from the circle
};

TEST_F(PlaybackTest, GlidesThroughAGapOfThreeSnapshots) {
    Play(5);
    // 0.3 seconds are 15 steps, in which three snapshots would have come. The steady stride is 20
    // m/s * 0.02 s = 0.4 m.
    for (auto [seconds, isLineUp] : {std::pair{1.0, true}, {0.3, false}, {2.0, true}}) {
        for (float stride : Play(seconds, isLineUp)) ASSERT_NEAR(stride, 0.4, 0.1);
    }
    EXPECT_LT(furthestOff, 0.15);
    EXPECT_LT(Delay(), 0.26);
}

TEST_F(PlaybackTest, OnADarkLineItFollowsTheBendAndStandsAndThenJumpsOnce) {
    Play(5);
    std::vector<float> dark = Play(3, false);
    // At full speed three seconds would make 60 m, so the car has to stop on the way.
    EXPECT_LT(std::reduce(dark.begin(), dark.end()), 25);
    EXPECT_EQ(dark.back(), 0);
    // Going straight on for 10 m would already end half a metre outside the circle.
    EXPECT_LT(furthestOff, 0.3);
    EXPECT_EQ(std::ranges::count_if(Play(2), [](float stride) { return stride > 0.65f; }), 1);
    EXPECT_LT(Delay(), 0.26);
}

TEST_F(PlaybackTest, GoesOnAfterTheSharedClockWasStartedAnew) {
    Play(5);
    // The shared time falls from 1205 to 1, and for three steps the snapshot stamped 1204.9 is
    // still handed in.
    clockOffset = -4;
    Play(3);
    EXPECT_NEAR(Delay(), 0.15, 0.1);
    EXPECT_NEAR(Play(step).back(), 0.4, 0.05);
    EXPECT_NEAR(playback.AverageDelay(), 0.06, 0.001); // without the samples of the old clock
}

TEST_F(PlaybackTest, HurriesWhileSnapshotsPileUpAndBeginsAnewWhenTheyOverflow) {
    for (auto [waiting, pace] : {std::pair{1, 1.0}, {2, 1.2}, {3, 1.5}}) {
        SnapshotPlayback late;
        // One snapshot more than `waiting` goes in, as the playback starts from the first. With
        // two waiting, a step then advances the shown time by 1.2 * 0.02 = 0.024 s.
        for (int i = 0; i <= waiting; ++i) late.BufferData(SnapshotAt(i * 0.1), clockOffset);
        late.Step(clockOffset + 0.4, step);
        double before = late.ShownTime();
        late.Step(clockOffset + 0.4, step);
        EXPECT_NEAR(late.ShownTime() - before, pace * step, 1e-6) << waiting << " waiting";
    }
    // The loop hands in one more than the buffer takes, and just that last one remains.
    for (int i = 0; i <= SnapshotPlayback::BufferDataSize; ++i)
        playback.BufferData(SnapshotAt(i * 0.1), clockOffset);
    EXPECT_EQ(playback.BufferedCount(), 1);
}

TEST_F(PlaybackTest, WithMinimalLatencyABodyChasesTheNewestSnapshot) {
    Handle<SceneObject> object = Create("Copy");
    Handle<RigidBody> body = object->Add<RigidBody>();
    body->SetKinematic(true);
    auto view = object->Add<Nembrio::Networking::NetworkingView>();
    view->syncMode = Nembrio::Networking::SyncMode::RigidbodyPrediction;
    auto controller = object->Add<NetworkingViewController>();
    controller->view = view;
    controller->interpolation = InterpolationType::MinimalLatency;
    RunFrames();
    controller->SetPositionSynchronized(false);

    Snapshot shot;
    shot.reciveTimestamp = 0.1f;
    // While the position isn't synchronized, a snapshot places the body at once, here at 3. After
    // that each round covers a fifth of the gap: 3 + 5 / 5 = 4, then 4 + 4 / 5 = 4.8.
    for (auto [told, reached] : {std::pair{3.0f, 3.0f}, {8.0f, 4.0f}, {8.0f, 4.8f}}) {
        shot.position.x = told;
        view->setPosition.Raise(shot);
        RunSeconds(0.1);
        EXPECT_NEAR(body->Position().x, reached, 0.01);
    }
    EXPECT_TRUE(controller->PositionSynchronized());
}

} // namespace
} // namespace Lotmark::Multiplayer
