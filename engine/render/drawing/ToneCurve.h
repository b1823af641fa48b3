#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector3.h"

namespace engine {

// How amounts of light are shown, as `Show` in content/Shaders/haze.glsl does it, and the way back.
class ToneCurve {
public:
    static Vector3 Shown(const Vector3& light); // display values
    static Vector3
    Amount(const Color& shown); // what is nearly white counts as a little less: white is endless
};

} // namespace engine
