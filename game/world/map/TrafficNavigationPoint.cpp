#include "game/world/map/TrafficNavigationPoint.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"
#include "game/world/map/GPSNavigationItem.h"
#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TrafficNavigationPoint) {
    c.Base<MovingNavigationPoint>();
}

namespace {

bool ShowsTrafficOnMap() {
    auto remote = Core::GetService<Nembrio::Firebase::IFirebaseRemoteConfigService>();
    const std::string* value = remote ? remote->RemoteConfig().Find("SHOW_TRAFFIC_ON_MAP") : nullptr;
    return value && EqualsIgnoringCase(*value, "true");
}

} // namespace

void TrafficNavigationPoint::HandleTrackingStarted(Handle<NavigationWindow> window) {
    if (!window->ShowsStreets() || !IsActive() || !ShowsTrafficOnMap()) return;
    Handle<NavigationItem> item = window->AddPoint(*this);
    if (Handle<GPSNavigationItem> dot = As<GPSNavigationItem>(item)) dot->SetDefaultColor();
    window->SetActive(item, true);
}

void TrafficNavigationPoint::OnDisabled() {
    for (const Handle<NavigationWindow>& window : NavigationWindow::Tracking())
        window->SetActive(window->ItemOf(*this), false);
}

} // namespace Lotmark
