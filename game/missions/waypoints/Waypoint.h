#pragma once

#include "engine/scene/Calls.h"
#include "game/missions/waypoints/WaypointElement.h"

namespace Lotmark {

class WaypointController;
struct Contestant;

// A waypoint of the game: it has a mark on the map, guides the GPS, sounds when it is visited, and follows
// the contestants of a race.
class Waypoint : public GameFinishMonitor::Waypoints::WaypointElement {
    DESCRIBED(Waypoint)

public:
    float MaxSkipDistance = 100; // metres within which it can be passed by, where its group allows that
    engine::Calls OnActivate;
    engine::Calls OnDeactivate;
    std::string audioToPlay;
    bool mayLieOnTheWay = false; // to an earlier one, so that only who stops there has missed that
    std::string missedTextKey = "missedGate"; // for who has passed it; see StopHints::WarnOfMissed

    virtual bool IsGate() const { return true; }                // one drives through it, in its direction
    virtual bool IsStop() const { return false; }               // one waits in it
    engine::Handle<WaypointController> RouteController() const; // none when its controller is another
    bool IsDue() const;                                         // and not seen ahead of its turn

    int ProgressCode() const;                 // the index + 1000 x the group, as contestants count
    void NotePassage(Contestant& contestant); // on a route of this game

    void Init() override;
    void InitAfterLevelIsLoaded(); // comes with LevelPreload; who adds one later calls it after its start
    void SetActive(float visibility) override;
    void VisitWaypoint() override;
    void OnBecameActive() override;
    void OnBecameInactive() override;

protected:
    bool CheckIfPlayer(const engine::Collider& collider) override;
    bool KeepsTriggerWhileHidden() const override;
    virtual const char* NavigationStateAt(float visibility) const;

    engine::Subscription awaitingLevel;

private:
    void TrackContestant(const engine::Collider& collider);

    bool isInitialized = false;
};

// A waypoint with a sphere as its trigger.
class SphereWaypoint : public Waypoint {
    DESCRIBED(SphereWaypoint)

public:
    bool IsGate() const override { return false; }

protected:
    engine::Vector3 VisualSize() override;
};

} // namespace Lotmark
