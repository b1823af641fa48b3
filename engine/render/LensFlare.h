#pragma once

#include "engine/render/Light.h"
#include "engine/render/Texture.h"

namespace engine {

// The glare of a lamp. It faces the camera and fades behind objects.
class LensFlare final : public Component {
    DESCRIBED(LensFlare)

public:
    float brightness = 1;
    Color color = Color::White();
    float size = 1;               // metres across at brightness 1
    float spread = 95;            // degrees from its forward axis, beyond which it is dark
    Ref<Texture> picture;         // none: nothing is drawn
    Handle<Light> light;          // follows the brightness: so head lights light the road
    float lightPerBrightness = 1; // its intensity at brightness 1

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;
};

} // namespace engine
