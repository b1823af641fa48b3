#pragma once

#include "game/missions/objectives/IObjective.h"

namespace Lotmark {

// Let no ghost finish first. It is completed until one does.
class GhostRaceObjective : public Nembrio::Missions::Objective<Nembrio::Missions::ObjectiveData> {
    DESCRIBED(GhostRaceObjective)

public:
    bool canFailMission = true;

    bool IsCompleted() const override { return !HasFailed(); }
    void OnWaypointsFinished(); // by a ghost

private:
    void TrackingStarts() override {}
    void TrackingStops() override {}
};

} // namespace Lotmark
