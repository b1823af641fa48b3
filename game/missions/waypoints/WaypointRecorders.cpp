/*
 * Ties waypoints to the recording that a rewind plays back. The visit is read and written through
 * IsVisited and SetVisited, and a checkpoint adds a history of its enabled state, with each step
 * handed to the base class as well.
 */
#include "game/missions/waypoints/WaypointRecorders.h"

#include "engine/scene/Scene.h"
#include "game/missions/waypoints/BaseWaypointController.h"
#include "game/missions/waypoints/WaypointElement.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WaypointStateRecorder) {
    c.Base<VisitStateRecorder>();
}

DESCRIBE(CheckpointStateRecorder) {
    c.Base<WaypointStateRecorder>();
}

void WaypointStateRecorder::OnCreated() {
    waypoint = Get<GameFinishMonitor::Waypoints::WaypointElement>();
}

bool WaypointStateRecorder::IsVisited() const {
    return waypoint && waypoint->IsVisited;
}

void WaypointStateRecorder::SetVisited(bool isVisited) {
    if (!waypoint) return;
    // The flag has to change before the route is told, so that the route finds the new state when
    // it looks.
    waypoint->IsVisited = isVisited;
    if (auto route = As<GameFinishMonitor::Waypoints::BaseWaypointController>(waypoint->Controller()))
        route->WaypointStateChanged(*waypoint);
}

void CheckpointStateRecorder::Reset() {
    // Changes from an earlier recording would otherwise answer for times in the new one.
    scriptEnabledChanges.Clear();
    WaypointStateRecorder::Reset();
}

void CheckpointStateRecorder::RecordFrame(float time) {
    WaypointStateRecorder::RecordFrame(time);
    if (waypoint) scriptEnabledChanges.Track(time, waypoint->IsEnabled(), BufferLengthSeconds());
}

void CheckpointStateRecorder::SetFrame(float time) {
    WaypointStateRecorder::SetFrame(time);
    // This sets the state that was tracked for the given time, whatever the checkpoint's state is
    // now.
    if (waypoint) waypoint->SetEnabled(scriptEnabledChanges.GetValue(time));
}

void CheckpointStateRecorder::StopRewind(float time) {
    scriptEnabledChanges.RemoveToTime(time);
    WaypointStateRecorder::StopRewind(time);
}

} // namespace Lotmark
