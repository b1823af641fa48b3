#include "game/vehicles/effects/BrakeLights.h"

#include "engine/render/Renderer.h"
#include "game/garage/customizing/CarMaterialPropertyBlock.h"
#include "game/vehicles/physics/controllers/CarController.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(BrakeLights) {
    c.Base<Component, IControllerUser>().FIELD(carController).FIELD(bodyRenderer).FIELD(startValue);
}

// A trailer is told that nobody drives it, and keeps the controller of its cab.
void BrakeLights::SetCarController(Handle<CarController> controller) {
    if (controller) carController = controller;
}

void BrakeLights::OnStarted() {
    if (!carController) carController = Get<CarController>();
    if (bodyRenderer)
        propertyBlock = bodyRenderer->GetAbove<Lotmark::Customization::CarMaterialPropertyBlock>();
    intensityValue = startValue;
}

// In real time, so that slow motion does not slow the lamps.
void BrakeLights::UpdateBrakeLights() {
    constexpr float rampSeconds = 0.1f;
    if (!propertyBlock) return;
    float wanted = (carController ? carController->brakeKey : isBraking) ? startValue + 1 : startValue;
    if (intensityValue == wanted) return;
    intensityValue = MoveTowards(intensityValue, wanted, Clock::UnscaledFrameTime() / rampSeconds);
    propertyBlock->SetBrakeLights(intensityValue);
}

} // namespace Kordyn
