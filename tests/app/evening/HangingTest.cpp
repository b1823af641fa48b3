/*
 * Drives cars against the low things near the traffic lanes and fails if one of them cannot get
 * away again, then checks that a bus climbs a kerb backwards from a standstill. At each stop
 * NewThings picks obstacles that are not yet used up, StandBefore places the car in front of one,
 * and after the impact GetsAway works the pedals and the wheel until the car is free or all its
 * shunts are spent.
 */
#include "engine/physics/Queries.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/triggers/StayInsideTrigger.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// Runs into every kind of low thing that stands in the town, from all sides, and then wants to leave.
class LongHanging : public OpenWorldTest, public testing::WithParamInterface<const char*> {
protected:
    static constexpr float runUp = 6;    // metres before the nose
    static constexpr int triesEach = 12; // of a kind

    // Nearby, and not so often tried.
    std::vector<std::pair<std::string, Vector3>> NewThings() {
        std::vector<std::pair<std::string, Vector3>> found;
        for (const Handle<Collider>& collider : scenes.FindAll<Collider>()) {
            const Box bounds = collider->Bounds();
            // Low means between 0.1 and 1.4 m high, and a trigger cannot hold a car.
            if (collider->IsTrigger() || bounds.size.y > 1.4f || bounds.size.y < 0.1f) continue;
            // The player's car has colliders of its own that would fit the measures, so everything
            // below its parent is left out.
            if (collider->Object().IsBelow(*Vehicle().Object().Parent())) continue;
            static const LayerMask things = LayerMask::Of({"Default", "IgnoreVehicleCollisions", "Posts"});
            if (!things.Contains(collider->Object().Layer())) continue;
            if (Distance(bounds.centre, Position()) > 60) continue;
            const std::string name = collider->Object().Name();
            // The number is tested first, so a thing refused for it leaves no mark in places.
            // Centres are cut to whole metres, so two colliders at 12.2 and 12.9 on both axes
            // count as one place.
            if (tried[name] >= triesEach ||
                !places.insert({int(bounds.centre.x), int(bounds.centre.z)}).second)
                continue;
            ++tried[name];
            found.emplace_back(name, bounds.centre);
        }
        return found;
    }
    bool StandBefore(const Vector3& thing, float heading) {
        const GroundPose goal{thing, ToRadians(heading)};
        const CarMeasures measures(Vehicle().Object());
        // Goes back from the thing by the run-up, half the car's length and the offset of its
        // middle, so that the nose stands six metres short of the thing's centre.
        GroundPose start = goal.After(-runUp - measures.halfSize.z - measures.middle);
        if (!measures.Fits(start, 0.2f, 0.3f)) return false;
        // PlaceAt gets the pose moved by the rear axle, unlike Fits. The five centimetres let the
        // car drop onto its wheels instead of starting inside the ground.
        Vehicle().PlaceAt(start.After(-measures.rearAxle).place + Vector3::Up() * 0.05f,
                          Quaternion::Euler(0, heading, 0));
        player.Wait(0.5);
        return true;
    }
    // Straight, then to and fro with the wheel turned over each time, as out of a narrow bay.
    bool GetsAway() {
        constexpr int shunts = 16;
        // All shunts are measured from this one place, so small gains add up to the distance that
        // counts as away.
        const Vector3 stood = Position();
        for (const std::array<const char*, 2> wheel :
             {std::array{"", ""}, {"MoveLeft", "MoveRight"}, {"MoveRight", "MoveLeft"}}) {
            // Two shunts straight, then sixteen for each order of the wheel, so at most 34. Even
            // ones use the brake, so he tries backwards first.
            for (int i = 0; i < (*wheel[0] ? shunts : 2); ++i) {
                if (Shunt(i % 2 ? "Throttle" : "Brake", wheel[i % 2], stood)) return true;
            }
        }
        return false;
    }
    // Until the car is away or goes no further.
    bool Shunt(const char* pedal, const char* wheel, const Vector3& stood) {
        constexpr float away = 1.5f, least = 0.02f; // metres, and metres in a patient half second
        player.Set(pedal, true);
        if (*wheel) player.Set(wheel, true);
        Vector3 before = Position();
        for (int halves = 0; halves < 10; ++halves) {
            player.Wait(0.5);
            if (Distance(Position(), stood) >= away) break;
            // The first second is not judged, as the car may still be turning its speed round.
            // After that, less than two centimetres in half a second means that this direction
            // gives no more.
            if (halves > 1 && Distance(Position(), before) < least) break;
            before = Position();
        }
        // Both ways out of the loop come by here, so no key stays down for the next shunt.
        player.Set(pedal, false);
        if (*wheel) player.Set(wheel, false);
        return Distance(Position(), stood) >= away;
    }

    // Both collections last for the whole test of one car, so neighbouring stops do not offer the
    // same things again.
    std::map<std::string, int> tried;
    std::set<std::pair<int, int>> places;
};

TEST_P(LongHanging, OnNothing) {
    DriveOff();
    TakeCar(GetParam());
    for (const auto& mark : scenes.FindAll<StayInsideTrigger>()) mark->Object().SetActive(false);
    int tries = 0, wedged = 0;
    std::vector<Vector3> stops;
    for (const auto& lane :
         TrafficSystem::TrafficLineGroup::TrafficLineGroups(TrafficSystem::PointType::Traffic))
        stops.push_back(lane->points[lane->points.size() / 2]->Position());
    for (const Vector3& stop : stops) {
        Vehicle().PlaceAt(stop, {});
        player.Wait(0.5);
        // The list is made once, while the car still stands at the stop. Later moves do not change
        // which things are tried from here.
        for (const auto& [name, place] : NewThings()) {
            // Eight headings from 20 to 317.5 degrees, none of them square to the axes of the
            // town's grid.
            for (float heading = 20; heading < 360; heading += 42.5f) {
                if (!StandBefore(place, heading)) continue;
                // The count rises first, so the speeds go 5, 10, 0 and round again. At 0 only the
                // throttle brings the car to the thing.
                const float speed = float(++tries % 3) * 5; // m/s
                Vehicle().Body()->SetVelocity(Vehicle().Transform().Forward() * speed);
                player.Hold("Throttle", 2.5);
                if (GetsAway()) continue;
                const std::string picture = Format("hanging/{0}-{1}-{2}", GetParam(), name, tries);
                ++wedged;
                // Printed as soon as it happens. The test itself fails only once, at the end, by
                // the number of cars that stayed.
                std::cout << Format("{0}: at {1:F1} {2:F1}, come with heading {3:F0}", picture, place.x,
                                    place.z, heading)
                          << std::endl;
                player.Picture(picture);
            }
        }
    }
    EXPECT_GT(tries, 100);
    EXPECT_EQ(wedged, 0);
}

using KerbTest = OpenWorldTest;

// Its driven wheels stand before the step, both at once, and there is no room for a run-up.
TEST_F(KerbTest, ABusClimbsItBackwardsFromAStandstill) {
    DriveOff();
    TakeCar("bus");
    // Three starts five centimetres apart, because whether the wheels climb depends on how exactly
    // they stand before the step.
    for (float east : {-371.05f, -371.0f, -370.95f}) {
        const Vector3 place{east, 0, 100.34f};
        Vehicle().PlaceAt(place, Quaternion::Euler(0, 90, 0));
        // The bus must have come to rest, or the fall onto its springs could help it over.
        player.Wait(2);
        // From a standstill the brake pedal drives the car backwards.
        player.Hold("Brake", 4);
        EXPECT_GT(Distance(Position(), place), 2) << east;
    }
}

INSTANTIATE_TEST_SUITE_P(, LongHanging, testing::Values("hatch", "pickup", "bus", "bike"));

} // namespace
} // namespace Lotmark
