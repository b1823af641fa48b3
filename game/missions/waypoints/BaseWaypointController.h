#pragma once

#include "game/missions/finish/ConditionController.h"
#include "game/missions/waypoints/WaypointElement.h"

namespace GameFinishMonitor::Waypoints {

// The route of a level: it shows the next few waypoints, takes them in order, and is met after the last.
class BaseWaypointController : public ConditionController {
    DESCRIBED(BaseWaypointController)

public:
    using Point = engine::Handle<WaypointElement>;

    engine::Color activeWaypointColor = engine::Color::Green();

    int Priority() const override { return 1; }
    Element NextElement() const override { return ActiveWaypoint(); }
    bool IsConditionMet() override { return visitedAll; }

    bool VisitedAll() const { return visitedAll; }
    Point ActiveWaypoint() const;                                   // the last one once all are visited
    int ActiveWaypointIndex() const { return activeWaypointIndex; } // Count() once all are visited
    int CurrentWaypointGroupIndex() const;
    engine::Handle<WaypointGroup> CurrentWaypointGroup() const; // may be none
    VisitMode CurrentVisitMode() const;

    using ConditionController::GetElement;
    Point GetElement(int index) const { return GetElement<WaypointElement>(index); }
    Point GetNextPoint(const WaypointElement& waypoint) const; // none after the last
    bool IsDue(const WaypointElement& waypoint) const;         // it may be visited now
    // Slot k has the unvisited one of the current group with the index `startIndex` + k, or none.
    std::vector<Point> GetWaypointsAhead(int startIndex) const;

    void WaypointStateChanged(WaypointElement& waypoint); // a rewind has changed its IsVisited

    void OnCreated() override;

protected:
    void Init() override;
    void InitGameFinishController() override;
    bool CheckElement(FinishConditionElement& element) override;

    virtual void OnActiveWaypointIndexChanged(int) {}
    virtual void MarkActiveWaypoint();
    virtual std::vector<Point> WaypointsToShow() const;                         // some may be none
    virtual std::vector<Point> OpenWaypoints() const;                           // that may be visited now
    const std::vector<Point>& ActiveWaypoints() const { return openWaypoints; } // the same, as they were told
    virtual void HandleWaypointVisited(WaypointElement& waypoint);

private:
    void CollectGroups();
    engine::Handle<WaypointGroup> GroupAt(int place) const; // may be none
    int CountVisited() const;
    int IndexAfterRewind() const;
    void TakePartAgain();              // after it was met
    void SetActiveWaypoint(int index); // what is open now hears of that

    std::vector<engine::Handle<WaypointGroup>> waypointGroups; // by id
    std::vector<Point> openWaypoints;                          // they have heard that they are active
    int activeWaypointIndex = 0;
    bool visitedAll = false;
};

} // namespace GameFinishMonitor::Waypoints
