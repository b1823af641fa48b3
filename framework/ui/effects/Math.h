#pragma once

#include "engine/base/Maths.h"

namespace Nembrio::Effects::Math {

// Carries t from one range over to another. An empty range counts as a very short one.
constexpr float TransformedLerp(float baseMin, float baseMax, float targetMin, float targetMax, float t,
                                bool clampInput) {
    if (baseMin == baseMax) baseMax += 0.001f;
    if (clampInput) t = t < baseMin ? baseMin : std::min(t, baseMax);
    return engine::LerpUnclamped(targetMin, targetMax, (t - baseMin) / (baseMax - baseMin));
}

} // namespace Nembrio::Effects::Math
