/*
 * Samples a gradient: one Blend serves the colour keys and the alpha keys separately, and Evaluate
 * joins both results.
 */
#include "engine/base/Gradient.h"

namespace engine {
namespace {

template <class Key, class T>
T Blend(const std::vector<Key>& keys, T Key::*value, float time, bool steps, T none) {
    if (keys.empty()) return none;
    auto next = std::ranges::lower_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return keys.front().*value;
    if (next == keys.end()) return keys.back().*value;
    if (steps) return (*next).*value;
    const Key& previous = next[-1];
    // The search found the first key not before time, so previous.time < time <= next->time and
    // the divisor is above zero.
    return Lerp(previous.*value, (*next).*value, (time - previous.time) / (next->time - previous.time));
}

} // namespace

Color Gradient::Evaluate(float time) const {
    Color color = Blend(colors, &GradientColorKey::color, time, steps, Color::White());
    return color.WithAlpha(Blend(alphas, &GradientAlphaKey::alpha, time, steps, 1.0f));
}

} // namespace engine
