#pragma once

#include "engine/render/Overrides.h"
#include "engine/scene/Component.h"

namespace engine {
class Light;
class Renderer;
} // namespace engine
namespace Kordyn {
class CarBlinkers;
}

namespace Lotmark {

class Car;

// Lights the road ahead of a player's car. Those of the own one it switches on at dusk and off at dawn.
class HeadLights final : public engine::Component {
    DESCRIBED(HeadLights)

public:
    engine::Handle<engine::Light> beam; // switched off in the template, with its full intensity
    // Inactive there. It stands in for the beam where the picture's quality has no lamps.
    engine::Handle<engine::Renderer> patch;
    float patchDistance = 7; // metres from the beam to its middle

    void OnStarted() override;
    void OnFrame() override;

private:
    void FollowDaylight(float daylight);
    bool LayPatchOnGround();
    void ShowPatch(float alpha);

    engine::Handle<Car> car;
    engine::Handle<Kordyn::CarBlinkers> blinkers;
    engine::LayerMask ground;
    float fullIntensity = 0;
    bool isDark = false;
    float shownAlpha = 0;
    engine::Overrides patchValues;
};

} // namespace Lotmark
