#pragma once

#include "game/world/gps/IGPSArrow.h"
#include "game/world/map/NavigationPoint.h"

namespace Lotmark {

// An arrow of the GPS, which also shows on map and minimap. It sits on the visible part, below the arrow's
// root.
class GPSNavigationPoint final : public MovingNavigationPoint, public TrafficSystem::GPS::IGPSArrow {
    DESCRIBED(GPSNavigationPoint)

public:
    bool Enabled() const override { return isShown; }
    void Enable(bool enable) override;
    void SetPosition(const engine::Vector3& position) override;
    void SetRotation(const engine::Quaternion& rotation) override;
    void SetTilt(const engine::Vector3& degrees) override;

protected:
    void HandleTrackingStarted(engine::Handle<NavigationWindow> window) override;

private:
    struct Marker {
        engine::Handle<NavigationWindow> window;
        engine::Handle<class NavigationItem> item;
    };

    engine::Transform& Root() const;

    bool isShown = true;
    std::vector<Marker> markers;
};

} // namespace Lotmark
