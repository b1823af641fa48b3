#pragma once

#include "game/world/map/NavigationPoint.h"

namespace Lotmark {

// Shows a traffic car on map and minimap while it is out of its pool, if the remote value
// "SHOW_TRAFFIC_ON_MAP" says so.
class TrafficNavigationPoint final : public MovingNavigationPoint {
    DESCRIBED(TrafficNavigationPoint)

public:
    void OnDisabled() override;

protected:
    void HandleTrackingStarted(engine::Handle<NavigationWindow> window) override;
};

} // namespace Lotmark
