/*
 * Hands the marker's position to the GPSManager on a confirmed click and refreshes the tracked
 * icons whenever the manager reports a changed target.
 */
#include "game/world/map/GPSTargetNavigation.h"

#include "engine/scene/SceneObject.h"
#include "game/world/gps/GPSManager.h"
#include "game/world/gps/TrafficGPS.h"

namespace Lotmark {

using namespace engine;
using GPS::GPSManager;

DESCRIBE(GPSTargetNavigation) {
    c.Base<NavigationItem, EventHandler>().FIELD(gpsTargetIcon);
    c.METHOD(SetGPSTarget).METHOD(Select);
}

void GPSTargetNavigation::OnCreated() {
    NavigationItem::OnCreated();
    GPSManager::TargetChanged.Add(this, &GPSTargetNavigation::ShowWhetherTracked);
}

bool GPSTargetNavigation::IsTracked() const {
    return Point() && GPSManager::Instance() && GPSManager::Instance()->IsGuidingTo(WorldPosition());
}

// While it is tracked the route finder answers; otherwise the result of the last attempt counts.
bool GPSTargetNavigation::CannotBeReached() const {
    return IsTracked() ? GPSManager::Instance()->TrafficGPS()->FindsNoWay() : wasRefused;
}

void GPSTargetNavigation::SetGPSTarget() {
    Handle<GPSManager> gps = GPSManager::Instance();
    if (!gps) return;
    // Asked before the call, which can change the target: a false answer for a marker that was
    // tracked is its guidance ending, not a refusal.
    bool wasTracked = IsTracked();
    wasRefused = !gps->ActivateGPSToSpecifiedTarget(WorldPosition(), true) && !wasTracked;
}

void GPSTargetNavigation::Select() {
    NavigationListener::SetSelected(this);
}

void GPSTargetNavigation::OnPointerClick(PointerEvent&) {
    NavigationListener::Selected().Get() == this ? Confirm() : Select();
}

void GPSTargetNavigation::ShowWhetherTracked() {
    // Kept for StaysOnRim, which thus need not ask the GPS.
    showsTracked = IsTracked();
    for (const Handle<SceneObject>& icon : gpsTargetIcon) icon->SetActive(showsTracked);
}

} // namespace Lotmark
