#pragma once

#include "engine/scene/Component.h"
#include "game/world/gps/GPSMatcher.h"

namespace Lotmark {
class NavigationPoint;
}

namespace TrafficSystem::GPS {

// A waypoint of a mission as the GPS knows it. The mission's own waypoint tells it what happens, and the
// NavigationPoint beside it has the state.
class GPSWaypoint final : public engine::Component {
    DESCRIBED(GPSWaypoint)

public:
    // By index once the GPS guides through them.
    inline static std::vector<engine::Handle<GPSWaypoint>> GPSWaypoints;
    inline static bool visitedAll = false;

    int index = 0;
    bool optional = false;
    bool isTheLastPoint = false;

    LanePoint CachedGPSPoint; // none off the lanes and in a closed street
    Route PathToNextWaypoint; // from the last one back to the first

    bool IsVisited() const { return HasState("visited"); }
    bool IsActiveWaypoint() const { return HasState("active"); }

    void Init(int newIndex, bool isOptional);
    void OnBecameActive();
    void OnVisited();
    void GuideHere(bool guides); // where the GPS does not guide through all waypoints
    void CacheGPSPoint();        // where its section begins
    void CacheClosestGPSPoint(); // for guiding

    void OnCreated() override;
    void OnDestroyed() override;

private:
    bool HasState(std::string_view name) const;
    void Cache(const LanePoint& point);

    engine::Handle<Lotmark::NavigationPoint> navigationPoint;
};

} // namespace TrafficSystem::GPS
