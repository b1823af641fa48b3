/*
 * Keeps the last three road points handed over, in a component that is found or made on demand, so
 * a caller needs no setup in the scene.
 */
#include "tools/debug/spare/GPSDebug.h"

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace TrafficSystem::GPS {

using namespace engine;

DESCRIBE(GPSDebug) {
    c.Base<Component>().FIELD(ClosestPoint).FIELD(closestNextPoint).FIELD(targetPoint);
}

Handle<GPSDebug> GPSDebug::Instance() {
    // Searched for at each call and not cached, so a new one is made in the active scene if the
    // old one has gone.
    Handle<GPSDebug> found = scenes.Find<GPSDebug>();
    return found ? found : scenes.Active()->Create("GPSDebug")->Add<GPSDebug>();
}

void GPSDebug::SetPointsToDebug(Point closest, Point closestNext, Point target) {
    GPSDebug& debug = *Instance();
    debug.ClosestPoint = std::move(closest);
    debug.closestNextPoint = std::move(closestNext);
    debug.targetPoint = std::move(target);
}

} // namespace TrafficSystem::GPS

namespace Lotmark {

DESCRIBE(GPSCrossingGizmos) {
    c.Base<engine::Component>().FIELD(gizmoColorBase).FIELD(colliderCenter);
}

} // namespace Lotmark
