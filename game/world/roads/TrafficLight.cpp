#include "game/world/roads/TrafficLight.h"

#include "engine/render/Renderer.h"

namespace TrafficSystem {

DESCRIBE(LightState) {
    c.VALUE(Red).VALUE(Green).VALUE(Yellow).VALUE(YellowAndRed);
}
DESCRIBE(TrafficLight) {
    c.Base<engine::Component>().FIELD(lightRenderer);
}

} // namespace TrafficSystem
