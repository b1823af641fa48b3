/*
 * Makes a route out of the town's lanes, and holds the search that other generators build on.
 * GenerateWaypointsData sets up a RouteSearch and passes it to BuildRoute, which draws a start
 * lane and lets GetProperPoints collect the points. The generator itself stays const: the random
 * numbers and the used lanes live in the search, so each call starts afresh. Derived generators
 * replace either of the two steps.
 */
#include "game/missions/generation/routes/MissionWaypointsGenerator.h"

#include "framework/core/logging/Log.h"
#include "game/missions/generation/MissionTypeData.h"
#include "game/world/roads/TrafficLineGroup.h"

namespace Lotmark {

using namespace engine;
using TrafficSystem::TrafficLineGroup;

DESCRIBE(MissionWaypointsGenerator) {
    c.Base<Described>().FIELD(maxNumberOfTriesWhileSearchingForNewLine).FIELD(scalableWaypoints);
}
DESCRIBE(TargetMissionWaypointsGenerator) {
    c.Base<MissionWaypointsGenerator>();
}
DESCRIBE(PreparedMissionWaypointsGenerator) {
    c.Base<MissionWaypointsGenerator>().FIELD(xPosition).FIELD(yPosition).FIELD(zPosition);
}

bool RouteSearch::IsTaken(const Vector3& start) const {
    // Empty handles are skipped. A start at exactly the least distance still counts as taken.
    return std::ranges::any_of(activeMissions, [&](const Handle<Transform>& trigger) {
        return trigger && Distance(trigger->Position(), start) <= minDistanceBetweenTriggers;
    });
}

RouteLane RouteSearch::RandomLane() {
    const std::vector<std::string>& guids = TrafficLineGroup::SortedTrafficLineGuid(type.usedTrafficType);
    // PickFrom reads with at(), which throws on an empty list. It draws a place in the list, so a
    // seed finds the same lane only while the order is the same.
    if (guids.empty()) return nullptr;
    RouteLane lane = TrafficLineGroup::FindGroup(type.usedTrafficType, PickFrom(guids, random));
    return lane && !lane->points.empty() ? lane : nullptr;
}

RouteLane RouteSearch::RandomFollower(const RouteLane& lane) {
    if (lane->NextGroups().empty()) return nullptr;
    RouteLane next = PickFrom(lane->NextGroups(), random)->group;
    if (!next) Nembrio::Log::Error("Line is null, something went terribly wrong!!!!");
    return next && !next->points.empty() ? next : nullptr;
}

RouteLane RouteSearch::NextLane(const RouteLane& lane, int tries,
                                const std::function<bool(const RouteLane&)>& isLiked) {
    RouteLane next = RandomFollower(lane);
    // With 10 tries there are up to 11 draws, and the last is returned even if it is used or
    // disliked. None ends the loop at once, before isLiked could be asked about it. The caller
    // must add the lane to usedLines, as nothing does so here.
    for (; next && tries > 0 && (std::ranges::count(usedLines, next) > 0 || (isLiked && !isLiked(next)));
         --tries)
        next = RandomFollower(lane);
    return next;
}

WaypointData WaypointOnLane(const TrafficLineGroup& lane, std::size_t point, bool isScalable) {
    const TrafficSystem::TrafficPointData& at = *lane.points[point];
    return {at.cachedGlobalPosition, at.cachedGlobalRotation, Vector3::One() * lane.lineWidth, isScalable};
}

GeneratedRoute MissionWaypointsGenerator::GenerateWaypointsData(const MissionTypeData& missionTypeData,
                                                                const TakenPlaces& activeMissions,
                                                                float minDistanceBetweenTriggers,
                                                                int seed) const {
    // Only a negative seed is replaced by chance; 0 is a seed like the others.
    RouteSearch search{missionTypeData, activeMissions, minDistanceBetweenTriggers,
                       Random(seed < 0 ? Random::Shared().Next() : std::uint32_t(seed))};
    return BuildRoute(search);
}

bool MissionWaypointsGenerator::MakesSense(const MissionTypeData& type,
                                           std::span<const WaypointData> route) const {
    // Each point is compared with all those after it, so a route that comes back to an earlier
    // place fails too. An empty route and a single point pass, and so does a gap of exactly
    // leastGap.
    for (; !route.empty(); route = route.subspan(1)) {
        auto isNear = [&](const WaypointData& other) {
            return Distance(route.front().position, other.position) < type.leastGap;
        };
        if (std::ranges::any_of(route.subspan(1), isNear)) return false;
    }
    return true;
}

GeneratedRoute MissionWaypointsGenerator::BuildRoute(RouteSearch& search) const {
    RouteLane start = GetProperLineGroupForMissionStartPoint(search);
    return start ? GetProperPoints(search, start) : GeneratedRoute();
}

RouteLane MissionWaypointsGenerator::GetProperLineGroupForMissionStartPoint(RouteSearch& search) {
    RouteLane lane = search.RandomLane();
    // Only the lane's first point is judged, as the route begins there. A draw of none ends the
    // loop, and BuildRoute then answers with an empty route.
    for (int pass = 0;
         pass < RouteSearch::mostStartPasses && lane && search.IsTaken(lane->points.front()->Position());
         ++pass)
        lane = search.RandomLane();
    return lane;
}

GeneratedRoute MissionWaypointsGenerator::GetProperPoints(RouteSearch& search, RouteLane lane) const {
    GeneratedRoute route = GetProperPointsFromTrafficGroup(search, lane);
    // Lanes are added whole, so the route can be longer than asked: with 5 wanted and 3 points
    // from each lane it ends with 6. Each lane gives at least one point, which keeps the loop
    // moving.
    while (std::ssize(route) < search.type.waypointsInMission) {
        lane = search.NextLane(lane, maxNumberOfTriesWhileSearchingForNewLine);
        if (!lane) break;
        std::ranges::move(GetProperPointsFromTrafficGroup(search, lane), std::back_inserter(route));
    }
    return route;
}

GeneratedRoute MissionWaypointsGenerator::GetProperPointsFromTrafficGroup(RouteSearch& search,
                                                                          const RouteLane& group) const {
    search.usedLines.push_back(group);
    GeneratedRoute taken = {WaypointOnLane(*group, 0, scalableWaypoints)};
    // The gap is a straight line from the last point taken, not from the neighbour. With points at
    // 0, 30, 60 and 90 m and a least distance of 50, those at 0 and 60 are taken. The first is
    // taken unmeasured, so it may lie close to the end of the lane before.
    for (std::size_t i = 1; i < group->points.size(); ++i) {
        if (Distance(group->points[i]->Position(), taken.back().position) >=
            search.type.minDistanceBetweenWaypoints)
            taken.push_back(WaypointOnLane(*group, i, scalableWaypoints));
    }
    return taken;
}

// Replaces BuildRoute rather than GetProperPoints, so the point is given even where no start lane
// can be found. The seed has no effect on it.
GeneratedRoute PreparedMissionWaypointsGenerator::BuildRoute(RouteSearch&) const {
    return {WaypointData{{xPosition, yPosition, zPosition}, {}}};
}

} // namespace Lotmark
