/*
 * Follows the lanes as a pair of current group and point index. Within a lane the index just
 * advances; at its end a connection must have been chosen in NextCrossroadDirection before
 * GetNextPoint can cross over, and crossing uses the choice up. HasGreenLight makes that choice if
 * it is still open and registers with the lane's crossroad, which RemoveFromCrossroad or
 * OnDisableBehaviour leaves again. Each change of lane goes through SetCurrentGroup, so that the
 * ObjectsOnGroup counts, by which ChooseEmptiest compares lanes, stay right.
 */
#include "game/world/traffic/RouteWrapperTraffic_v2.h"

#include "framework/core/logging/Log.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/roads/TrafficRouteContainer.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/BaseTrafficBehaviour.h"
#include "game/world/traffic/ITrafficManager.h"

namespace TrafficSystem {

using namespace engine;

using Nembrio::Log;

DESCRIBE(IRouteWrapper) {
    c.Base<Described>();
}
DESCRIBE(RouteWrapperTraffic_v2) {
    c.Base<IRouteWrapper>();
}

// UseDisabledRoutes is copied here, so a later change in the manager does not reach this follower.
RouteWrapperTraffic_v2::RouteWrapperTraffic_v2(BaseTrafficBehaviour& behaviour, PointType trafficPointType,
                                               ITrafficManager& manager)
    : behaviour(&behaviour), trafficPointType(trafficPointType), manager(&manager),
      useDisabledRoutes(manager.UseDisabledRoutes) {}

// The spawn point's id serves as an index into the first lane of the route, so the route needs at
// least one lane that holds such a point.
void RouteWrapperTraffic_v2::InitRoute(const Ref<SpawnPoint>& spawnPoint,
                                       const Ref<TrafficRoute>& trafficRoute) {
    StartingTrafficRoute = trafficRoute;
    StartingSpawnPoint = spawnPoint;
    CurrentGroupOnPath = 0;
    const Handle<TrafficLineGroup>& first = trafficRoute->groups.at(0);
    InitRoute(*first->points.at(spawnPoint->pointId), first);
}

// This leaves the starting route and the place on it as they are; whoever enters a lane midway has
// to see to them.
void RouteWrapperTraffic_v2::InitRoute(const TrafficPointData& pointData,
                                       Handle<TrafficLineGroup> initialGroup) {
    currentPointId = pointData.pointId;
    SetCurrentGroup(initialGroup ? initialGroup
                                 : TrafficLineGroup::FindGroup(trafficPointType, pointData.groupId));
}

void RouteWrapperTraffic_v2::SetTriggeredStartEvent() {
    trigger = manager->GroupTriggered.Add({this, &RouteWrapperTraffic_v2::OnGroupTriggered});
}

void RouteWrapperTraffic_v2::OnGroupTriggered(int routeIndex) {
    if (!currentGroup || !behaviour || !manager->routeContainer) return;
    const std::vector<Ref<TrafficRoute>>& routes = manager->routeContainer->routes;
    // The event carries only an index, which is checked against the container's range and then by
    // identity: only the route this follower started on sets Triggered.
    if (routeIndex >= 0 && routeIndex < std::ssize(routes) && routes[routeIndex] == StartingTrafficRoute)
        behaviour->Triggered = true;
}

// Leaves the count but keeps currentGroup, so the lane can still be asked for. Both the waiting
// list and the crossroad itself are left, since it may have been in either.
void RouteWrapperTraffic_v2::OnDisableBehaviour() {
    NextCrossroadDirection = -1;
    trigger.End();
    behaviour->Triggered = false;
    LeaveCount();
    if (!LastCrossing) return;
    LastCrossing->RemoveCarFromWaiting(*behaviour);
    LastCrossing->RemoveCarFromCrossRoad(*behaviour);
}

void RouteWrapperTraffic_v2::SetCurrentGroup(Handle<TrafficLineGroup> group) {
    // The old lane is left before currentGroup changes, because LeaveCount works on that field.
    // Setting the same lane again takes one off and adds one, which leaves its count as it was.
    LeaveCount();
    currentGroup = group;
    isCounted = bool(group);
    if (group) ++group->ObjectsOnGroup;
}

void RouteWrapperTraffic_v2::LeaveCount() {
    // The flag is cleared in the same step, so repeated calls, such as disabling and then
    // destroying, take off one only. If the lane itself is gone, there is nothing to lower.
    if (std::exchange(isCounted, false) && currentGroup) --currentGroup->ObjectsOnGroup;
}

Ref<TrafficPointData> RouteWrapperTraffic_v2::GetCurrentPoint() const {
    return currentGroup && currentPointId < std::ssize(currentGroup->points)
               ? currentGroup->points[currentPointId]
               : nullptr;
}

bool RouteWrapperTraffic_v2::HasNextPoint() const {
    return currentGroup && currentPointId + 1 < std::ssize(currentGroup->points);
}

// On a lane of three points the index goes 0, 1, 2; the next call needs a chosen connection,
// enters its lane and starts at 0 again. Without a choice the follower stays where it is.
Ref<TrafficPointData> RouteWrapperTraffic_v2::GetNextPoint() {
    if (HasNextPoint()) return currentGroup->points[++currentPointId];
    if (!HasNextGroup() || NextCrossroadDirection < 0) {
        Log::Warning("RouteWrapper GetNextPoint -> return null");
        return nullptr;
    }
    const Connections& connections = GetNextGroups();
    // A choice can be too large for this lane's connections; then one is drawn by chance. The list
    // is not empty here, since HasNextGroup found a usable one.
    if (NextCrossroadDirection >= std::ssize(connections))
        NextCrossroadDirection = Random::Shared().Range(0, int(connections.size()));
    // Resetting to -1 while reading makes the next lane's end ask for a choice of its own. Enter
    // still gets the old lane, so it must come before SetCurrentGroup.
    GroupConnection& taken = *connections[std::exchange(NextCrossroadDirection, -1)];
    Ref<TrafficPointData> point = taken.Enter(*currentGroup);
    SetCurrentGroup(taken.group);
    ++CurrentGroupOnPath;
    currentPointId = 0;
    return point;
}

const IRouteWrapper::Connections& RouteWrapperTraffic_v2::GetNextGroups() const {
    // The result is a reference, so the empty list must outlive the call.
    static const Connections none;
    return currentGroup ? currentGroup->NextGroups() : none;
}

bool RouteWrapperTraffic_v2::HasNextGroup() const {
    if (!StartingTrafficRoute) {
        Log::Error("WTF _startingTrafficRoute is null");
        return false;
    }
    // A predefined route ends with its last lane, or before a disabled one, even where the road
    // itself leads on.
    if (StartingTrafficRoute->routeType == RouteType::Predefined && (!NextOnPath() || NextOnPath()->Disabled))
        return false;
    return std::ranges::any_of(GetNextGroups(),
                               [&](const Ref<GroupConnection>& next) { return IsUsable(*next); });
}

Handle<TrafficLineGroup> RouteWrapperTraffic_v2::GetNextGroup() const {
    const Connections& connections = GetNextGroups();
    bool isChosen = NextCrossroadDirection >= 0 && NextCrossroadDirection < std::ssize(connections);
    return isChosen ? connections[NextCrossroadDirection]->group : nullptr;
}

// An Inteligent route looks for the emptiest lane; the others look for the connection that leads
// to the next lane of their path. If neither finds one, NextCrossroadDirection is returned
// unchanged, so callers must be ready for -1.
int RouteWrapperTraffic_v2::GetNextCrossroadDirection(const Connections& connections) {
    if (StartingTrafficRoute->routeType == RouteType::Inteligent) {
        ChooseEmptiest(connections);
        return NextCrossroadDirection;
    }
    auto onPath = std::ranges::find_if(connections, [&](const Ref<GroupConnection>& next) {
        return IsUsable(*next) && next->group == NextOnPath();
    });
    if (onPath != connections.end()) NextCrossroadDirection = int(onPath - connections.begin());
    return NextCrossroadDirection;
}

// A coin settles each tie, and a lane with more than ten on it is never chosen. Most cars go straight on, for
// whoever waits to turn left holds up all behind him.
void RouteWrapperTraffic_v2::ChooseEmptiest(const Connections& connections) {
    constexpr int crowded = 10, leastDetour = 2, mostDetour = 7; // cars; a turn is as bad as so many
    // It begins at 10 + 7 = 17, the highest sum that a lane which is not crowded can reach.
    int least = crowded + mostDetour;
    for (int i = 0; i < std::ssize(connections); ++i) {
        if (!IsUsable(*connections[i])) continue;
        int count = connections[i]->group->ObjectsOnGroup;
        if (count > crowded) continue;
        // Only cars pay for turning. Say the lane straight on holds 6 and the turn 3: a detour of
        // 2 gives 5 and the turn wins, 3 gives 6 and the coin decides, and from 4 on it goes
        // straight. If all lanes are crowded, the choice stays as it was.
        if (trafficPointType == PointType::Traffic && connections[i]->direction != Direction::Straight)
            count += Random::Shared().Range(leastDetour, mostDetour + 1);
        if (count > least || (count == least && Random::Shared().Range(0, 2) != 0)) continue;
        NextCrossroadDirection = i;
        least = count;
    }
}

Direction RouteWrapperTraffic_v2::GetCrossroadDirection(CrossroadSide nextSide) const {
    Direction turn = TrafficUtils::TurnBetween(currentGroup->incomingSide, nextSide);
    // None means that the two sides make no known turn. It is logged and still returned, so the
    // caller gets None as its direction.
    if (turn != Direction::None) return turn;
    const std::string& side = ClassOf<CrossroadSide>().FindMember(int(nextSide))->name;
    Log::ErrorFormat("Undefined direction {0}   {0}  {1}", side, GetClass().ShortName());
    return turn;
}

bool RouteWrapperTraffic_v2::HasGreenLight() {
    // The way is chosen before the crossroad is asked, so that the behaviour already has its
    // direction when IsCrossroadFree looks at it.
    if (NextCrossroadDirection == -1) behaviour->GetCrossRoadDirection(GetNextGroups());
    Handle<TrafficCrossing> crossing = currentGroup->crossing;
    if (!crossing) return true;
    // A crossroad asked earlier is left as soon as another takes its place, for LastCrossing can
    // hold only one.
    if (LastCrossing && LastCrossing != crossing) LastCrossing->RemoveCarFromCrossRoad(*behaviour);
    LastCrossing = crossing;
    return crossing->IsCrossroadFree(*currentGroup, *behaviour);
}

void RouteWrapperTraffic_v2::RemoveFromCrossroad(const Handle<TrafficCrossing>& crossing) {
    // Calls from any crossroad but the last one asked, or before the follower is on it, change
    // nothing.
    if (!LastCrossing || LastCrossing != crossing || !behaviour->OnCrossroad) return;
    NextCrossroadDirection = -1;
    behaviour->dir = Direction::None;
    // LastCrossing is already empty while the crossroad removes the follower, so a call back into
    // this method would end at the check above.
    std::exchange(LastCrossing, nullptr)->RemoveCarFromCrossRoad(*behaviour);
}

bool RouteWrapperTraffic_v2::IsUsable(const GroupConnection& connection) const {
    return connection.group && (useDisabledRoutes || !connection.disabled);
}

Handle<TrafficLineGroup> RouteWrapperTraffic_v2::NextOnPath() const {
    const std::vector<Handle<TrafficLineGroup>>& path = StartingTrafficRoute->groups;
    // On a path of three lanes, place 1 gives the lane at 2, and place 2 gives none.
    return CurrentGroupOnPath + 1 < std::ssize(path) ? path[CurrentGroupOnPath + 1] : nullptr;
}

} // namespace TrafficSystem
