#include "game/vehicles/effects/BrakeLights.h"

#include "engine/render/Renderer.h"
#include "game/vehicles/effects/IBrakeLamps.h"
#include "game/vehicles/physics/controllers/CarController.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(IBrakeLamps) {}

DESCRIBE(BrakeLights) {
    c.Base<Component, IControllerUser>().FIELD(carController).FIELD(bodyRenderer).FIELD(startValue);
}

// A trailer is told that nobody drives it, and keeps the controller of its cab.
void BrakeLights::SetCarController(Handle<CarController> controller) {
    if (controller) carController = controller;
}

void BrakeLights::OnStarted() {
    if (!carController) carController = Get<CarController>();
    if (bodyRenderer) lamps = bodyRenderer->GetAbove<IBrakeLamps>();
    intensityValue = startValue;
}

// In real time, so that slow motion does not slow the lamps.
void BrakeLights::UpdateBrakeLights() {
    constexpr float rampSeconds = 0.1f;
    if (!lamps) return;
    float wanted = (carController ? carController->brakeKey : isBraking) ? startValue + 1 : startValue;
    if (intensityValue == wanted) return;
    intensityValue = MoveTowards(intensityValue, wanted, Clock::UnscaledFrameTime() / rampSeconds);
    lamps->SetBrakeLights(intensityValue);
}

} // namespace Kordyn
