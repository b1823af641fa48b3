/*
 * Judges how the player's car is parked. PrecisionParking turns the distance and angle measured by
 * VehicleVisualPlacement into a precision and compares it with the required one, ApproachAngle
 * checks the rough heading, and StopVehicle checks that the car rests on its wheels. The first two
 * work together through shared properties: ApproachAngle brings the angle into the precision and
 * switches the indicator, and PrecisionParking shows or hides the window on that change.
 */
#include "game/missions/finish/ParkingSubconditions.h"

#include "engine/base/Clock.h"
#include "framework/core/logging/Log.h"
#include "game/common/Moment.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/finish/ParkingIndicatorHud.h"
#include "game/missions/finish/ParkingProperties.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PrecisionParking) {
    c.Base<SubconditionController>().FIELD(maxRewardedDistance).FIELD(maxApproachAngle);
}
DESCRIBE(ApproachAngle) {
    c.Base<SubconditionController>();
}
DESCRIBE(StopVehicle) {
    c.Base<SubconditionController>();
}

void PrecisionParking::OnCreated() {
    placement = Get<VehicleVisualPlacement>();
    precision = ParkingProperties::Precision();
    requiredPrecision = ParkingProperties::RequiredPrecision();
    isPreciseEnough = ParkingProperties::IsPreciseEnough();
    includeAngle = ParkingProperties::IncludeAngle();
    showIndicator = ParkingProperties::ShowIndicator();
    requiredPrecision->SetValue(ParkingProperties::defaultRequiredPrecision);
    showIndicator->ValueChanged.Add(
        this, [](bool shown) { DriverHints::SetWindowShown(ParkingIndicatorHud::windowKey, shown); });
}

void PrecisionParking::OnDestroyed() {
    showIndicator->SetValue(false);
    // Hides the window whether or not the line above raised a change.
    DriverHints::SetWindowShown(ParkingIndicatorHud::windowKey, false);
}

// Asking also publishes: the precision and the verdict are written on each call, and the HUD takes
// its colour from the verdict.
bool PrecisionParking::IsConditionMet() {
    precision->SetValue(CalculatePrecision());
    isPreciseEnough->SetValue(precision->Value() >= requiredPrecision->Value());
    return isPreciseEnough->Value();
}

// Who stands and waits for the end is told what is missing.
void PrecisionParking::HandleConditionFailed() {
    constexpr float creeping = 0.3f;        // metres a second
    constexpr float patience = 2, rest = 5; // seconds; then he is told again
    if (!Moment::PlayerDrives()) return;
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // Each call adds a frame's time, so the count is in seconds only if this runs once a frame.
    // Moving, or having no car, resets it to 0.
    stoodFor = vehicle && vehicle->Velocity() <= creeping ? stoodFor + FrameTime() : 0;
    if (stoodFor <= patience) return;
    // From -5 the count needs 7 more seconds of standing to pass 2 again.
    stoodFor = -rest;
    DriverHints::Remind("WindowPopupOrange", "parking.notYet");
}

float PrecisionParking::CalculatePrecision() const {
    constexpr float angleAllowance = 0.05f;
    auto off = placement ? placement->Measure() : VehicleVisualPlacement::Deviation();
    float nearness = Clamp01((maxRewardedDistance - off.distance) / maxRewardedDistance);
    if (!includeAngle->Value()) return nearness;
    // The allowance forgives the first 1.5 of 30 degrees.
    float straightness = Clamp01((maxApproachAngle - off.angle) / maxApproachAngle + angleAllowance);
    // Straightness is scaled by nearness, so a straight car far away earns nothing. At 1 of 5
    // metres and 6 of 30 degrees, nearness is 0.8 and straightness 0.85, which gives 0.74; at 15
    // degrees it is 0.62, below the default requirement of 0.7.
    return (nearness + straightness * nearness) * 0.5f;
}

void ApproachAngle::OnCreated() {
    isCorrect = ParkingProperties::IsCorrectApproachAngle();
    // Set before the handler is added, so the handler does not run for it; the indicator is hidden
    // directly below.
    isCorrect->SetValue(false);
    isCorrect->ValueChanged.Add(this, &ApproachAngle::HandleAngleChanged);
    ParkingProperties::ShowIndicator()->SetValue(false);
    includeAngle = ParkingProperties::IncludeAngle();
    includeAngle->SetValue(true);
}

bool ApproachAngle::IsConditionMet() {
    constexpr float widestAngle = 100; // degrees
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // A car standing across at 90 degrees still passes, one at 120 does not.
    isCorrect->SetValue(vehicle &&
                        Angle(vehicle->Transform().Forward(), Transform().Forward()) < widestAngle);
    return isCorrect->Value();
}

void ApproachAngle::HandleAngleChanged(bool isRight) {
    Nembrio::Log::InfoFormat("aproach angle changed to: {0}", isRight ? "True" : "False");
    ParkingProperties::ShowIndicator()->SetValue(isRight);
}

void ApproachAngle::HandleConditionFailed() {
    DriverHints::Remind("WindowPopupOrange", "parking.turnAround");
}

bool StopVehicle::IsConditionMet() {
    constexpr float standstill = 0.11f; // metres a second
    constexpr float onWheels = 0.7f;    // not on its side or roof
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // An upward part of 0.7 allows a tilt of about 45 degrees.
    return vehicle && vehicle->Velocity() < standstill && vehicle->Transform().Up().y > onWheels;
}

} // namespace Lotmark
