/*
 * Brings a point together with the windows that show it, whichever comes first: a window that
 * starts tracking raises TrackingStarted, and a point that starts or is enabled goes through those
 * already tracking. Both ways end in HandleTrackingStarted, which adds the marker and then gives
 * it its state. On destruction the point withdraws from the windows and tells the GPS which
 * position is gone.
 */
#include "game/world/map/NavigationPoint.h"

#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/world/gps/GPSManager.h"
#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavigationPoint) {
    c.Base<Component>();
    c.FIELD(ItemTemplatePath).FIELD(MapItemTemplatePath).FIELD(ActiveByDefault).FIELD(_IsKnown);
    c.FIELD(showsOnCompass).FIELD(nameKey).FIELD(icon);
}

DESCRIBE(MovingNavigationPoint) {
    c.Base<NavigationPoint>().FIELD(_Transform);
}

std::string NavigationPoint::TranslatedName() const {
    return nameKey.empty() ? "" : Core::Localization()->GetString(nameKey);
}

void NavigationPoint::SetStateByName(std::string_view name) {
    state = NavigationWindow::Config()->TryGetNavigationPointState(name);
}

void NavigationPoint::ShowState(std::string_view name) {
    SetStateByName(name);
    for (const Handle<NavigationWindow>& window : NavigationWindow::Tracking()) window->SetState(*this);
}

void NavigationPoint::OnCreated() {
    listens = true;
    NavigationWindow::TrackingStarted.Add(this, &NavigationPoint::HandleTrackingStarted);
}

void NavigationPoint::OnEnabled() {
    // An enabling before the start is passed over, as OnStarted then joins the windows itself.
    if (hasStarted) JoinWindows();
}

void NavigationPoint::OnStarted() {
    hasStarted = true;
    JoinWindows();
}

void NavigationPoint::OnDestroyed() {
    // Stops listening first, so that no window can add it again while it leaves.
    NavigationWindow::TrackingStarted.Remove(this, &NavigationPoint::HandleTrackingStarted);
    LeaveWindows();
    if (auto gps = GPS::GPSManager::Instance()) gps->HandleTargetGone(Transform().Position());
}

void NavigationPoint::LeaveWindows() {
    for (const Handle<NavigationWindow>& window : NavigationWindow::Tracking()) window->RemovePoint(*this);
}

void NavigationPoint::JoinWindows() {
    if (!listens) return;
    for (const Handle<NavigationWindow>& window : NavigationWindow::Tracking()) HandleTrackingStarted(window);
}

void NavigationPoint::HandleTrackingStarted(Handle<NavigationWindow> window) {
    // An inactive point is passed over and joins when it is enabled; without a marker there is
    // nothing to give a state to.
    if (!Object().IsActive() || !window->AddPoint(*this)) return;
    window->SetState(*this);
    window->OnPointAdded(*this);
}

Handle<Transform> MovingNavigationPoint::FollowTransform() const {
    return _Transform ? _Transform : Handle<engine::Transform>(&Transform());
}

} // namespace Lotmark
