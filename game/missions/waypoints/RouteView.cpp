/*
 * Wants the nearby view while an unfinished route has an active waypoint whose centre lies within
 * reach of this object; without a route there is no view.
 */
#include "game/missions/waypoints/RouteView.h"

#include "engine/scene/Scene.h"
#include "game/missions/waypoints/WaypointController.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(RouteView) {
    c.Base<Cameras::NearbyView>();
}

bool RouteView::IsWantedBy(const CompoundVehicle&) const {
    Handle<WaypointController> route = scenes.Find<WaypointController>();
    return route && !route->VisitedAll() && route->ActiveWaypoint() &&
           Distance(route->ActiveWaypoint()->Center(), Transform().Position()) < reach;
}

} // namespace Lotmark
