#pragma once

#include "engine/scene/Component.h"
#include "game/vehicles/physics/controllers/IControllerUser.h"

namespace engine {
class Renderer;
}
namespace Kordyn {

class IBrakeLamps;

// Lights the brake lamps of a body while the driver brakes. It needs the body's IBrakeLamps on its object or
// above it.
class BrakeLights final : public engine::Component, public IControllerUser {
    DESCRIBED(BrakeLights)

public:
    engine::Handle<CarController> carController; // none: the one on its object
    engine::Handle<engine::Renderer> bodyRenderer;
    float startValue = 0.01f; // intensity without the brake; with it, 1 more
    bool isBraking = false;   // counts without a controller

    void SetCarController(engine::Handle<CarController> controller) override;
    void UpdateBrakeLights();

    void OnStarted() override;
    void OnFrame() override { UpdateBrakeLights(); }

private:
    engine::Handle<IBrakeLamps> lamps;
    float intensityValue = 0;
};

} // namespace Kordyn
