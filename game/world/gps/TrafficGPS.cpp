/*
 * Keeps a route over the GPS lanes from the guided car to a target and has it drawn as arrows.
 * OnUpdate matches the car to a section between two lane points. When the car has moved on,
 * PathUpdate stores that section, may change the side of the road at the start or at the goal, and
 * calls UpdateRoute, which searches again if the start lane is a new one. The other methods force
 * such a search by setting startGroup to null. With waypoints, the path to the current target is
 * extended by the legs that GuideToWaypoint has cached.
 */
#include "game/world/gps/TrafficGPS.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/missions/finish/ParkingProperties.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/GPSArrowsPool.h"
#include "game/world/gps/GPSConfig.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/gps/GPSWaypoint.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

#include <algorithm>
#include <span>

namespace TrafficSystem::GPS {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;

DESCRIBE(TrafficGPS) {
    c.Base<Described>();
}

namespace {

constexpr float targetSearchDistance = 100; // metres
constexpr std::size_t lanesInReach = 4;     // of the route, among which the car is expected
constexpr float clearGoal = 6, clearBay = 14, clearYardBay = 10; // metres
constexpr float sameYard = 90, detour = 15;                      // metres
constexpr float longestDetour = 1.5f;                            // of the shortest way
constexpr float worthCrossing = 50;                              // metres that another side of a road saves
constexpr float leastWay = 20;                                   // metres

Handle<Lotmark::CompoundVehicle> GuidedVehicle() {
    return PlayersCar::Vehicle();
}

bool HasTraffic(const Vector3& place) {
    constexpr float halfStreet = 12; // metres, and the points of a lane lie as far apart
    auto isNear = [&](const Vector3& point) { return Distance(point, place) < halfStreet; };
    for (const Handle<TrafficLineGroup>& lane : TrafficLineGroup::TrafficLineGroups(PointType::Traffic)) {
        for (const Ref<TrafficPointData>& point : lane->points) {
            if (isNear(point->Position())) return true;
        }
        for (const Ref<GroupConnection>& way : lane->nextGroups) { // a crossroad has no points
            // The middle of the gap stands in for the missing points: where two lanes lie 20
            // metres apart, a place on the straight line between them is at most 10 from it.
            if (way->group &&
                isNear(Lerp(lane->points.back()->Position(), way->group->points.front()->Position(), 0.5f)))
                return true;
        }
    }
    return false;
}

bool IsBayDue() {
    return std::ranges::any_of(GPSWaypoint::GPSWaypoints, [](const Handle<GPSWaypoint>& waypoint) {
        return waypoint->isTheLastPoint && waypoint->IsActiveWaypoint();
    });
}

// A missing first lane matches nothing, not even another missing one.
bool IsSameOrBeside(const Handle<TrafficLineGroup>& a, const Handle<TrafficLineGroup>& b) {
    return a && (a == b || TrafficUtils::IsNeighbor(a, b));
}

} // namespace

void TrafficGPS::Initialize() {
    if (instance)
        Nembrio::Log::Error("Double TRafficGPS initialization!");
    else
        instance = this;
    config = Core::Config()->GetDeserializedPropertyTree<GPSConfig>(GPSConfig::configKey);
    // Without a configured tree the defaults of GPSConfig apply, so the matcher and the drawer
    // below have a config to read.
    if (!config) config = Make<GPSConfig>();
    matcher = GPSMatcher(config->closestPointSearchDistance);
    pathDrawer.Initialize(config);
    GameplayEvents::LevelUnloaded.Add(this, &TrafficGPS::OnLevelUnloaded);
    Core::TarselHost()->Update.Add(this, &TrafficGPS::OnUpdate);
}

void TrafficGPS::Deinitialize() {
    GameplayEvents::LevelUnloaded.Remove(this, &TrafficGPS::OnLevelUnloaded);
    // The host may already be gone at shutdown.
    if (auto host = Core::TarselHost()) host->Update.Remove(this, &TrafficGPS::OnUpdate);
    pathDrawer.Deinitialize();
    // Another instance that has registered itself is left in place.
    if (instance.Get() == this) instance = nullptr;
}

void TrafficGPS::OnLevelUnloaded() {
    Deactivate();
    // The points belong to lanes of the level that goes. Without them, the first match in the next
    // level counts as movement and starts a route.
    closestPoint = closestNextPoint = nullptr;
    isPlayerOnCrossroad = false;
}

// Following the car

LanePoint TrafficGPS::FindClosestGPSPoint(const Vector3& position, float maxDistance) const {
    return GPSMatcher::FindClosestGPSPoint(position, maxDistance);
}

PathSectionData TrafficGPS::FindClosestGPSPointsWithIntersect(const Vector3& position,
                                                              bool checkForLineWidth) {
    return matcher.FindClosestGPSPointsWithIntersect(position, checkForLineWidth, path);
}

void TrafficGPS::AddGPSPlayerCar() {
    if (Handle<Lotmark::CompoundVehicle> vehicle = GuidedVehicle())
        vehicle->Object().GetOrAdd<GPSPlayerCar>();
}

void TrafficGPS::SetPlayerOnCrossroad(bool isOn) {
    isPlayerOnCrossroad = isOn;
    // On a crossroad no match counts as movement, so the route may be out of date by the time he
    // leaves it.
    if (!isOn) FindClosestTrafficPointsToPlayer(true);
}

void TrafficGPS::FindClosestTrafficPointsToPlayer(bool forceNew) {
    // Makes the next frame update without waiting for the interval.
    sinceUpdate = updateInterval;
    // A forced request that still waits is not weakened by a later one without force.
    isUpdateForced = isUpdateForced || forceNew;
}

void TrafficGPS::OnUpdate() {
    Handle<Lotmark::CompoundVehicle> vehicle = GuidedVehicle();
    if (!vehicle) return;
    sinceUpdate += FrameTime();
    if (sinceUpdate < updateInterval) return;
    sinceUpdate = 0;
    Vector3 position = vehicle->Transform().Position();
    // Comes before the return below, so the car's section stays up to date without a target or
    // with the drawing off.
    MatchPlayer(position, vehicle->Transform().Forward());
    if (!closestPoint || !targetPoint || !drawPath) return;
    UpdateTimeOnCurve(position);
    const std::optional<Vector3> nearby = GoalNearby(vehicle->Transform());
    if (nearby)
        pathDrawer.DrawWayAcross(*nearby, vehicle->Transform());
    else
        pathDrawer.DrawPathOnRoad(timeOnCurve, vehicle->Transform());
    // Who parks needs to see the bay, beside which the lane goes on, and the last picture shows no way on.
    const float clear = !IsBayDue() ? clearGoal : nearby ? clearYardBay : clearBay;
    // In a yard the goal itself counts where the drive ends, at a due bay or a single target. At a
    // gate on the way it is the target's lane point that counts.
    const bool endsThere = nearby && (IsBayDue() || !guidingTroughWaypoints);
    const Vector3 goal = endsThere ? *nearby : targetPoint->Position();
    bool isThere = Distance(position, goal) < clear || Lotmark::ParkingProperties::ShowIndicator()->Value() ||
                   OrbitingFollowCamera::EndGameAnimation::IsAnyPlaying();
    // Has to follow the drawing, which would otherwise bring the arrows back in the same update.
    if (isThere && pathDrawer.ArrowsPool()) pathDrawer.ArrowsPool()->HideAll();
}

bool TrafficGPS::IsInYard(const Vector3& position) {
    return !HasTraffic(position);
}

std::vector<Vector3> TrafficGPS::WayToTarget() const {
    Handle<Lotmark::CompoundVehicle> vehicle = GuidedVehicle();
    const std::optional<Vector3> nearby = vehicle ? GoalNearby(vehicle->Transform()) : std::nullopt;
    if (nearby) return {vehicle->Transform().Position(), *nearby};
    return pathDrawer.WayToTarget();
}

// What he reaches by the shortest way, while the lanes would lead him round to it. On a street he keeps to
// them.
std::optional<Vector3> TrafficGPS::GoalNearby(const Transform& car) const {
    if (!targetPoint) return std::nullopt;
    if (guidingTroughWaypoints) return GateInYard(car);
    const float distance = Distance(car.Position(), targetPlace);
    // A goal 40 metres away counts as a detour once the lanes need more than 1.5 * 40 + 15 = 75
    // metres.
    const bool goesRound = pathDrawer.LengthToTarget() > longestDetour * distance + detour;
    if (distance > sameYard || !goesRound) return std::nullopt;
    // Looks through all traffic lanes, so it comes after the cheaper tests of distance.
    if (!IsInYard(car.Position())) return std::nullopt;
    return GPSPathDrawer::IsOpenGround(targetPlace, car) ? std::optional(targetPlace) : std::nullopt;
}

// The gate that is due, if it lies in the same yard and the route leads past it or round to it.
std::optional<Vector3> TrafficGPS::GateInYard(const Transform& car) const {
    constexpr float aside = 0.7f; // metres
    const Vector3 position = car.Position();
    auto due = std::ranges::find_if(GPSWaypoint::GPSWaypoints, &GPSWaypoint::IsActiveWaypoint);
    if (due == GPSWaypoint::GPSWaypoints.end()) return std::nullopt;
    Vector3 gate = (*due)->Transform().Position();
    float distance = Distance(position, gate);
    if (distance > sameYard) return std::nullopt;
    // A gate behind the car also counts as going round, however short the lanes are.
    bool goesRound =
        pathDrawer.LengthToTarget() > longestDetour * distance + detour || car.ToLocal(gate).z < 0;
    // Measured sideways in the gate's own frame: a lane point more than 0.7 metres off its axis
    // would lead the car past it.
    bool goesPast = std::abs((*due)->Transform().ToLocal(targetPoint->Position()).x) > aside;
    return (goesRound || goesPast) && IsInYard(position) && IsInYard(gate) ? std::optional(gate)
                                                                           : std::nullopt;
}

void TrafficGPS::MatchPlayer(const Vector3& position, const Vector3& forward) {
    // Taken before anything can return, so that one request forces one update, unless it is
    // renewed below.
    bool isForced = std::exchange(isUpdateForced, false);
    // Handles turn null when their lanes are destroyed. A route with such a gap cannot be used, so
    // it is dropped before the matcher reads it.
    bool haveLanesGone = (closestPoint && !ClosestGroup()) || std::ranges::any_of(path, std::logical_not());
    if (haveLanesGone) {
        path.clear();
        closestPoint = closestNextPoint = nullptr;
    }
    PathSectionData match =
        matcher.FindClosestGPSPointsWithIntersect({position, forward, closestPoint, closestNextPoint}, path);
    // The crossroad of a driveway ends on the near lane, which he may only cross.
    if (isForced && IsCrossing(match, position, forward)) {
        // The old section and route stay, and the request is tried again after the next interval.
        isUpdateForced = true;
        return;
    }
    bool isClear = match.closestPoint && !isPlayerOnCrossroad;
    if (isClear) isPlayerDrivingUpstream = match.upstream;
    // On the route a new section is enough. Beside it the car must first be well away from its
    // last section, so that a brief match with a crossing lane does not turn the route over.
    const bool hasMoved = isClear && (IsOnRoute(match) ? HasMovedOn(match) : HasDrivenPast(position));
    if (isForced || haveLanesGone || hasMoved) PathUpdate(match);
}

// Whether he is still about to join his route beyond this lane.
bool TrafficGPS::IsCrossing(const PathSectionData& match, const Vector3& position,
                            const Vector3& forward) const {
    constexpr float along = 0.7f; // cosine
    // Without a start lane there is no route to join, and a car far from its last section has
    // given up the old one.
    if (!startGroup || !match.closestPoint || IsOnRoute(match) || HasDrivenPast(position)) return false;
    const Vector3 section = match.closestNextPoint->Position() - match.closestPoint->Position();
    // True when the car stands at more than about 45 degrees to the lane. The absolute value lets
    // it point either way along it.
    return std::abs(Dot(forward, section.Normalized())) < along;
}

// A driveway has no crossroad that would end as he leaves it.
bool TrafficGPS::HasDrivenPast(const Vector3& position) const {
    constexpr float strayed = 25; // metres
    // Both ends of the last section must be more than 25 metres away.
    return closestPoint && std::min(Distance(position, closestPoint->Position()),
                                    Distance(position, closestNextPoint->Position())) > strayed;
}

// Either lane of an avenue will do.
bool TrafficGPS::IsOnRoute(const PathSectionData& match) const {
    auto isInReach = [&](const LanePoint& point) {
        auto holdsIt = [&](const Handle<TrafficLineGroup>& lane) { return lane->GroupId == point->groupId; };
        // Looks at the first four lanes, or fewer on a short route, so that a later part of the
        // route passing close by does not count as reached.
        return std::ranges::any_of(
            std::span(path).first(std::min(path.size(), lanesInReach)),
            [&](const auto& lane) { return holdsIt(lane) || std::ranges::any_of(lane->SideLines, holdsIt); });
    };
    // Without a route nothing can be left, and HasMovedOn decides alone.
    return path.empty() || (isInReach(match.closestPoint) && isInReach(match.closestNextPoint));
}

// The way into another lane does not count: the car may yet take a different one.
bool TrafficGPS::HasMovedOn(const PathSectionData& match) const {
    if (!closestPoint) return true;
    int nextLane = match.closestNextPoint->groupId;
    // With the last point in lane 5, a section from lane 5 to lane 6 is refused, as it only leads
    // over. Once both its points lie in lane 6, it counts.
    if (closestPoint->groupId != nextLane && match.closestPoint->groupId != nextLane) return false;
    return match.closestPoint != closestPoint;
}

void TrafficGPS::PathUpdate(const PathSectionData& match) {
    // The other side of the road is considered just for a match beside the roads. On a road the
    // car keeps the lane it drives in.
    const PathSectionData section = match.isBesideRoads ? ShorterSide(match) : match;
    closestPoint = section.closestPoint;
    closestNextPoint = section.closestNextPoint;
    closestPointChanged.Raise(closestPoint);
    // Comes before UpdateRoute, as it may change the target and clear startGroup, which the search
    // then takes up.
    if (Handle<Lotmark::CompoundVehicle> car = GuidedVehicle()) ChooseSideOfGoal(car->Transform().Position());
    UpdateRoute();
}

void TrafficGPS::UpdateTimeOnCurve(const Vector3& position) {
    Vector3 section = closestNextPoint->Position() - closestPoint->Position();
    float whole = Dot(section, section);
    // The share of the section that the car has covered, by projection: 4 metres along a section
    // of 10 gives 40 / 100 = 0.4. It stays in range when the car is before or behind the section,
    // and is 0 where both points coincide.
    timeOnCurve =
        whole > 0 ? std::clamp(Dot(position - closestPoint->Position(), section) / whole, 0.0f, 1.0f) : 0;
}

// The route

bool TrafficGPS::IsPast(const LanePoint& target, const LanePoint& start) {
    // With the target at point 3 and the car at point 5 of its lane, the route has to go round.
    // The same point is not past. For lanes side by side this compares their ids as if they ran in
    // step.
    return IsSameOrBeside(GroupOf(start), GroupOf(target)) && target->pointId < start->pointId;
}

// Out of a yard he may turn either way.
PathSectionData TrafficGPS::ShorterSide(const PathSectionData& near) {
    if (!near.closestPoint || !GroupOf(targetPoint)) return near;
    const PathSectionData across = matcher.FindAcross(near);
    if (!across.closestPoint) return near;
    const float there = LengthOfWay(across.closestPoint, targetPoint);
    // With 300 metres from the near side, 240 from the other one wins, as 290 is less, while 260
    // does not. A near side without any way has infinite length and loses to one that has a way.
    return there + worthCrossing < LengthOfWay(near.closestPoint, targetPoint) ? across : near;
}

// Nobody goes round a block to reach the other side of a road.
void TrafficGPS::ChooseSideOfGoal(const Vector3& car) {
    // Waypoints keep their own lane points, so the side is chosen for a single target alone.
    if (guidingTroughWaypoints || !closestPoint || !GroupOf(targetGPSPoint)) return;
    if (Distance(car, targetPlace) > sameYard) return;
    const LanePoint across = OtherSideOf(targetGPSPoint);
    // From a bay right before it no arrow would show the way.
    const bool hasWay =
        across && (across == targetPoint || !IsInYard(car) || Distance(car, across->Position()) > leastWay);
    // Measured from targetGPSPoint, the point first found, and not from the current target, so the
    // choice can be undone when the car takes another way.
    const bool isShorter = hasWay && LengthOfWay(closestPoint, across) + worthCrossing <
                                         LengthOfWay(closestPoint, targetGPSPoint);
    const LanePoint& wanted = isShorter ? across : targetGPSPoint;
    // With an unchanged target the running route is kept and no new search is needed.
    if (targetPoint == wanted) return;
    targetPoint = wanted;
    startGroup = nullptr;
}

// Beside a point in the lane that runs the other way; none without one.
LanePoint TrafficGPS::OtherSideOf(const LanePoint& point) {
    const std::vector<LanePoint>& points = GroupOf(point)->points;
    if (points.size() < 2) return nullptr;
    PathSectionData section;
    // The last point has no section after it and takes the one before: in a lane of five points,
    // point 4 gives the section from 3 to 4.
    section.closestPoint = points[std::min(std::size_t(point->pointId), points.size() - 2)];
    section.closestNextPoint = points[section.closestPoint->pointId + 1];
    Handle<TrafficLineGroup> lane = GroupOf(matcher.FindAcross(section).closestPoint);
    return lane ? GPSMatcher::FindClosestGPSPointOnGroup(point->Position(), *lane, targetSearchDistance)
                : nullptr;
}

// Metres, with the rest of the target's lane.
float TrafficGPS::LengthOfWay(const LanePoint& start, const LanePoint& target) {
    TrafficLineGroup& lane = *GroupOf(start);
    Route way;
    // Searches into a route of its own and leaves path alone, but writes its costs into the same
    // lanes, so the result must be read before another search.
    trafficAStar.GetPathToTarget(way, lane, *GroupOf(target), {true, true, IsPast(target, start)});
    if (way.empty()) return std::numeric_limits<float>::infinity();
    float driven = 0;
    for (int i = 0; i < start->pointId; ++i)
        driven += Distance(lane.points[i]->Position(), lane.points[i + 1]->Position());
    // The cost holds the whole start lane, from which the part up to the start is taken off: a
    // lane of 80 metres with 30 driven and 100 more to come makes 180 - 30 = 150.
    return way.back()->AStarCost - driven;
}

void TrafficGPS::UpdateRoute() {
    Handle<TrafficLineGroup> start = ClosestGroup(), target = GroupOf(targetPoint);
    // From a disabled lane no route is given, so the old path is cleared below.
    if (start && start->Disabled) start = nullptr;
    bool goesRound = IsPast(targetPoint, closestPoint);
    // While the car stays in one lane its route holds, as arrows need only move along. Once it has
    // passed the target in that lane, the way round has to be searched although the lane is the
    // same.
    if (!start || start != startGroup || path.empty() || goesRound) {
        bool hadRoute = !path.empty();
        path.clear();
        startGroup = start;
        if (start && target) trafficAStar.GetPathToTarget(path, *start, *target, {true, true, goesRound});
        if (!path.empty()) AppendWaypointPaths();
        // Raised for a route that appears, changes or goes, but not when there was none before and
        // after.
        if (hadRoute || !path.empty()) pathChanged.Raise();
    }
    if (path.empty() || !drawPath) return pathDrawer.ClearVisual();
    pathDrawer.CachePathPoints(path);
    pathDrawer.CachePathArrowData(*closestPoint, *targetPoint);
}

void TrafficGPS::AppendWaypointPaths() {
    const std::vector<Handle<GPSWaypoint>>& all = GPSWaypoint::GPSWaypoints;
    for (std::size_t i = 0; i < all.size(); ++i) {
        // A leg is done when both its ends are visited. The leg from the last waypoint has no end
        // here and is done with the waypoint itself.
        if (all[i]->IsVisited() && (i + 1 == all.size() || all[i + 1]->IsVisited())) continue;
        Handle<TrafficLineGroup> group = GroupOf(all[i]->CachedGPSPoint);
        // Legs beyond a waypoint without an open lane could not join the route, so the whole
        // extension ends here.
        if (!group || group->Disabled) return;
        const Route& onwards = all[i]->PathToNextWaypoint;
        if (onwards.empty() || !IsSameOrBeside(path.back(), onwards.front()))
            continue; // it would leave a gap
        // A lane shared by both ends is put in once. One that lies beside the end is kept, as it
        // stands for a change of lanes.
        path.insert(path.end(), onwards.begin() + (path.back() == onwards.front() ? 1 : 0), onwards.end());
    }
}

// Targets

void TrafficGPS::SetDrawPath(bool draw) {
    if (std::exchange(drawPath, draw) == draw) return;
    // Switched on, the forced match leads through PathUpdate to UpdateRoute, which draws the path
    // it had kept or searches for one.
    draw ? FindClosestTrafficPointsToPlayer(true) : pathDrawer.ClearVisual();
}

void TrafficGPS::SetTargetPoint(const LanePoint& point, bool withUpdate) {
    targetPoint = point;
    // Even from the same lane, the route to the former target must not be reused.
    startGroup = nullptr;
    if (!withUpdate || !point) UpdateRoute(); // else with the next frame, and until then the old arrows stay
    FindClosestTrafficPointsToPlayer(withUpdate);
}

void TrafficGPS::Deactivate() {
    guidingTroughWaypoints = false;
    // Otherwise ChooseSideOfGoal could set the old goal as the target again.
    targetGPSPoint = nullptr;
    SetTargetPoint(nullptr, false);
}

bool TrafficGPS::GuideToTargetPoint(const Vector3& target) {
    // Looked up before any state changes, so that a failure leaves the present guidance as it is.
    LanePoint point = FindClosestGPSPoint(target, targetSearchDistance);
    if (!point) {
        Nembrio::Log::ErrorFormat("target {0} is too far from gps points network", target);
        return false;
    }
    guidingTroughWaypoints = false;
    targetGPSPoint = point;
    // The real place is kept beside its lane point: distances in a yard are measured to the place,
    // while the route ends at the point.
    targetPlace = target;
    AddGPSPlayerCar();
    SetTargetPoint(point, true);
    return true;
}

bool TrafficGPS::GuideToWaypoint() {
    std::vector<Handle<GPSWaypoint>>& all = GPSWaypoint::GPSWaypoints;
    auto indexOf = [](const Handle<GPSWaypoint>& waypoint) { return waypoint->index; };
    // Sorts the shared list itself, since the legs and OnWaypointVisited take neighbours in the
    // list for successors. Equal indices keep their order.
    std::ranges::stable_sort(all, {}, indexOf);
    auto first = std::ranges::find(all, 0, indexOf);
    if (first == all.end() && !all.empty() && all.front()->isTheLastPoint) first = all.begin(); // a bay alone
    if (first == all.end()) return false;
    guidingTroughWaypoints = true;
    isPlayerOnCrossroad = false;
    AddGPSPlayerCar();
    // Must come before the points are read below, because it looks them up again for guiding.
    CachePathsForGPSWaypoints();
    targetGPSPoint = (*first)->CachedGPSPoint;
    SetTargetPoint(all.front()->CachedGPSPoint, true);
    return true;
}

void TrafficGPS::CachePathsForGPSWaypoints() {
    const std::vector<Handle<GPSWaypoint>>& all = GPSWaypoint::GPSWaypoints;
    // All points are needed first, as each leg also uses that of the following waypoint.
    for (const Handle<GPSWaypoint>& waypoint : all) waypoint->CacheClosestGPSPoint();
    for (std::size_t i = 0; i < all.size(); ++i) {
        Handle<TrafficLineGroup> from = GroupOf(all[i]->CachedGPSPoint);
        // The last leg leads back to the first waypoint: of three, the one at 2 goes on to 3 % 3 =
        // 0. A single waypoint leads to itself.
        Handle<TrafficLineGroup> to = GroupOf(all[(i + 1) % all.size()]->CachedGPSPoint);
        // An empty leg is what tells OnWaypointVisited that there is no way on, so an old one must
        // not remain.
        all[i]->PathToNextWaypoint.clear();
        if (from && to) trafficAStar.GetPathToTarget(all[i]->PathToNextWaypoint, *from, *to);
    }
}

void TrafficGPS::OnWaypointVisited() {
    const std::vector<Handle<GPSWaypoint>>& all = GPSWaypoint::GPSWaypoints;
    auto next =
        std::ranges::find_if(all, [](const Handle<GPSWaypoint>& waypoint) { return !waypoint->IsVisited(); });
    // With everything visited, the last target stays.
    if (next == all.end()) return;
    // The waypoint before it exists, as next is not the first. If no lanes join the two, the
    // target is taken away and the route disappears at once.
    bool isCutOff = next != all.begin() && next[-1]->PathToNextWaypoint.empty();
    SetTargetPoint(isCutOff ? nullptr : (*next)->CachedGPSPoint, false);
}

} // namespace TrafficSystem::GPS
