/*
 * Moves and turns an arrow by its root, tilts only the visible part, and switches the markers that
 * windows with streets made for it together with the arrow.
 */
#include "game/world/map/GPSNavigationPoint.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GPSNavigationPoint) {
    c.Base<MovingNavigationPoint, TrafficSystem::GPS::IGPSArrow>();
}

Transform& GPSNavigationPoint::Root() const {
    return Object().Parent()->Transform();
}

void GPSNavigationPoint::Enable(bool enable) {
    constexpr Vector3 farAway{4000, 4000, 0};
    if (std::exchange(isShown, enable) == enable) return;
    // Showing it again does not bring it back, so the caller must set a position too.
    if (!enable) SetPosition(farAway);
    for (const Marker& marker : markers) {
        if (marker.window) marker.window->SetActive(marker.item, enable);
    }
}

void GPSNavigationPoint::SetPosition(const Vector3& position) {
    Root().SetPosition(position);
}

void GPSNavigationPoint::SetRotation(const Quaternion& rotation) {
    Root().SetRotation(rotation);
}

void GPSNavigationPoint::SetTilt(const Vector3& degrees) {
    Transform().SetLocalAngles(degrees);
}

void GPSNavigationPoint::HandleTrackingStarted(Handle<NavigationWindow> window) {
    if (!window->ShowsStreets()) return;
    // A window may come twice; its old marker is dropped from the list first, along with those of
    // windows that are gone.
    std::erase_if(markers, [&](const Marker& marker) { return !marker.window || marker.window == window; });
    markers.push_back({window, window->AddPoint(*this)});
    window->SetActive(markers.back().item, isShown);
}

} // namespace Lotmark
