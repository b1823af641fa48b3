/*
 * Builds routes from points that need not follow each other along the road. The chase and the taxi
 * take the start lane's points and fill up with the beginnings of random lanes, which LaneInBand
 * picks by distance; their MakesSense then turns down places without room to halt. The third walks
 * from lane to lane instead, and SearchPoint scores the points it passes with Accuracy. All of
 * them may return fewer points than asked when they run out of lanes.
 */
#include "game/missions/generation/routes/ScatteredGenerators.h"

#include "game/missions/generation/MissionTypeData.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ChaseMissionWaypointsGenerator) {
    c.Base<MissionWaypointsGenerator>().FIELD(maxDistanceBetweenSpawnpoints);
}
DESCRIBE(TaxiMissionWaypointsGenerator) {
    c.Base<MissionWaypointsGenerator>().FIELD(maxDistanceBetweenWaypoints);
}
DESCRIBE(AnyOrderWaypointsGenerator) {
    c.Base<MissionWaypointsGenerator>();
    c.FIELD(baseMaxDistanceBetweenWaypoints).FIELD(baseAbsolutelyMinDistance);
}

namespace {

// One that begins between the type's least distance and `most` from there, or else one that comes near to
// that.
RouteLane LaneInBand(RouteSearch& search, const Vector3& from, float most) {
    const float least = search.type.minDistanceBetweenWaypoints;
    auto distanceTo = [&](const RouteLane& lane) { return Distance(from, lane->points.front()->Position()); };
    RouteLane best = search.RandomLane();
    // None on the first draw is returned at once, and the callers then stop adding points. Later
    // draws of none only cost a try.
    if (!best || (distanceTo(best) >= least && distanceTo(best) <= most)) return best;
    for (int i = 0; i < search.type.numberOfTriesWhileSearchingForProperLine; ++i) {
        RouteLane other = search.RandomLane();
        if (!other) continue;
        float distance = distanceTo(other), before = distanceTo(best);
        if (distance > least && distance < most) return other;
        // The best gives way only to one on its own side of the band and nearer to it. For a band
        // of 50 to 200, 40 replaces 20 and 250 replaces 300, but 210 does not replace 20.
        if ((before < distance && distance < least) || (most < distance && distance < before)) best = other;
    }
    return best;
}

bool HasRoomToHalt(const WaypointData& place) {
    using namespace TrafficSystem;
    Ref<TrafficPointData> point = TrafficUtils::GetClosestTrafficPoint(place.position, 1);
    // The last point of a lane has no road left beyond it on that lane. Where no traffic point is
    // found the place fails as well.
    return point && TrafficLineGroup::FindGroup(PointType::Traffic, point->groupId)->points.back() != point;
}

// From any other lane his fare would stand in the road.
bool HasRoomAtKerb(const WaypointData& place) {
    using namespace TrafficSystem;
    Ref<TrafficPointData> point = TrafficUtils::GetClosestTrafficPoint(place.position, 1);
    // HasRoomToHalt must come first: it fails when there is no point, and so keeps groupId from
    // being read through an empty one.
    return HasRoomToHalt(place) &&
           TrafficLineGroup::FindGroup(PointType::Traffic, point->groupId)->groupType == 0;
}

} // namespace

bool ChaseMissionWaypointsGenerator::MakesSense(const MissionTypeData& type,
                                                std::span<const WaypointData> route) const {
    return std::ranges::all_of(route, HasRoomToHalt) && MissionWaypointsGenerator::MakesSense(type, route);
}

bool TaxiMissionWaypointsGenerator::MakesSense(const MissionTypeData& type,
                                               std::span<const WaypointData> route) const {
    return std::ranges::all_of(route, HasRoomAtKerb) && MissionWaypointsGenerator::MakesSense(type, route);
}

GeneratedRoute ChaseMissionWaypointsGenerator::GetProperPoints(RouteSearch& search,
                                                               RouteLane startGroup) const {
    GeneratedRoute route = GetProperPointsFromTrafficGroup(search, startGroup);
    while (std::ssize(route) < search.type.waypointsInMission) {
        // Measured from the start each time, so two targets may lie close together; the leastGap
        // check in MakesSense is what catches that. Points of the start lane count towards the
        // number wanted, so if it gives 2 of 4, two lanes are drawn.
        RouteLane lane = LaneInBand(search, route.front().position, maxDistanceBetweenSpawnpoints);
        if (!lane) break;
        route.push_back(WaypointOnLane(*lane, 0, false));
    }
    return route;
}

GeneratedRoute TaxiMissionWaypointsGenerator::GetProperPoints(RouteSearch& search,
                                                              RouteLane startGroup) const {
    GeneratedRoute route = GetProperPointsFromTrafficGroup(search, startGroup);
    while (std::ssize(route) < search.type.waypointsInMission) {
        // Measured from the latest point, so the route can lead further and further from the
        // start.
        RouteLane lane = LaneInBand(search, route.back().position, maxDistanceBetweenWaypoints);
        if (!lane) break;
        route.push_back(WaypointOnLane(*lane, 0, scalableWaypoints));
    }
    return route;
}

GeneratedRoute AnyOrderWaypointsGenerator::GetProperPoints(RouteSearch& search, RouteLane startGroup) const {
    GeneratedRoute route = {WaypointOnLane(*startGroup, 0, scalableWaypoints)};
    RouteLane lane = search.RandomFollower(startGroup);
    // SearchPoint changes the lane through its reference. When it comes back as none, the point
    // just found is still added and the route ends there.
    while (lane && std::ssize(route) < search.type.waypointsInMission)
        route.push_back(SearchPoint(search, route, lane));
    return route;
}

WaypointData AnyOrderWaypointsGenerator::SearchPoint(RouteSearch& search, const GeneratedRoute& route,
                                                     RouteLane& lane) const {
    // The fallback, returned if no point scores above 0. The lane must not be none here.
    WaypointData candidate = WaypointOnLane(*lane, 0, scalableWaypoints);
    bool isPerfect = false;
    // Points and lanes share one counter, but it is checked against the limit only between lanes.
    // With 20 tries and lanes of 8 points it stands at 9, 18 and 27, so a third lane is still read
    // to its end.
    for (int counter = 0;
         lane && !isPerfect && counter < search.type.numberOfTriesWhileSearchingForProperLine; ++counter) {
        int lastAccuracy = 0;
        for (std::size_t i = 0; i < lane->points.size() && !isPerfect; ++i, ++counter) {
            int accuracy = Accuracy(search, route, lane->points[i]->Position());
            if (accuracy <= lastAccuracy) continue;
            lastAccuracy = accuracy;
            candidate = WaypointOnLane(*lane, i, scalableWaypoints);
            // Perfect means far enough from every point chosen so far.
            isPerfect = accuracy == std::ssize(route);
        }
        // Moves on even after a perfect point, so that the next search begins on a following lane.
        lane = search.RandomFollower(lane);
    }
    return candidate;
}

int AnyOrderWaypointsGenerator::Accuracy(const RouteSearch& search, const GeneratedRoute& route,
                                         const Vector3& place) const {
    int farEnough = 0;
    for (const WaypointData& chosen : route) {
        float distance = Distance(chosen.position, place);
        // One point too near outweighs all the others. With limits of 5 and 50, distances of 60,
        // 30 and 80 score 2, but 60, 3 and 80 score 0.
        if (distance < baseAbsolutelyMinDistance) return 0;
        farEnough += distance > search.type.minDistanceBetweenWaypoints;
    }
    return farEnough;
}

} // namespace Lotmark
