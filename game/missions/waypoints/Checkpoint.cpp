/*
 * Turns a waypoint into a parking bay whose trigger matches the area fitted to the vehicle, and
 * adds a variant with a timed stop. Setup waits until the vehicle is loaded; then the bay is
 * measured and hidden until the route shows it. Entering and leaving reset the shared parking
 * values, and the timed variant also drives the counter and the hints to the driver.
 */
#include "game/missions/waypoints/Checkpoint.h"

#include "engine/physics/BoxCollider.h"
#include "game/common/GameplayEvents.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/finish/ParkingProperties.h"
#include "game/missions/finish/ParkingSubconditions.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/world/triggers/WaypointVisual.h"

namespace Lotmark::Waypoints {

using namespace engine;

DESCRIBE(Checkpoint) {
    c.Base<Waypoint>();
}
DESCRIBE(StayInsideCheckpoint) {
    c.Base<Checkpoint>().FIELD(waitingTimePropertyName).FIELD(timeToStay);
}

void Checkpoint::OnCreated() {
    Waypoint::OnCreated();
    precision = ParkingProperties::Precision();
    // Added if absent, so the methods below use the placement without a check.
    placement = Object().GetOrAdd<VehicleVisualPlacement>();
}

void Checkpoint::Init() {
    // The bay takes its shape from the vehicle, so the rest of the setup runs on this event rather
    // than at once.
    awaitingLevel = GameplayEvents::VehicleLoaded.Add({this, &Waypoint::InitAfterLevelIsLoaded});
}

void Checkpoint::SetupVisual() {
    placement->SetupPlacement();
    visual = placement->Area();
    if (!visual) return;
    if (Handle<BoxCollider> box = Get<BoxCollider>()) {
        // Width and length come from the area, the height from whichever is taller: an area of 3
        // by 0 by 6 and a box 2 high give 3 by 2 by 6.
        Vector3 size = visual->Size();
        box->SetSize({size.x, std::max(size.y, box->Size().y), size.z}); // the area may be flat
    }
    SetActive(0);
}

void Checkpoint::SetActive(float visibility) {
    if (!visual) return;
    // A value close to 0 counts as hidden and is passed on as exactly 0, so the outlines and the
    // mark agree.
    bool isShown = !Approximately(visibility, 0.0f);
    placement->SetOutlinesShown(isShown);
    Waypoint::SetActive(isShown ? visibility : 0);
}

const char* Checkpoint::NavigationStateAt(float visibility) const {
    // Anything short of full visibility is "ahead", 0.66 as well as 0.
    return Approximately(visibility, 1.0f) ? "active" : "ahead";
}

void Checkpoint::Measure(bool isShown) {
    precision->SetValue(0);
    // Without precision parking the shared flags below are left untouched.
    if (!Get<PrecisionParking>()) return;
    ParkingProperties::IsPreciseEnough()->SetValue(false);
    ParkingProperties::ShowIndicator()->SetValue(isShown);
}

void Checkpoint::VisitWaypoint() {
    Waypoint::VisitWaypoint();
    SetActive(0);
}

void StayInsideCheckpoint::HandleTriggerEnter(Collider& collider) {
    Checkpoint::HandleTriggerEnter(collider);
    // Entering and becoming due can come in either order. The check here and the one in
    // OnBecameActive each cover one of them.
    if (IsDue()) AskToStop();
}

// He may stand in it already.
void StayInsideCheckpoint::OnBecameActive() {
    Checkpoint::OnBecameActive();
    if (IsInsideTrigger()) AskToStop();
}

void StayInsideCheckpoint::AskToStop() {
    // Written anew each time, so a driver who leaves and returns waits the full time again.
    SharedProperties::WaitingTime(waitingTimePropertyName)->SetValue(timeToStay);
    DriverHints::AskToStop();
}

void StayInsideCheckpoint::HandleTriggerExit() {
    if (!IsVisited) DriverHints::HideCounter(); // else it may be the next one's already
    Checkpoint::HandleTriggerExit();
}

void StayInsideCheckpoint::VisitWaypoint() {
    // A repeated visit must not release the driver or clear the waiting time, which a later stop
    // may be using under the same property name.
    if (IsVisited) return;
    DriverHints::LetGo();
    Checkpoint::VisitWaypoint();
    SharedProperties::WaitingTime(waitingTimePropertyName)->SetValue(0);
}

void StayInsideCheckpoint::OnDestroyed() {
    DriverHints::HideCounter();
    Checkpoint::OnDestroyed();
}

} // namespace Lotmark::Waypoints
