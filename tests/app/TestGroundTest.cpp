/*
 * Loads the test ground beside the running core, finds its car and lets it settle, then drives it
 * through scripted runs. The constructor fills the handles to the car, its body and its wheels,
 * which each test and Launch share. Launch puts the car at the start of a run already rolling, and
 * simulated seconds or frames then carry it on. The tests compare position, speed and grip with
 * what the layout should allow.
 */
#include "game/vehicles/physics/TestGround.h"

#include "engine/input/DeviceEvents.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "tests/support/CoreTest.h"

namespace Kordyn {

using namespace engine;

class TestGroundTest : public Nembrio::CoreTest {
protected:
    TestGroundTest() {
        StartCore();
        Answer<Handle<Scene>> loading = scenes.Load("TestGround", LoadMode::Beside, LoadPriority::High);
        RunUntil([&] { return loading.IsDone(); });
        car = scenes.Find<TestGround>()->Car();
        body = car->Get<RigidBody>();
        wheels = car->Get<Axles>()->allWheels;
        RunSeconds(2);
    }

    // Puts the car there, rolling at this speed.
    void Launch(const Vector3& from, float heading, float speed) {
        // The given height is ignored: the car starts just above its resting height of 0.397,
        // whatever the caller's y.
        body->SetPosition(from.WithY(0.4f));
        body->SetRotation(Quaternion::Euler(0, heading, 0));
        // The heading comes first, because the velocity follows the car's forward direction.
        body->SetVelocity(car->Transform().Forward() * speed);
        body->SetAngularVelocity({});
        // Wheels turn at speed over loaded radius, so they neither slip nor brake at the start. At
        // speed 10 and a radius of 0.32 that is about 31 radians per second.
        for (const Handle<Wheel>& wheel : wheels) wheel->angularVelocity = speed / wheel->radiusLoaded;
    }

    Handle<SceneObject> car;
    Handle<RigidBody> body;
    std::vector<Handle<Wheel>> wheels;
};

TEST_F(TestGroundTest, TheDefaultCarWaitsAtTheStartAndLeavesWithTheScene) {
    EXPECT_NEAR(body->Position().y, 0.397, 0.01);
    for (const Handle<Wheel>& wheel : wheels) {
        EXPECT_FLOAT_EQ(wheel->radius, 0.34f);
        EXPECT_NEAR(wheel->model->Children()[0]->Transform().Position().y, 0.32, 0.005);
    }
    DeviceEvents::KeyDown(Key::Up);
    RunSeconds(9.5);
    // 3.6 turns metres per second into km/h, so about 27.8 per second is wanted after 9.5 seconds
    // of full throttle.
    EXPECT_NEAR(body->Velocity().z * 3.6, 100, 2);
    EXPECT_NEAR(body->Position().x, 0, 0.5);

    scenes.Unload("TestGround");
    RunFrames(2);
    EXPECT_FALSE(car);
}

TEST_F(TestGroundTest, EachObstacleCanBeDrivenOver) {
    struct Way {
        const char* name;
        Vector3 from;
        float length, height, grip;
    };
    // Height is the rise expected above the resting height, and grip the lowest value that the
    // first wheel should meet on the way.
    const Way ways[] = {{"grass", {-35, 0, 10}, 70, 0, 0.6f},
                        {"kerbs", {22, 0, 8}, 40, 0, 1},
                        {"jump", {16, 0, 62}, 40, 1.4f, 1},
                        {"10 %", {36, 0, 20}, 95, 4.1f, 1},
                        {"30 %", {50, 0, 42}, 95, 4.1f, 1}};
    DeviceEvents::GamepadAxis("righttrigger", 0.4f);
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        Launch(way.from, 0, 10);
        float height = 0, grip = 1;
        // The limit of 750 frames ends the run of a car that is stuck, and the check after the
        // loop then fails. On the grass the goal is z = 10 + 70 = 80.
        for (int i = 0; i < 750 && body->Position().z < way.from.z + way.length; ++i) {
            RunFrames();
            height = std::max(height, body->Position().y - 0.397f);
            grip = std::min(grip, wheels[0]->gripMaterial);
        }
        EXPECT_GE(body->Position().z, way.from.z + way.length);
        EXPECT_NEAR(height, way.height, 0.7);
        EXPECT_EQ(grip, way.grip);
        // Past the end of the way the wheel must be back on full grip, so the grass has to stop
        // before z = 80.
        EXPECT_EQ(wheels[0]->gripMaterial, 1);
        // An upward part of 0.95 allows a tilt of about 18 degrees.
        EXPECT_GT(car->Transform().Up().y, 0.95);
    }
}

TEST_F(TestGroundTest, PropsStandUntilTheyAreHit) {
    Handle<RigidBody> top = scenes.FindObject("Crates")->GetAllBelow<RigidBody>().back();
    RunSeconds(3);
    Vector3 place = top->Position();
    EXPECT_NEAR(place.y, 2.4, 0.05);
    EXPECT_TRUE(top->IsAsleep());
    // From 12 away at speed 20 the car reaches the crates after about 0.6 seconds, half of the
    // time that follows.
    Launch(place - Vector3{0, 0, 12}, 0, 20);
    RunSeconds(1.2);
    EXPECT_GT(body->Velocity().z, 10);
    RunSeconds(4);
    EXPECT_LT(top->Position().y, place.y - 0.8) << "it has fallen by a crate at least";
}

TEST_F(TestGroundTest, NothingLeadsThroughTheWallOrOffTheField) {
    struct Crash {
        Vector3 from;
        float heading;
        Box within;
    };
    const Box field = Box::FromMinMax({-150, 0, -200}, {150, 30, 1800});
    // At 47 the car would cover 188 in four seconds. From z = 130 that leads to 318, far beyond
    // the first box's end at 150, so only a wall can keep it inside. The boxes begin at y = 0, so
    // falling through the ground fails too.
    const Crash crashes[] = {{{26, 0, 130}, 0, Box::FromMinMax({0, 0, 50}, {50, 30, 150})},
                             {{130, 0, 300}, 90, field},
                             {{-130, 0, 100}, -70, field},
                             {{130, 0, 1780}, 45, field},
                             {{50, 0, -180}, 180, field}};
    for (const Crash& crash : crashes) {
        Launch(crash.from, crash.heading, 47);
        RunSeconds(4);
        EXPECT_TRUE(crash.within.Contains(body->Position())) << crash.heading;
    }
}

} // namespace Kordyn
