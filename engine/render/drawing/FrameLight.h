#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/drawing/FrameBlock.h"

namespace engine {

// Three numbers and a fourth, as shaders take them.
inline Vector4 With(const Vector3& v, float w) {
    return {v.x, v.y, v.z, w};
}

// Fills in what lights a picture: sun, ambient light, sky, fog, and the lamps that matter most to it.
void FillLight(FrameBlock& block, const Camera& camera);

// From display values to amounts of light, as the shaders do it.
Vector3 ToLinear(const Color& color);

} // namespace engine
