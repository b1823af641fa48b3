/*
 * Switches a car's sport mode by scaling the live values of its components. OnCreated resets the
 * shared setting and listens to it, and ChangeMode then multiplies each value by its factor when
 * the mode goes on and divides by it when it goes off. No original values are stored, so the two
 * steps must strictly alternate.
 */
#include "game/vehicles/spare/CarSportMode.h"

#include "framework/core/logging/Log.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(CarSportMode) {
    c.Base<Component>().FIELD(maxPower).FIELD(maxTorque).FIELD(shiftTime).FIELD(finalDriveRatio);
    c.FIELD(steerReleaseTime).FIELD(steerTime).FIELD(veloSteerReleaseTime).FIELD(veloSteerTime);
    c.FIELD(forwardGripFactor).FIELD(sidewaysGripFactor).FIELD(brakeFrictionTorque);
    c.FIELD(suspensionRate).FIELD(bumpRate).FIELD(reboundRate).FIELD(engineThrottlePitchFactor);
}

void CarSportMode::OnCreated() {
    SportMode = DrivingProperties::SportMode();
    // Comes before the listener is added, so that this reset does not itself run ChangeMode.
    SportMode->SetValue(false);
    SportMode->ValueChanged.Add(this, &CarSportMode::ChangeMode);
}

void CarSportMode::ChangeMode(const bool& value) {
    Handle<CarController> controller = Get<CarController>();
    Handle<Drivetrain> drivetrain = Get<Drivetrain>();
    Handle<SoundController> sounds = Get<SoundController>();
    Handle<Axles> axles = Get<Axles>();
    Handle<CarDynamics> dynamics = Get<CarDynamics>();
    // Tested before sportMode is changed, so a call that stops here leaves the remembered mode as
    // it was.
    if (!controller || !drivetrain || !sounds || !axles || !dynamics)
        return Nembrio::Log::Warning("Missing some car component");
    // Stores the new mode and compares the old one with it. Without this, a repeated value would
    // scale twice: a factor of 1.2 would become 1.44.
    if (std::exchange(sportMode, value) == value) return;

    // With a factor of 1.2, 300 becomes 360 and later 360 / 1.2 = 300 again. Factors must not be
    // 0, as the division could not bring the value back.
    auto tune = [this](float& tuned, float factor) { tuned = sportMode ? tuned * factor : tuned / factor; };
    tune(drivetrain->maxPower, maxPower);
    tune(drivetrain->maxTorque, maxTorque);
    tune(drivetrain->shiftTime, shiftTime);
    tune(drivetrain->finalDriveRatio, finalDriveRatio);
    tune(controller->steerReleaseTime, steerReleaseTime);
    tune(controller->steerTime, steerTime);
    tune(controller->veloSteerReleaseTime, veloSteerReleaseTime);
    tune(controller->veloSteerTime, veloSteerTime);
    tune(sounds->enginePitchFactor, engineThrottlePitchFactor);
    // Pointers, so that the car's own axles are changed and not copies.
    for (Axle* axle : {&axles->frontAxle, &axles->rearAxle}) {
        tune(axle->forwardGripFactor, forwardGripFactor);
        tune(axle->sidewaysGripFactor, sidewaysGripFactor);
        tune(axle->brakeFrictionTorque, brakeFrictionTorque);
        tune(axle->suspensionRate, suspensionRate);
        tune(axle->bumpRate, bumpRate);
        tune(axle->reboundRate, reboundRate);
    }
    // These come last, when all the axle values are already changed.
    dynamics->SetWheelsParams();
    dynamics->SetBrakes();
}

} // namespace Kordyn
