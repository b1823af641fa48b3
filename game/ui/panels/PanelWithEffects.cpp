/*
 * Shows a panel by activating it, starting the slide-in effects that Initialize collected, and
 * activating further objects after a short delay. Until Initialize has run, the list is empty and
 * no effect plays.
 */
#include "game/ui/panels/PanelWithEffects.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PanelWithEffects) {
    c.Base<Component>().FIELD(objectsToShow).FIELD(entry);
    c.METHOD(Initialize).METHOD(PlayShowEffects).METHOD(ShowPanel).METHOD(HidePanel);
}

void PanelWithEffects::Initialize() {
    slideInEffects = Object().GetAllBelow<SlideInEffect>(true);
}

void PanelWithEffects::PlayShowEffects() {
    for (Handle<SlideInEffect> effect : slideInEffects) {
        if (effect) effect->StartEffect();
    }
}

void PanelWithEffects::ShowPanel() {
    Object().SetActive(true);
    PlayShowEffects();
    Start(ShowObjectsSoon());
}

void PanelWithEffects::HidePanel() {
    // Switched off here so that the next show begins without them until its delay has passed.
    SetObjectsActive(false);
    Object().SetActive(false);
}

Routine PanelWithEffects::ShowObjectsSoon() {
    co_await Seconds(0.1);
    SetObjectsActive(true);
}

void PanelWithEffects::SetObjectsActive(bool active) {
    for (Handle<SceneObject> shown : objectsToShow) {
        if (shown) shown->SetActive(active);
    }
}

} // namespace Lotmark
