#pragma once

#include "engine/base/Color.h"

#include <vector>

namespace engine {

struct GradientColorKey {
    float time = 0;
    Color color; // its alpha is not used

    constexpr bool operator==(const GradientColorKey&) const = default;
};

struct GradientAlphaKey {
    float time = 0;
    float alpha = 1;

    constexpr bool operator==(const GradientAlphaKey&) const = default;
};

// A colour over time 0..1. Colour and opacity have keys of their own, by rising time.
struct Gradient {
    std::vector<GradientColorKey> colors;
    std::vector<GradientAlphaKey> alphas;
    bool steps = false; // no blending: each key counts up to its time

    // White where there is no key.
    Color Evaluate(float time) const;

    bool operator==(const Gradient&) const = default;
};

} // namespace engine
