/*
 * Turns the record of a route into a progress fraction and passes it to a shared temporary
 * property while the objective is tracked.
 */
#include "game/missions/objectives/WaypointObjective.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WaypointObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(visitedAll).FIELD(activeWaypoint).FIELD(waypointsCount);
}
DESCRIBE(WaypointObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(progressBarKey).FIELD(scoreTextLocalKey).FIELD(onlyLead);
}

// The route's length, waypointsCount, outlives a reset.
void WaypointObjectiveData::Reset() {
    ObjectiveData::Reset();
    visitedAll = false;
    activeWaypoint = 0;
}

float WaypointObjective::Progress() const {
    // 3 of 12 waypoints give 0.25; a route without waypoints counts as full, which also avoids
    // dividing by zero.
    return data->waypointsCount < 1 ? 1 : float(data->activeWaypoint) / float(data->waypointsCount);
}

void WaypointObjective::TrackingStarts() {
    auto progress = Core::Data()->GetTemporaryProperty<float>(progressBarKey);
    showing = ProgressUpdated.Add([progress](ObjectiveBase& self) { progress->SetValue(self.Progress()); });
    progress->SetValue(0);
}

} // namespace Lotmark
