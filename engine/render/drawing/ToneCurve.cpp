#include "engine/render/drawing/ToneCurve.h"

namespace engine {
namespace {

constexpr float brightest = 0.96f; // more would need so much light that blends with it turn pink

float Shown(float light) {
    float x = light * 0.56f;
    float bent = std::min(x * (x * 2.51f + 0.12f) / (x * (x * 2.43f + 0.66f) + 0.14f), 1.0f);
    float root = std::sqrt(bent);
    return root * (1.15f - 0.15f * root);
}

// Both steps of the curve are quadratic, so each is undone by solving its equation.
float Amount(float shown) {
    float root = (1.15f - std::sqrt(1.3225f - 0.6f * std::min(shown, brightest))) / 0.3f;
    float bent = root * root;
    float a = 2.51f - 2.43f * bent, b = 0.12f - 0.66f * bent, c = -0.14f * bent;
    return (-b + std::sqrt(b * b - 4 * a * c)) / (2 * a) / 0.56f;
}

} // namespace

Vector3 ToneCurve::Shown(const Vector3& light) {
    return {engine::Shown(light.x), engine::Shown(light.y), engine::Shown(light.z)};
}

Vector3 ToneCurve::Amount(const Color& shown) {
    return {engine::Amount(shown.r), engine::Amount(shown.g), engine::Amount(shown.b)};
}

} // namespace engine
