/*
 * Builds a route of a wanted length, in which bends weigh more than straights. GetProperPoints
 * hands its settings to a LaneDrive, whose From goes from lane to lane while Follow measures the
 * steps and Take stores points and adds up the distance. That sum decides when to stop. One
 * LaneDrive makes one route, since From moves the points out and the sum is not set back.
 */
#include "game/missions/generation/routes/LaneDrive.h"

#include "framework/core/logging/Log.h"
#include "game/missions/generation/MissionTypeData.h"
#include "game/world/roads/TrafficLineGroup.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(DistanceMissionWaypointsGenerator) {
    c.Base<MissionWaypointsGenerator>();
    c.FIELD(targetDistance).FIELD(angleDistanceMultiplier).FIELD(minMultiplierCalculatingAngle);
}

namespace {

constexpr float uTurn = 160; // degrees

// Compares directions, not Euler numbers, so headings of 350 and 10 degrees are 20 apart, not 340.
float AngleBetweenHeadings(const Vector3& first, const Vector3& second) {
    return Angle(Quaternion::Euler(first) * Vector3::Forward(),
                 Quaternion::Euler(second) * Vector3::Forward());
}

} // namespace

GeneratedRoute LaneDrive::From(RouteLane lane, std::size_t firstPoint) {
    Log::InfoFormat("Generating a drive for {0}", search.type.generatedMissionIdentifier);
    Follow(*lane, firstPoint);
    while (!HasArrived()) {
        Vector3 heading = lane->points.back()->cachedGlobalRotation;
        // A U-turn is only disliked: when the tries run out, the last draw is used whatever it is.
        lane = search.NextLane(lane, settings.tries, [&](const RouteLane& next) {
            return AngleBetweenHeadings(heading, next->points.front()->cachedGlobalRotation) <= uTurn;
        });
        if (!lane) break;
        search.usedLines.push_back(lane);
        Follow(*lane, 0);
    }
    Log::InfoFormat("Generated a drive of {0} m", distanceGenerated);
    return std::move(route);
}

void LaneDrive::Follow(const TrafficSystem::TrafficLineGroup& lane, std::size_t firstPoint) {
    WaypointData before = WaypointOnLane(lane, firstPoint, settings.isScalable);
    Take(before, route.empty() ? 0 : WeightedDistance(route.back(), before));
    float sum = 0;
    for (std::size_t i = firstPoint + 1; i < lane.points.size() && !HasArrived(); ++i) {
        WaypointData point = WaypointOnLane(lane, i, settings.isScalable);
        sum += WeightedDistance(std::exchange(before, point), point);
        // A lane's last point is taken however short the gap, or its metres would be lost with the
        // sum. For a least distance of 50, straight steps of 20 add up to 20, 40, 60, and the
        // third point is taken.
        if (sum >= search.type.minDistanceBetweenWaypoints || i + 1 == lane.points.size())
            Take(point, std::exchange(sum, 0.0f));
    }
}

void LaneDrive::Take(const WaypointData& point, float distance) {
    route.push_back(point);
    distanceGenerated += distance;
    Log::InfoFormat("Point added {0} m after the last, {1} m from the start", distance, distanceGenerated);
}

float LaneDrive::WeightedDistance(const WaypointData& from, const WaypointData& to) const {
    float angle = AngleBetweenHeadings(from.rotation, to.rotation);
    // With a multiplier of 1, a 10 m step through 90 degrees counts as 10 * (1 + 1.57 * 1.5),
    // about 33.6 m.
    float extra = angle >= settings.minMultiplierCalculatingAngle
                      ? ToRadians(angle) * settings.angleDistanceMultiplier * 1.5f
                      : 0;
    return Distance(from.position, to.position) * (1 + extra);
}

GeneratedRoute DistanceMissionWaypointsGenerator::GetProperPoints(RouteSearch& search,
                                                                  RouteLane startGroup) const {
    // From notes only the lanes it goes on to, so the first is noted here.
    search.usedLines.push_back(startGroup);
    LaneDrive drive(search, {targetDistance, angleDistanceMultiplier, minMultiplierCalculatingAngle,
                             maxNumberOfTriesWhileSearchingForNewLine, scalableWaypoints});
    return drive.From(startGroup, 0);
}

} // namespace Lotmark
