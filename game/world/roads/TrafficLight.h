#pragma once

#include "engine/scene/Component.h"

namespace engine {
class LensFlare;
class Renderer;
} // namespace engine

namespace TrafficSystem {

enum class LightState { Red, Green, Yellow, YellowAndRed };

// One head of three lamps.
class TrafficLight : public engine::Component {
    DESCRIBED(TrafficLight)

public:
    engine::Handle<engine::Renderer> lightRenderer;
    engine::Handle<engine::LensFlare> glare; // below that one's object, on the lamp that is lit

    void UpdateState(LightState state);

private:
    void ShowGlare(LightState state);
};

} // namespace TrafficSystem
