/*
 * Feeds made-up recordings and input to replay, controller and encoder components and checks the
 * numbers they end with. Replays are driven by hand: Loaded takes a component through its loading
 * steps in order, then the test calls Simulate itself. The recording travels through a file, so it
 * has to be written before Loaded is called.
 */
#include "engine/base/Files.h"
#include "engine/input/DeviceEvents.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "tests/support/CoreTest.h"
#include "tools/debug/spare/HermiteInterpolationTest.h"
#include "tools/debug/spare/LinearEncoder.h"
#include "tools/debug/spare/LinearInterpolationTest.h"
#include "tools/debug/spare/NetworkingViewRecorder.h"
#include "tools/debug/spare/RecordingFile.h"

namespace Working {

using namespace engine;

namespace {

class ReplayTest : public Nembrio::CoreTest {
protected:
    template <class Replay>
    Handle<Replay> Loaded() {
        Handle<Replay> replay = scenes.Active()->Create("Replay")->Add<Replay>();
        replay->LoadData();
        replay->OptimizeData();
        replay->InitializeSimulation();
        return replay;
    }
};

TEST_F(ReplayTest, AStraightDriveStaysOnItsLine) {
    StartCore();
    // 21 records 0.1 s apart, z growing by 1 each time: that is 10 per second, equal to the
    // velocity given, so position and velocity agree up to z = 20 at 2 s.
    std::vector<SnapshotReplay::Record> drive(21);
    for (std::size_t i = 0; i < drive.size(); ++i) {
        drive[i].sendTimestamp = drive[i].reciveTimestamp = float(i) / 10;
        drive[i].position = {0, 0, float(i)};
        drive[i].velocity = {0, 0, 10};
    }
    Lotmark::Multiplayer::RecordingFile::Save("HermiteData.txt", drive);
    auto hermite = Loaded<HermiteInterpolationTest>();
    auto linear = Loaded<LinearInterpolationTest>();
    for (int step = 0; step < 250; ++step) {
        hermite->Simulate();
        linear->Simulate();
        ASSERT_EQ(hermite->simulatedPosition.x, 0);
        ASSERT_NEAR(linear->simulatedPosition.z, float(step) * 0.2f, 0.01f);
    }
    // The records end at z = 20. Linear is expected to run on, to 49.8 at step 249, but Hermite
    // has to stand at 30.
    EXPECT_NEAR(hermite->simulatedPosition.z, 30, 0.001f);
}

TEST_F(ReplayTest, ADamagedRecordingIsToldOnceAndPlaysNothing) {
    StartCore();
    // Nothing, an empty list, one record, and a second record cut short: none holds two whole
    // records.
    for (const char* text : {"", "[]", R"([{"sendTimestamp":1}])", R"([{"sendTimestamp":1},{"sendTi)"}) {
        ASSERT_TRUE(WriteText(folders.data / "HermiteData.txt", text));
        Expect("The recording");
        auto replay = Loaded<HermiteInterpolationTest>();
        replay->Simulate();
        EXPECT_FALSE(replay->HasData()) << text;
    }
}

TEST_F(ReplayTest, ArrowsPushWhatIsToBeRecorded) {
    Handle<SceneObject> car = scenes.Active()->Create("Car");
    // With gravity the y of the exact comparison below would not stay 0.
    car->Add<RigidBody>()->SetUsesGravity(false);
    car->Add<Lotmark::Multiplayer::NetworkingViewControllerTest>()->force = 2;
    RunFrames();
    DeviceEvents::KeyDown(Key::Right);
    RunFrames();
    DeviceEvents::KeyUp(Key::Right);
    RunFrames(2);
    EXPECT_EQ(car->Get<RigidBody>()->Velocity(), Vector3(2, 0, 0));
}

TEST_F(ReplayTest, TheEncoderCountsARoundEachWay) {
    auto encoder = scenes.Active()->Create("Encoder")->Add<LinearEncoder>();
    for (int levels : {0, 1, 3, 2, 0}) encoder->Calculate(levels & 2, levels & 1);
    EXPECT_EQ(encoder->Counter(), -5); // the very first call counts too
    // The way back has four changes of +1, from -5 to -1; the repeated 0 at the end adds nothing.
    for (int levels : {2, 3, 1, 0, 0}) encoder->Calculate(levels & 2, levels & 1);
    EXPECT_EQ(encoder->Counter(), -1);
}

} // namespace

} // namespace Working
