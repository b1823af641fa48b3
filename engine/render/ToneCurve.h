#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector3.h"

namespace engine {

// How amounts of light are shown, as `Show` in content/Shaders/haze.glsl does it, and the way back.
class ToneCurve {
public:
    // To display values.
    static Vector3 Shown(const Vector3& light) { return {Shown(light.x), Shown(light.y), Shown(light.z)}; }
    // What is nearly white counts as a little less: white is endless.
    static Vector3 Amount(const Color& shown);

private:
    static float Shown(float light) {
        float x = light * 0.56f;
        float bent = std::min(x * (x * 2.51f + 0.12f) / (x * (x * 2.43f + 0.66f) + 0.14f), 1.0f);
        float root = std::sqrt(bent);
        return root * (1.15f - 0.15f * root);
    }
};

} // namespace engine
