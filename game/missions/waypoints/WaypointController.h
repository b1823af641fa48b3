#pragma once

#include "game/missions/objectives/WaypointObjective.h"
#include "game/missions/waypoints/BaseWaypointController.h"
#include "game/missions/waypoints/StopHints.h"

namespace Lotmark {

class CompoundVehicle;
class LotmarkMission;
class Waypoint;

// The game's route. It counts for the mission's WaypointObjective, and knows groups whose waypoints may be
// skipped or taken in any order.
class WaypointController final : public GameFinishMonitor::Waypoints::BaseWaypointController {
    DESCRIBED(WaypointController)

public:
    using VisitMode = GameFinishMonitor::Waypoints::VisitMode;
    using WaypointElement = GameFinishMonitor::Waypoints::WaypointElement;

    const engine::Ref<WaypointObjective>& Objective() const { return objective; } // may be none

    void OnCreated() override;
    void OnFrame() override;

private:
    void InitGameFinishController() override;
    bool CheckElement(GameFinishMonitor::FinishConditionElement& element) override;
    void OnActiveWaypointIndexChanged(int index) override;
    void MarkActiveWaypoint() override;
    std::vector<Point> WaypointsToShow() const override;
    std::vector<Point> OpenWaypoints() const override;

    void HandleMissionStarted();
    void HandleConditionMet();
    void HandleConditionMissed();
    void CountForObjective();
    void InitVisitMode();
    void CheckForSkip(const engine::Vector3& player);
    bool OnlyLeads() const;                   // to the mission's other goals
    void LeaveOutUntil(const Waypoint* next); // none: all
    bool MayRewind() const;
    void CheckForMiss(const CompoundVehicle& vehicle);
    bool HasPassedBeside(const Waypoint& gate, const engine::Vector3& player);
    bool HasLostWay(const Waypoint& gate, const CompoundVehicle& vehicle);
    static bool SeesWayTo(const Waypoint& gate);
    void ForgetMiss();

    StopHints stopHints;
    engine::Handle<LotmarkMission> mission;
    engine::Ref<WaypointObjective> objective;
    bool owesUpdate = false; // the objective hears of a rewind when that has ended
    bool checksForSkips = false;
    std::optional<float> lastDepth;    // metres that he is behind the plane of the active gate
    std::optional<float> lastDistance; // metres from the player to the active waypoint
    bool hasMissed = false;            // the active gate, and sees no way back
    float gateDistance = 0;            // metres in the last frame
    float leavingFor = 0;              // seconds for which he has driven away from the gate
    float strayingFor = 0;             // the same, with no way on in the picture
    float standingFor = 0;             // likewise
    float seenFor = 0;                 // seconds for which it has been there
};

} // namespace Lotmark
