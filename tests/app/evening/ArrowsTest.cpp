/*
 * Stands the car at and around the middle of each traffic lane, in several headings, and measures
 * how near the two closest arrows lie to each other. StandAt places the car and lets the guidance
 * catch up, ClosestPair then takes the measure, and a pair nearer than the length of one arrow is
 * a failure with a picture.
 */
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/triggers/StayInsideTrigger.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/support/player/CarMeasures.h"

namespace Lotmark {
namespace {

using namespace engine;

// Somebody who stands askew and beside the road all over the town, and looks for the way.
class LongArrows : public OfferTest {
protected:
    static std::pair<float, Vector3> ClosestPair() {
        const std::vector<Vector3> arrows = Driver::Arrows();
        // With fewer than two arrows this start value comes back, and 100 m counts as far enough
        // apart.
        std::pair<float, Vector3> closest{100, {}};
        for (std::size_t i = 0; i < arrows.size(); ++i) {
            for (std::size_t j = 0; j < i; ++j) {
                const float distance = Distance(arrows[i], arrows[j]);
                if (distance < closest.first) closest = {distance, arrows[i]};
            }
        }
        return closest;
    }
    bool StandAt(GroundPose pose) {
        // A pose without room is refused before the car has moved, so the caller can simply go on
        // to the next.
        if (!CarMeasures(Car()->Object()).Fits(pose, 0.1f, 0.3f)) return false;
        Car()->PlaceAt(pose.place, Quaternion::Euler(0, ToDegrees(pose.yaw), 0));
        Car()->Get<TrafficSystem::GPS::GPSPlayerCar>()->OnStopRewind();
        player.Wait(0.6);
        return true;
    }
};

TEST_F(LongArrows, NeverLieOverEachOther) {
    constexpr float length = 1.8f; // metres of one
    DriveOffAt("bakery-run");
    TrafficSystem::TrafficManager::Instance().Deactivate();
    for (const auto& mark : scenes.FindAll<StayInsideTrigger>()) mark->Object().SetActive(false);
    std::vector<GroundPose> stops;
    for (const auto& lane :
         TrafficSystem::TrafficLineGroup::TrafficLineGroups(TrafficSystem::PointType::Traffic)) {
        const TrafficSystem::TrafficPointData& point = *lane->points[lane->points.size() / 2];
        stops.push_back({point.Position(), ToRadians(point.cachedGlobalRotation.y)});
    }
    int looks = 0;
    for (const GroundPose& stop : stops) {
        // The longer wait comes once for a stop. The poses around it are tried even if the stop
        // itself has no room.
        if (StandAt(stop)) player.Wait(2); // until he has his way from there
        for (float aside : {0.f, 5.f, 12.f}) {
            for (float turn = 0; turn < 360; turn += 60) {
                // Three distances and six headings give up to 18 poses for each stop.
                const GroundPose pose{stop.place + stop.Right() * aside, stop.yaw + ToRadians(turn)};
                if (!StandAt(pose)) continue;
                ++looks;
                const auto [distance, place] = ClosestPair();
                if (distance >= length) continue;
                const std::string picture = Format("arrows/{0}", looks);
                player.Picture(picture);
                ADD_FAILURE() << Format("{0}: {1:F1} m apart at {2:F0} {3:F0}, seen from {4:F0} {5:F0}",
                                        picture, distance, place.x, place.z, pose.place.x, pose.place.z);
            }
        }
    }
    // Guards against a pass without measuring: more than 1000 looks need at least 56 stops.
    EXPECT_GT(looks, 1000);
}

} // namespace
} // namespace Lotmark
