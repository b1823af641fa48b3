/*
 * Runs the bay in which the player has to park. Its trigger sleeps until the game starts, and its
 * outlines are fitted once a vehicle has loaded. Measuring then begins in one of two ways: the car
 * enters the trigger while parking is active, or the stage starts with the car already inside.
 * What is measured lives in the shared ParkingProperties, not in this element.
 */
#include "game/missions/finish/PrecisionParkingElement.h"

#include "game/common/GameplayEvents.h"
#include "game/missions/finish/ConditionController.h"
#include "game/missions/finish/ParkingProperties.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/GPSWaypoint.h"

#include <limits>

namespace Lotmark {

using namespace engine;
using TrafficSystem::GPS::GPSWaypoint;

DESCRIBE(PrecisionParkingElement) {
    c.Base<GameFinishMonitor::FinishConditionElement>();
}

void PrecisionParkingElement::OnCreated() {
    FinishConditionElement::OnCreated();
    SetTriggerEnabled(false);
    GameplayEvents::GameStarted.Add(this, [this] { SetTriggerEnabled(true); });
}

void PrecisionParkingElement::Init() {
    Handle<GPSWaypoint> gpsPoint = Object().GetOrAdd<GPSWaypoint>();
    // No waypoint can have a higher index, so by index the bay comes last on the route.
    gpsPoint->index = std::numeric_limits<int>::max();
    gpsPoint->isTheLastPoint = true;
    awaitingVehicle =
        GameplayEvents::VehicleLoaded.Add({this, &PrecisionParkingElement::HandleVehicleLoaded});
    Controller()->ConditionStarted.Add(this, &PrecisionParkingElement::HandleConditionStarted);
}

void PrecisionParkingElement::HandleVehicleLoaded() {
    awaitingVehicle.End();
    if (Handle<VehicleVisualPlacement> placement = Get<VehicleVisualPlacement>()) placement->SetupPlacement();
}

void PrecisionParkingElement::HandleConditionStarted() {
    SetNavigationState("active");
    Get<GPSWaypoint>()->OnBecameActive();
    // A car that came in before the stage began was passed over by HandleTriggerEnter and causes
    // no second enter event.
    if (IsInsideTrigger()) StartMeasuring();
}

void PrecisionParkingElement::HandleTriggerEnter(Collider&) {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // Depends on the number of contestants alone, so the car fades even before the parking stage
    // has begun.
    if (vehicle && MissionLeaderboard::Contestants().size() > 1) {
        if (auto transparency = vehicle->GetAbove<PlayerTransparency>())
            transparency->SetTransparent(true, true, PlayerTransparency::Wish::Zone);
    }
    if (ParkingProperties::ParkingActive()->Value()) StartMeasuring();
}

void PrecisionParkingElement::StartMeasuring() {
    ParkingProperties::Precision()->SetValue(0); // nothing is measured while the car faces the wrong way
    ParkingProperties::IsPreciseEnough()->SetValue(false);
    ParkingProperties::ShowIndicator()->SetValue(true);
}

void PrecisionParkingElement::HandleTriggerExit() {
    // Only the indicator goes; the measured values stay until StartMeasuring resets them.
    if (ParkingProperties::ParkingActive()->Value()) ParkingProperties::ShowIndicator()->SetValue(false);
}

} // namespace Lotmark
