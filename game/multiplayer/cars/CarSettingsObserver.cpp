/*
 * Hands a car's body colour on to its transparent material each time the customizer reports new
 * paint. OnCreated looks up whichever partner was not set and subscribes only when it has both,
 * which is why the handler uses them unchecked.
 */
#include "game/multiplayer/cars/CarSettingsObserver.h"

#include "engine/render/MeshHolder.h"
#include "game/garage/customizing/CarCustomizer.h"
#include "game/vehicles/effects/PlayerTransparency.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(CarSettingsObserver) {
    c.Base<Component>().FIELD(customizer).FIELD(transparencyController);
}

void CarSettingsObserver::OnCreated() {
    if (!customizer) customizer = GetBelow<Customization::CarCustomizer>();
    if (!transparencyController) transparencyController = Get<PlayerTransparency>();
    if (customizer && transparencyController)
        customizer->PaintUpdated.Add(this, &CarSettingsObserver::OnPaintUpdated);
}

void CarSettingsObserver::OnPaintUpdated(const Customization::CarSettings& settings) {
    Handle<Renderer> body = customizer->Body ? customizer->Body->Get<Renderer>() : nullptr;
    if (!body) return;
    // Collected anew before the body's index is asked for, so that the index and the colour change
    // refer to the same collection.
    transparencyController->CollectRenderingData();
    transparencyController->UpdateTransparentMaterialColor(transparencyController->IndexOf(*body),
                                                           settings.BodyColor);
}

} // namespace Lotmark::Multiplayer
