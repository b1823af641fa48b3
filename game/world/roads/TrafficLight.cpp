#include "game/world/roads/TrafficLight.h"

#include "engine/render/CommonProperties.h"
#include "engine/render/LensFlare.h"
#include "engine/render/Renderer.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(LightState) {
    c.VALUE(Red).VALUE(Green).VALUE(Yellow).VALUE(YellowAndRed);
}
DESCRIBE(TrafficLight) {
    c.Base<Component>().FIELD(lightRenderer).FIELD(glare);
}

// The shader takes the colour for a mask: red and green light those lamps, blue the amber one.
void TrafficLight::UpdateState(LightState state) {
    if (!lightRenderer) return;
    constexpr Color masks[] = {{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}, {1, 0, 1, 1}};
    static Overrides lamps; // kept, so that no change allocates
    lamps.Set(colorId, masks[int(state)]);
    lightRenderer->SetOverrides(lamps);
    ShowGlare(state);
}

void TrafficLight::ShowGlare(LightState state) {
    if (!glare) return;
    struct Lamp {
        float height; // in the model
        Color color;
    };
    constexpr Lamp red{0.82f, {1, 0.1f, 0.06f, 1}}, amber{0.5f, {1, 0.55f, 0.05f, 1}},
        green{0.18f, {0.05f, 1, 0.35f, 1}};
    const Lamp& lit = state == LightState::Green ? green : state == LightState::Yellow ? amber : red;
    glare->color = lit.color;
    glare->Transform().SetLocalPosition({0, lit.height, -0.5f});
}

} // namespace TrafficSystem
