#include "game/world/roads/TrafficLight.h"

#include "engine/render/CommonProperties.h"
#include "engine/render/Renderer.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(LightState) {
    c.VALUE(Red).VALUE(Green).VALUE(Yellow).VALUE(YellowAndRed);
}
DESCRIBE(TrafficLight) {
    c.Base<Component>().FIELD(lightRenderer);
}

// The shader takes the colour for a mask: red and green light those lamps, blue the amber one.
void TrafficLight::UpdateState(LightState state) {
    if (!lightRenderer) return;
    constexpr Color masks[] = {{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}, {1, 0, 1, 1}};
    static Overrides lamps; // kept, so that no change allocates
    lamps.Set(colorId, masks[int(state)]);
    lightRenderer->SetOverrides(lamps);
}

} // namespace TrafficSystem
