#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {

enum class LightKind { Spot = 0, Directional = 1, Point = 2 };
enum class ShadowKind { None = 0, Hard = 1, Soft = 2 };

// Lights the scene along its object's forward axis, or all around. Of the directional lights only one, the
// sun, counts for a picture, and it alone casts shadows.
class Light final : public Component {
    DESCRIBED(Light)

public:
    static std::vector<Handle<Light>> All(); // of the loaded scenes, enabled or not
    // The enabled directional light that reaches most of these layers; of equals, the one that is meant for
    // fewest others. So a light for the user interface leaves the town its own.
    static Handle<Light> Sun(LayerMask layers = LayerMask::All());

    LightKind kind = LightKind::Point;
    Color color = Color::White();
    float intensity = 1;
    float bounceIntensity = 1;
    float range = 10;         // metres
    float spotAngle = 30;     // degrees, the whole cone
    bool onlyAtNight = false; // fades in as the sky gets dark
    LayerMask mask = LayerMask::All();
    ShadowKind shadows = ShadowKind::None;
    float shadowStrength = 1;
    float shadowBias = 0.05f;      // metres towards the light
    float shadowNormalBias = 0.4f; // in texels of the shadow map, along the surface's normal

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
