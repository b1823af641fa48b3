/*
 * Builds mission routes from a start, a way and an end among the town's spots. They come from
 * DefinedSpotsHelper, whose pool of free groups is shared: drawing the start refills it, and each
 * spot taken removes its group, so the start has to be drawn before the rest. The hybrid generator
 * replaces the way with a drive along the lanes, while the checkpoint generator looks for spots at
 * given distances and keeps its own list of used ones. A step that finds nothing makes the whole
 * route empty, which callers take as a failure.
 */
#include "game/missions/generation/routes/DefinedSpotsGenerators.h"

#include "framework/core/logging/Log.h"
#include "game/missions/generation/MissionTypeData.h"
#include "game/missions/generation/routes/DefinedSpotsHelper.h"
#include "game/missions/generation/routes/LaneDrive.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

namespace DefinedSpots {

using namespace engine;
using Lotmark::GeneratedRoute;
using Lotmark::PickFrom;
using Lotmark::RouteSearch;

DESCRIBE(DefinedSpotsWaypointsGenerator) {
    c.Base<Lotmark::MissionWaypointsGenerator>();
    c.FIELD(startGroupType).FIELD(wayGroupType).FIELD(endGroupType);
}
DESCRIBE(DefinedSpotsHybridWaypointsGenerator) {
    c.Base<DefinedSpotsWaypointsGenerator>();
    c.FIELD(targetDistance).FIELD(angleDistanceMultiplier).FIELD(minMultiplierCalculatingAngle);
}
DESCRIBE(DefinedSpotsCheckpointGenerator) {
    c.Base<Lotmark::MissionWaypointsGenerator>().FIELD(way1GroupsAmount).FIELD(way2GroupsAmount);
    c.FIELD(distanceFlexibility).FIELD(distanceDiscription).FIELD(groupDistanceMultiplier);
    c.FIELD(startGroupType).FIELD(way1GroupType).FIELD(way2GroupType).FIELD(endGroupType);
}

namespace {

// Refused starts stay free for the way.
DefinedSpotsHelper::Point GetStartPoint(RouteSearch& search, std::string_view groupType) {
    // Passing true refills the pool at each draw, which is what puts a refused start back. Just
    // the first draw keeps to the wanted type; the later ones accept any group.
    DefinedSpotsHelper::Point start =
        DefinedSpotsHelper::GetRandomWaypointData(groupType, true, search.random);
    for (int pass = 0; pass < RouteSearch::mostStartPasses && start && search.IsTaken(start->position);
         ++pass)
        start = DefinedSpotsHelper::GetRandomWaypointData("", true, search.random);
    // When the passes run out, the last start is returned even if it is taken. There is none when
    // no group matched.
    return start;
}

// Whether who drives on from one of them comes to the other, in its direction.
bool LeadsInto(const Lotmark::WaypointData& from, const Lotmark::WaypointData& to) {
    constexpr float room = 10; // metres
    // Measures how far a place lies ahead of a frame along its forward direction; behind it the
    // result is negative. If the second point lies 30 m straight ahead and faces the same way, the
    // two tests see 30 and -30 and pass. If it faces back, the second sees 30 and fails.
    auto depthIn = [](const Lotmark::WaypointData& frame, const Vector3& place) {
        return Dot(place - frame.position, Quaternion::Euler(frame.rotation) * Vector3::Forward());
    };
    return depthIn(from, to.position) > room && depthIn(to, from.position) < -room;
}

} // namespace

bool DefinedSpotsWaypointsGenerator::MakesSense(const Lotmark::MissionTypeData& type,
                                                std::span<const Lotmark::WaypointData> route) const {
    // The last point is left out of the test. An empty route returns early, as size() - 1 would
    // wrap round to a huge number.
    return route.empty() || MissionWaypointsGenerator::MakesSense(type, route.first(route.size() - 1));
}

// The drive begins beside the bay from which he starts.
bool DefinedSpotsHybridWaypointsGenerator::MakesSense(const Lotmark::MissionTypeData& type,
                                                      std::span<const Lotmark::WaypointData> route) const {
    // Four points are the least: start, one gate, way in and bay. Of 12 points with one way in,
    // the last gate is route[9] and the way in route[10]; the base then judges 1 to 10, without
    // the bays at either end.
    if (route.size() < 4) return false;
    const auto ending = route.last(3);
    return LeadsInto(ending[0], ending[1]) &&
           DefinedSpotsWaypointsGenerator::MakesSense(type, route.subspan(1));
}

GeneratedRoute DefinedSpotsWaypointsGenerator::BuildRoute(RouteSearch& search) const {
    DefinedSpotsHelper::Point start = GetStartPoint(search, startGroupType);
    std::optional<GeneratedRoute> route = start ? GetWayPoints(search, start->position) : std::nullopt;
    if (!route) return {};
    route->insert(route->begin(), *start);
    // The end is sought from the last point of the way, or from the start when the way is empty.
    // Groups already visited are gone from the pool, so the route cannot end in one of them.
    GeneratedRoute end = DefinedSpotsHelper::GetClosestWaypointDataWithWay(route->back().position,
                                                                           endGroupType, search.random);
    Nembrio::Log::InfoFormat("closest end points count : {0}", end.size());
    if (end.empty()) return {};
    std::ranges::move(end, std::back_inserter(*route));
    return *route;
}

std::optional<GeneratedRoute> DefinedSpotsWaypointsGenerator::GetWayPoints(RouteSearch& search,
                                                                           Vector3 position) const {
    GeneratedRoute way;
    // The start counts as the first waypoint, so 10 waypoints give 9 spots here. The end and its
    // way in come on top. Each search goes on from the spot found before it.
    for (int i = 1; i < search.type.waypointsInMission; ++i) {
        DefinedSpotsHelper::Point point =
            DefinedSpotsHelper::GetClosestWaypointData(position, wayGroupType, search.random);
        if (!point) return std::nullopt;
        position = point->position;
        way.push_back(*point);
    }
    return way;
}

std::optional<GeneratedRoute> DefinedSpotsHybridWaypointsGenerator::GetWayPoints(RouteSearch& search,
                                                                                 Vector3 position) const {
    using namespace TrafficSystem;
    constexpr float reach = 300; // metres
    PointType network = search.type.usedTrafficType;
    // A town without lanes gives an empty way, and the route goes straight on to its end. Lanes
    // that are all out of reach give none, which fails the route.
    if (TrafficLineGroup::TrafficLineGroups(network).empty()) return GeneratedRoute();
    Ref<TrafficPointData> nearest = TrafficUtils::QuadTreeOfLanes(network).GetClosestPoint(position, reach);
    if (!nearest) return std::nullopt;
    Lotmark::RouteLane lane = TrafficLineGroup::FindGroup(network, nearest->groupId);
    // The drive wants a lane and an index on it, while the tree gives just a point, so the nearest
    // point is looked up again on its lane.
    auto first = std::ranges::min_element(lane->points, {}, [&](const Ref<TrafficPointData>& point) {
        return Distance(point->Position(), position);
    });
    Lotmark::LaneDrive drive(search, {targetDistance, angleDistanceMultiplier, minMultiplierCalculatingAngle,
                                      maxNumberOfTriesWhileSearchingForNewLine, false});
    return drive.From(lane, first - lane->points.begin());
}

GeneratedRoute DefinedSpotsCheckpointGenerator::BuildRoute(RouteSearch& search) const {
    constexpr int tries = 1000;
    constexpr float endDistance = 150, endTolerance = 50; // metres
    if (startGroupType.empty() || way1GroupType.empty() || way2GroupType.empty() || way1GroupsAmount < 0 ||
        way2GroupsAmount < 0)
        return {};
    // One distance for each step after the start: 2 and 2 spots with an end list make 5. The
    // multipliers are used only if there are at least that many.
    int segments = way1GroupsAmount + way2GroupsAmount + (endGroupType.empty() ? 0 : 1);
    std::vector<float> distances = DefinedSpotsHelper::CreateElasticDistancesList(
        search.type, segments, groupDistanceMultiplier, distanceFlexibility, search.random);
    DefinedSpotsHelper::Point start = GetStartPoint(search, PickFrom(startGroupType, search.random));
    if (!start) return {};

    GeneratedRoute route = {*start};
    std::vector<DefinedSpotsHelper::Spot> usedPoints;
    // Searches from the last point of the route. A tolerance of 0 goes on to the best spot that
    // the tries can find; the end, with 150 and 50, takes the first one drawn that lies 100 to 200
    // m away, or else the nearest to that.
    auto add = [&](const std::string& groupType, float distance, float tolerance) {
        DefinedSpotsHelper::Point point = DefinedSpotsHelper::GetWaypointDataAtDistance(
            groupType, {route.back().position, distance, tries, tolerance}, usedPoints, search.random);
        if (point) route.push_back(*point);
        return point.has_value();
    };
    for (auto [types, amount] :
         {std::pair(&way1GroupType, way1GroupsAmount), std::pair(&way2GroupType, way2GroupsAmount)}) {
        // The type is drawn once for each leg, so all spots of a leg serve as the same thing.
        const std::string& groupType = PickFrom(*types, search.random);
        for (int i = 0; i < amount; ++i) {
            // The route already holds the start, so its size less one is the next step:
            // distances[0] for the first spot, and distances[2] for the first of the second leg
            // after a leg of 2.
            if (!add(groupType, distances[route.size() - 1], 0)) return {};
        }
    }
    bool hasEnd = !endGroupType.empty() && endGroupType.front() != "empty";
    // Without an end the route is finished as it is. With one, failing to find it discards the
    // whole route.
    return !hasEnd || add(PickFrom(endGroupType, search.random), endDistance, endTolerance)
               ? route
               : GeneratedRoute();
}

} // namespace DefinedSpots
