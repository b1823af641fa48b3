/*
 * Keeps the waypoints in one shared list, each with a lane point near it that can serve as a GPS
 * target. OnBecameActive and OnVisited pass on to TrafficGPS what happens, and do nothing unless
 * it guides through waypoints. In the other case GuideHere switches the guidance of the
 * GPSManager. A point has to be cached before its waypoint becomes active, or no target is set.
 */
#include "game/world/gps/GPSWaypoint.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "game/world/gps/GPSManager.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/map/NavigationPoint.h"
#include "game/world/roads/TrafficLineGroup.h"

#include <algorithm>

namespace TrafficSystem::GPS {

using namespace engine;

DESCRIBE(GPSWaypoint) {
    c.Base<Component>().FIELD(index).FIELD(optional).FIELD(isTheLastPoint).METHOD(GuideHere);
}

namespace {

constexpr float waypointSearchDistance = 15; // metres

Handle<TrafficGPS> WaypointGuide() {
    Handle<TrafficGPS> gps = TrafficGPS::Instance();
    return gps && gps->IsGuidingThroughWaypoints() ? gps : nullptr;
}

} // namespace

void GPSWaypoint::OnCreated() {
    GPSWaypoints.push_back(this);
    navigationPoint = Get<Lotmark::NavigationPoint>();
}

void GPSWaypoint::OnDestroyed() {
    std::erase(GPSWaypoints, Handle<GPSWaypoint>(this));
}

bool GPSWaypoint::HasState(std::string_view name) const {
    // Without a NavigationPoint or a state, a waypoint counts as neither visited nor active.
    return navigationPoint && navigationPoint->State() && navigationPoint->State()->name == name;
}

void GPSWaypoint::Init(int newIndex, bool isOptional) {
    index = newIndex;
    optional = isOptional;
    CacheGPSPoint();
}

void GPSWaypoint::CacheGPSPoint() {
    Handle<TrafficGPS> gps = TrafficGPS::Instance();
    Cache(gps ? gps->FindClosestGPSPointsWithIntersect(Transform().Position(), false).closestPoint : nullptr);
}

void GPSWaypoint::CacheClosestGPSPoint() {
    Handle<TrafficGPS> gps = TrafficGPS::Instance();
    Cache(gps ? gps->FindClosestGPSPoint(Transform().Position(), waypointSearchDistance) : nullptr);
}

void GPSWaypoint::Cache(const LanePoint& point) {
    // A point can only have come from an existing GPS, so Instance() needs no check behind it. A
    // point in a disabled lane is dropped, as the search for a route does not enter such lanes.
    CachedGPSPoint = point && !TrafficGPS::Instance()->GroupOf(point)->Disabled ? point : nullptr;
}

void GPSWaypoint::OnBecameActive() {
    if (Handle<TrafficGPS> gps = WaypointGuide(); gps && CachedGPSPoint)
        gps->SetTargetPoint(CachedGPSPoint, true);
}

void GPSWaypoint::GuideHere(bool guides) {
    using Lotmark::GPS::GPSManager;
    Handle<GPSManager> manager = GPSManager::Instance();
    const Vector3 place = Transform().Position();
    // Switching off leaves guidance to another place alone: IsGuidingTo is then false, just like
    // guides.
    if (!manager || manager->IsGuidingTo(place) == guides) return;
    if (guides)
        manager->ActivateGPSToSpecifiedTarget(place, true);
    else
        manager->Deactivate();
}

void GPSWaypoint::OnVisited() {
    Handle<TrafficGPS> gps = WaypointGuide();
    if (!gps) return;
    // Counts this waypoint too, so its state must be visited before the call.
    visitedAll =
        std::ranges::all_of(GPSWaypoints, [](const Handle<GPSWaypoint>& one) { return one->IsVisited(); });
    gps->OnWaypointVisited();
}

} // namespace TrafficSystem::GPS
