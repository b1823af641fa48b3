/*
 * Follows a towable car from the moment it is parked behind a pickup until it is let go, and
 * checks who owns it on the way. The fixture puts it into a level scene of its own; pressing the
 * key hooks it to the pickup or sets it down, and then its rigid body, scene and place are
 * compared. While it hangs on the hook it has no body of its own. The tests also change the
 * pickup, end the level or destroy the load in between, as a hooked load outlives the vehicle that
 * pulled it.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/scene/NamedValues.h"
#include "engine/ui/Graphic.h"
#include "game/common/GameplayEvents.h"
#include "game/vehicles/towing/TowControllerManager.h"
#include "game/vehicles/towing/TowControllerUI.h"
#include "game/vehicles/towing/TowObject.h"
#include "tests/game/fleet/FleetTest.h"

namespace Lotmark {

namespace {

class TowingTest : public FleetTest {
protected:
    TowingTest() {
        Enter();
        level = scenes.Create("Level");
        Take("pickup");
        towed = Load("Cars/Towable")->Get<Kordyn::TowObject>();
        level->Adopt(towed->Object());
        Park(15);
    }

    void Park(float degrees) {
        // The car stands 5.6 m behind the origin, where the pickup is placed, and is turned by so
        // many degrees against the world, not against the pickup.
        towed->Transform().SetPose({0, 0, -5.6f}, Quaternion::Euler(0, degrees, 0));
        RunSeconds(0.5);
    }
    void PressHook() {
        // Two frames down and two up, so that the press and the release are both seen and the next
        // call counts as a new press.
        DeviceEvents::KeyDown(Key('g'));
        RunFrames(2);
        DeviceEvents::KeyUp(Key('g'));
        RunFrames(2);
    }
    void ExpectOnItsOwn() {
        RunSeconds(2);
        // Ends this helper alone when there is no body; the test that called it goes on.
        ASSERT_TRUE(towed->Rigidbody());
        EXPECT_EQ(towed->Rigidbody()->Mass(), 1450);
        EXPECT_NEAR(towed->Transform().Position().y, 0, 0.03);
        EXPECT_GT(towed->Transform().Up().y, 0.999);
        EXPECT_EQ(&towed->Scene(), level.Get());
        EXPECT_FALSE(Kordyn::TowControllerManager::HookAvailable);
    }
    // Round four corners, with its nose at the hook and its rear wheels rolling on the road.
    void ExpectItFollows() {
        for (int corner = 0; corner < 4; ++corner) {
            SpeedUpTo(40);
            Vector3 heading = body->Transform().Forward();
            driver->wish = {.throttle = 0.2f, .steer = 0.4f};
            DriveUntil([&] { return Angle(heading, body->Transform().Forward()) > 85; });
            Vector3 nose = towed->Transform().ToWorld({0, 0.35f, 2.3f});
            // Both points are fixed to their cars, nose and hook, and may be at most half a metre
            // apart after a bend.
            EXPECT_LT((nose - body->Transform().ToWorld({0, 0.75f, -3.05f})).Length(), 0.5);
            EXPECT_NEAR(towed->leftBackWheel->Position().y, 0.32, 0.06);
        }
        Quaternion before = towed->leftBackWheel->LocalRotation();
        RunFrames();
        // A rolling wheel turns a good deal in one frame: at 20 km/h and a radius of 0.32 m it
        // covers 0.11 m, about 20 degrees. A wheel that is dragged would show none.
        EXPECT_GT(Angle(before * Vector3::Up(), towed->leftBackWheel->LocalRotation() * Vector3::Up()), 10);
        Stop();
        RunSeconds(1);
    }
    Handle<Kordyn::TowController> Hook() const { return vehicle->GetBelow<Kordyn::TowController>(); }
    const Graphic& Button() const { return *scenes.Find<Kordyn::TowControllerUI>()->button; }

    Handle<Scene> level;
    Handle<Kordyn::TowObject> towed;
};

TEST_F(TowingTest, HooksWhatIsLinedUpTowsItAndSetsItDown) {
    // The pickup points to -10 degrees and the car to 15, which is 25 apart and too much to hook.
    // Parked at 5 below, it is 15 apart and can be hooked.
    Take("pickup", {}, Quaternion::Euler(0, -10, 0));
    EXPECT_EQ(Button().Color(), NamedValues::Get<Color>("red"));
    PressHook();
    EXPECT_FALSE(Hook()->IsHooked());

    Park(5);
    EXPECT_EQ(Button().Color(), NamedValues::Get<Color>("green"));
    PressHook();
    RunSeconds(1.5);
    // It now hangs exactly at its parent's origin, and its body has been taken away.
    EXPECT_EQ(towed->Transform().LocalPosition(), Vector3());
    EXPECT_FALSE(towed->Rigidbody());
    ExpectItFollows();

    // ExpectItFollows ends with a stop and a second of rest, so this is a settled position to
    // compare with.
    Vector3 stood = towed->Transform().Position();
    Take("pickup", Position(), body->Rotation());
    ASSERT_TRUE(Hook()->IsHooked());
    EXPECT_LT((towed->Transform().Position() - stood).Length(), 0.2);
    ExpectItFollows();

    // The new pickup is far away, and the load has to come along to it.
    Take("pickup", {500, 0, 0});
    ExpectItFollows();

    PressHook();
    ExpectOnItsOwn();
    SpeedUpTo(30);
    EXPECT_FALSE(Button().Object().IsActive());
}

TEST_F(TowingTest, KeepsItsCandidateWhenSomethingElseLeavesAndMayLetGoAtOnce) {
    Handle<SceneObject> cone = AddBox({0, 1, -2.9f}, {0.1f, 0.1f, 0.1f});
    cone->SetLayer(Layers::Find("Towable"));
    // Kinematic, or the cone would fall out of the hook's reach by itself.
    cone->Add<RigidBody>()->SetKinematic(true);
    RunFrames(3);
    cone->Transform().SetPosition({30, 1, 0});
    RunFrames();
    // The cone was in reach too and has left; that must not clear the car, which is still there.
    EXPECT_EQ(Hook()->Target(), towed);

    PressHook();
    ASSERT_TRUE(Hook()->IsHooked());
    // Pressed while the load may still be on its way to the hook, it must already let go cleanly.
    PressHook();
    ExpectOnItsOwn();
    PressHook();
    EXPECT_TRUE(Hook()->IsHooked());
}

TEST_F(TowingTest, ItStaysInItsLevelWhenThatEndsOrTheNextCarHasNoHook) {
    PressHook();
    RunSeconds(2);
    GameplayEvents::LevelWillUnload.Raise();
    ExpectOnItsOwn();

    PressHook();
    ASSERT_TRUE(Hook()->IsHooked());
    RunSeconds(2);
    // The hatch has no hook to pass the load on to, so it has to return to its level with its body
    // restored.
    Take("hatch");
    ExpectOnItsOwn();
}

TEST_F(TowingTest, ALoadThatIsLostIsForgotten) {
    PressHook();
    // Give and not Take: the game has not started yet, so the load can vanish before the new
    // pickup has it on its hook.
    Give("pickup");
    towed->Object().DestroyNow();
    Expect("[TowController] TowObject is null!");
    RunSeconds(1);
    EXPECT_FALSE(Hook()->IsHooked());
    EXPECT_FALSE(Kordyn::TowControllerManager::HookAvailable);
}

} // namespace

} // namespace Lotmark
