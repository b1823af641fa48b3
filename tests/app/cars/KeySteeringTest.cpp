/*
 * Checks keyboard steering on a long empty strip above the town. A short tap at speed must shift
 * the car sideways without turning it far, and a key held at walking pace must take it round a
 * tight quarter circle. Steering goes in as raw key events, while the throttle is set through the
 * player.
 */
#include "engine/input/DeviceEvents.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {

using namespace engine;

namespace {

using KeySteeringTest = OpenWorldTest;

TEST_F(KeySteeringTest, ATapChangesTheLaneAndAHeldKeyTurnsIntoABay) {
    DriveOff();
    const Vector3 top = {Position().x, 300, Position().z};
    // The upper face lies at y = 300. The strip reaches from z = -700 to 700, so a start at -690
    // leaves nearly 1400 m to roll.
    AddBox(top - Vector3::Up(), {300, 2, 1400})->SetLayer(Layers::Find("Chanks"));
    auto yaw = [] { return ToDegrees(YawOf(Vehicle().Transform().Forward())); };
    auto rollOff = [&](float kmh) {
        Vehicle().PlaceAt(top + Vector3{0, 0, -690}, {});
        player.Wait(0.5);
        player.Set("Throttle", true);
        player.WaitUntil("the speed", [&] { return Vehicle().Body()->Velocity().z > kmh / 3.6f; });
        player.Set("Throttle", false);
    };
    auto steer = [&](double seconds) {
        DeviceEvents::KeyDown(Key::Right);
        player.Wait(seconds);
        DeviceEvents::KeyUp(Key::Right);
    };
    for (std::string car :
         {"hatch", "saloon", "van", "pickup", "bike", "coupe", "taxi", "bus", "police", "truck"}) {
        SCOPED_TRACE(car);
        GameplayState::Instance()->SetMissionCarType(car);
        TakeCar(car);
        rollOff(80);
        steer(0.2);
        player.Wait(2);
        EXPECT_GT(Position().x - top.x, 0.5f);
        EXPECT_LT(Position().x - top.x, 6);
        EXPECT_LT(std::abs(yaw()), 10);

        rollOff(6);
        DeviceEvents::KeyDown(Key::Right);
        float way = 0;
        // The way is summed with at least 0.1 m/s, so a car that stands still also reaches the 40
        // m limit and ends the loop; the check below then fails.
        for (; yaw() < 85 && way < 40; player.Step()) {
            float speed = Vehicle().Body()->Velocity().Length();
            player.Set("Throttle", speed < 1.7f);
            way += std::max(speed, 0.1f) * float(Player::frameTime);
        }
        player.Set("Throttle", false);
        DeviceEvents::KeyUp(Key::Right);
        // Over 85 degrees, 10 m of path means a mean radius of about 6.7 m, and 18 m about 12 m.
        EXPECT_LT(way, car == "bus" || car == "truck" ? 18 : 10); // metres for the quarter circle
    }
}

} // namespace

} // namespace Lotmark
