#pragma once

#include "game/missions/objectives/IObjective.h"

namespace Lotmark {

// How far the player has come along a route.
class WaypointObjectiveData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(WaypointObjectiveData)

public:
    bool visitedAll = false;
    int activeWaypoint = -1;
    int waypointsCount = 0;

    void Reset() override;
};

// Pass all waypoints. Whoever counts them writes into the record and calls Update.
class WaypointObjective : public Nembrio::Missions::Objective<WaypointObjectiveData>, public IObjective {
    DESCRIBED(WaypointObjective)

public:
    using WithRecord::WithRecord;

    std::string progressBarKey = "ProgressBarKey"; // of the temporary property that gets its progress
    std::string scoreTextLocalKey;
    bool onlyLead = false; // to the mission's other goals, so he may leave them out

    bool IsCompleted() const override { return onlyLead || data->visitedAll; }
    float Progress() const override;
    std::string ProgressText() const override { return GetScoreValue() + "/" + GetCompletionValue(); }

    std::string GetCompletionValue() const override { return std::to_string(data->waypointsCount); }
    std::string GetScoreValue() const override { return std::to_string(data->activeWaypoint); }
    std::string GetScoreText() const override { return scoreTextLocalKey; }

private:
    void TrackingStarts() override;
    void TrackingStops() override { showing.End(); }

    engine::Subscription showing;
};

} // namespace Lotmark
