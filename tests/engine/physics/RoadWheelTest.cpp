/*
 * Puts cars on four sprung wheels and checks that they rest, drive, steer, brake and hold on a
 * slope, and that wheels ignore what they should. Car builds the body with its wheels and leaves
 * those in the shared list, through which the tests set torques and steering. One test runs the
 * same traffic in two processes and compares the poses as text.
 */
#include "engine/physics/RoadWheel.h"
#include "engine/base/Files.h"
#include "tests/engine/physics/PhysicsTest.h"

#include <sys/wait.h>
#include <unistd.h>

namespace {

using namespace engine;

class RoadWheelTest : public PhysicsTest {
protected:
    Handle<RigidBody> Car(const Vector3& position, const Quaternion& rotation = {}) {
        Handle<SceneObject> object = At(position, "Car");
        object->Transform().SetRotation(rotation);
        Handle<BoxCollider> box = object->Add<BoxCollider>();
        box->SetSize({1.6f, 0.6f, 4});
        // Raised so that the underside is 0.1 m above the object's origin, the height at which the
        // wheels are mounted.
        box->SetCentre({0, 0.4f, 0});
        Handle<RigidBody> body = object->Add<RigidBody>();
        body->SetMass(1200);
        body->SetDrag(0.1f);
        // The list holds the wheels of the newest car only: 0 and 1 in front, 2 and 3 behind.
        wheels.clear();
        for (Vector3 place :
             {Vector3{-0.75f, 0, 1.3f}, {0.75f, 0, 1.3f}, {-0.75f, 0, -1.3f}, {0.75f, 0, -1.3f}}) {
            Handle<SceneObject> wheel = object->CreateChild("Wheel");
            wheel->Transform().SetLocalPosition(place);
            wheels.push_back(wheel->Add<RoadWheel>());
        }
        return body;
    }
    void Brake(float torque) {
        for (const Handle<RoadWheel>& wheel : wheels) wheel->SetBrakeTorque(torque);
    }
    std::vector<Handle<RoadWheel>> wheels;
};

TEST_F(RoadWheelTest, ACarRestsDrivesSteersAndBrakes) {
    Ground();
    Handle<RigidBody> car = Car({0, 0.5f, 0});
    Brake(1000);
    RunSeconds(4);
    EXPECT_TRUE(car->IsAsleep());
    for (const Handle<RoadWheel>& wheel : wheels) {
        ASSERT_TRUE(wheel->IsOnGround());
        // How far the wheel hangs down: the way from its mount to the ground, less the radius.
        // What is left of the travel is how far the car's weight presses the spring in.
        float out = -wheel->Transform().ToLocal(wheel->ContactPoint()).y - wheel->Radius();
        EXPECT_NEAR(wheel->SuspensionDistance() - out, 0.098f, 0.01f);
    }

    Brake(0);
    // Changing the brake has to wake the car, or the motor torque would act on a sleeping body.
    EXPECT_FALSE(car->IsAsleep());
    wheels[2]->SetMotorTorque(600);
    wheels[3]->SetMotorTorque(600);
    RunSeconds(3);
    EXPECT_NEAR(car->Velocity().z, 7.4f, 0.3f);

    wheels[0]->SetSteerAngle(10);
    wheels[1]->SetSteerAngle(10);
    RunSeconds(1);
    EXPECT_GT(car->Velocity().x, 1);
    EXPECT_GT(car->Rotation().Angles().y, 10);

    wheels[2]->SetMotorTorque(0);
    wheels[3]->SetMotorTorque(0);
    Brake(4000);
    RunSeconds(2);
    EXPECT_LT(car->Velocity().Length(), 0.05f);
}

TEST_F(RoadWheelTest, ABrakedCarStandsOnASlope) {
    // A rise of 1 in 10, about 5.7 degrees.
    Quaternion slope = Quaternion::Euler(ToDegrees(std::atan(0.1f)), 0, 0);
    Box({}, {100, 1, 100})->Transform().SetRotation(slope);
    Handle<RigidBody> car = Car(slope * Vector3{0, 0.95f, 0}, slope);
    Brake(4000);
    RunSeconds(1);
    // Taken after one second, so that settling on the springs does not count as creeping.
    Vector3 start = car->Position();
    RunSeconds(10);
    EXPECT_LT(Distance(car->Position(), start), 0.01f);
    Brake(0);
    RunSeconds(2);
    EXPECT_GT(Distance(car->Position(), start), 1);
}

TEST_F(RoadWheelTest, WheelsPassThroughBodiesWithoutCollisions) {
    Ground();
    Handle<RigidBody> parked = Body({0, 0, 0}, {3, 0.4f, 6}, 1000);
    parked->SetKinematic(true);
    parked->SetCollisions(false);
    Car({0, 0.5f, 0});
    RunSeconds(1);
    // The parked box reaches up to 0.2, so a wheel that stood on it would report that height and
    // not the ground's 0.
    EXPECT_NEAR(wheels[0]->ContactPoint().y, 0, 0.001f);
}

TEST_F(RoadWheelTest, TrafficThatStartsAlikeEndsAlike) {
    Ground();
    auto run = [this] {
        std::vector<Handle<RigidBody>> bodies;
        for (int i = 0; i < 20; ++i) {
            bodies.push_back(Car({float(i % 5) * 6, 0.5f, float(i / 5) * 9}));
            // Car has just refilled the list, so these are the wheels of the car made in this
            // round. Each car steers differently, from 10 to 29 degrees.
            wheels[0]->SetSteerAngle(float(10 + i));
            wheels[1]->SetSteerAngle(float(10 + i));
            wheels[2]->SetMotorTorque(300);
        }
        for (int i = 0; i < 100; ++i)
            bodies.push_back(Body({float(i % 10) * 3, 4, float(i / 10) * 3.5f}, {0.5f, 0.5f, 0.5f}, 20));
        RunSeconds(60);
        std::string poses;
        for (const Handle<RigidBody>& body : bodies) {
            poses += Value::Of(body->Position()).ToText() + " " + Value::Of(body->Rotation()).ToText() + "\n";
        }
        return poses;
    };
    Path file = folders.data / "poses";
    // Forked before either run, so both processes start from the same world.
    pid_t other = fork();
    if (other == 0) {
        std::vector<std::string> litter; // so that everything lies at other addresses
        for (std::size_t i = 0; i < 1000; ++i) litter.emplace_back(i * 7, ' ');
        // Frees every third string and leaves holes of many sizes. The child's later objects then
        // lie elsewhere, and a result that depends on the order of addresses would differ.
        // Swapping is used because clearing a string may keep its memory.
        for (std::size_t i = 0; i < 1000; i += 3) std::string().swap(litter[i]);
        WriteText(file, run());
        // Ends the child here, without returning into the test runner or running its exit
        // handlers.
        _exit(0);
    }
    std::string poses = run();
    // The file is complete only once the child has ended.
    waitpid(other, nullptr, 0);
    EXPECT_TRUE(ReadText(file) == poses);
}

TEST_F(RoadWheelTest, SwitchedOffWheelsCarryNothing) {
    Ground();
    Handle<RigidBody> car = Car({0, 0.5f, 0});
    for (const Handle<RoadWheel>& wheel : wheels) wheel->SetEnabled(false);
    RunSeconds(2);
    // Without wheels the car comes down on its box, whose underside is 0.1 above the origin, so
    // the origin ends below the ground.
    EXPECT_LT(car->Position().y, 0);
    EXPECT_FALSE(wheels[0]->IsOnGround());
}

} // namespace
