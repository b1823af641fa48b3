/*
 * Stages one scene at a crossroad and saves four pictures of it: a queue braking at red, a pickup
 * turning left, and two moments after the player has rammed the traffic. Nothing compares the
 * pictures; the test fails only if the scene doesn't come about. The order matters, since the
 * later shots use the cars that the earlier ones put there.
 */
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"
#include "tests/app/traffic/TrafficTest.h"

namespace TrafficSystem {

using namespace engine;

namespace {

// Saves build/play/pictures/traffic: look at them after a change.
class LongTrafficPictures : public TrafficTest {
protected:
    void Save(const std::string& prefix, int quality, bool isNight) {
        DriveOffAlone();
        Quality::Set(quality);
        if (isNight) MakeNight();
        auto hasLeft = [](TrafficLineGroup& lane) {
            return LaneAfter(lane, Direction::Left) && LaneAfter(lane, Direction::Right);
        };
        Lane lane = FindLane([&](TrafficLineGroup& each) {
            return each.points.size() > 9 && !each.crossing->allwaysGreen && hasLeft(each);
        });
        // The lane on the right is not held at red, so its car can turn while the queue stands.
        Lane across = lane->crossing->IncomingGroups(RightOf(lane->incomingSide)).back();
        HoldLight(lane, LightState::Red);
        StandAt(*lane->points.back(), {-2.2f, 0, -48});
        int last = int(lane->points.size()) - 1;
        Put({lane, LaneAfter(*lane, Direction::Left)}, last - 1, Van);
        Put({lane, LaneAfter(*lane, Direction::Right)}, last - 2, Hatch);
        TrafficCar third = Put({lane, LaneAfter(*lane, Direction::Right)}, last - 3, Saloon);
        // Above 1 m/s it is still rolling, so the picture shows it braking and not already at
        // rest.
        player.WaitUntil("its brakes", [&] { return third->WheelBraking() && third->CurrentVelocity() > 1; });
        player.Wait(0.6);
        player.Picture("traffic/" + prefix + "-braking");

        TrafficCar turning =
            Put({across, LaneAfter(*across, Direction::Left)}, int(across->points.size()) - 2, Pickup);
        StandAt(*lane->points.back(), {-3.6f, 0, -12}, 10);
        // Negative angles are to the left, so this waits until the pickup is well into its turn.
        player.WaitUntil("its turn", [&] { return turning->CurrentSteeringAngle() < -10; });
        player.Wait(1.2);
        player.Picture("traffic/" + prefix + "-turn");

        StandAt(*lane->points.back(), {-3, 0, -33}, 20);
        Push(45);
        player.WaitUntil(
            "the crash", [&] { return std::ranges::any_of(Cars(), &TrafficCarBehaviour::Crashed); }, 3);
        // Two pictures, 0.5 s and at least 1 s after the crash, show how the cars move on from it.
        for (const char* name : {"-crash", "-crash-later"}) {
            player.Wait(0.5);
            player.Picture("traffic/" + prefix + name);
        }
    }

private:
    static void MakeNight() {
        SceneLook& look = SceneLook::Active();
        look.sky->Set(PropertyId::Of("_Blend"), 0);
        look.ambientIntensity = 0.24f;
        Light::Sun()->Transform().SetAngles({-40, -50, 0});
    }
};

TEST_F(LongTrafficPictures, HighByDay) {
    Save("high-day", 3, false);
}
TEST_F(LongTrafficPictures, LowestByNight) {
    Save("lowest-night", 0, true);
}

} // namespace

} // namespace TrafficSystem
