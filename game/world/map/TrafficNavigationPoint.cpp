/*
 * Puts a traffic car's marker on the views that show streets and switches it off when the car is
 * disabled. The marker is kept for reuse, so its entry has to be switched on and off through
 * SetActive.
 */
#include "game/world/map/TrafficNavigationPoint.h"

#include "game/common/util/RemoteConfig.h"
#include "game/world/map/GPSNavigationItem.h"
#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TrafficNavigationPoint) {
    c.Base<MovingNavigationPoint>();
}

void TrafficNavigationPoint::HandleTrackingStarted(Handle<NavigationWindow> window) {
    if (!window->ShowsStreets() || !IsActive() || !RemoteConfig::GetParameter("SHOW_TRAFFIC_ON_MAP", false))
        return;
    Handle<NavigationItem> item = window->AddPoint(*this);
    if (Handle<GPSNavigationItem> dot = As<GPSNavigationItem>(item)) dot->SetDefaultColor();
    // AddPoint may return a marker that OnDisabled switched off earlier, and it leaves that entry
    // as it was. Null, from a view that gave no marker, is ignored.
    window->SetActive(item, true);
}

void TrafficNavigationPoint::OnDisabled() {
    for (const Handle<NavigationWindow>& window : NavigationWindow::Tracking())
        window->SetActive(window->ItemOf(*this), false);
}

} // namespace Lotmark
