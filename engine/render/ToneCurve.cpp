#include "engine/render/ToneCurve.h"

namespace engine {
namespace {

constexpr float brightest = 0.96f; // more would need so much light that blends with it turn pink

// Both steps of the curve are quadratic, so each is undone by solving its equation.
float Amount(float shown) {
    float root = (1.15f - std::sqrt(1.3225f - 0.6f * std::min(shown, brightest))) / 0.3f;
    float bent = root * root;
    float a = 2.51f - 2.43f * bent, b = 0.12f - 0.66f * bent, c = -0.14f * bent;
    return (-b + std::sqrt(b * b - 4 * a * c)) / (2 * a) / 0.56f;
}

} // namespace

Vector3 ToneCurve::Amount(const Color& shown) {
    return {engine::Amount(shown.r), engine::Amount(shown.g), engine::Amount(shown.b)};
}

} // namespace engine
