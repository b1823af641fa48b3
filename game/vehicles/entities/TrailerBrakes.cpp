/*
 * Copies the brake and handbrake input of the cab's driver to every wheel of the trailer at each
 * physics step, in the place that StepOrder::trailerBrakes gives it.
 */
#include "game/vehicles/entities/TrailerBrakes.h"

#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TrailerBrakes) {
    c.Base<Component>().Order(Hook::PhysicsStep, Kordyn::StepOrder::trailerBrakes).FIELD(cab);
}

void TrailerBrakes::OnCreated() {
    axles = Get<Kordyn::Axles>();
}

void TrailerBrakes::OnPhysicsStep() {
    // With no cab or controller the wheels keep the values they last had.
    if (!cab || !cab->carController) return;
    const Kordyn::CarController& driver = *cab->carController;
    for (const Handle<Kordyn::Wheel>& wheel : axles->allWheels) {
        wheel->brake = driver.brake;
        wheel->handbrake = driver.handbrakeInput;
    }
}

} // namespace Lotmark
