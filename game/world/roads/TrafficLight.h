#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace TrafficSystem {

enum class LightState { Red, Green, Yellow, YellowAndRed };

// One head of three lamps.
class TrafficLight : public engine::Component {
    DESCRIBED(TrafficLight)

public:
    engine::Handle<engine::Renderer> lightRenderer;

    void UpdateState(LightState state);
};

} // namespace TrafficSystem
