/*
 * Works out where a value is on its way along an easing curve. The three Change functions turn the
 * time into a share u = t / d, have ShareDone pick the curve for it, and scale the whole change by
 * the result. ShareDone splits the number of the curve into a family and a direction. EaseIn holds
 * the formulas, and the other directions are mostly built from it by mirroring and halving.
 */
#include "pluginmanager/toolkit/EquationsPMGUI.h"

#include "engine/reflect/Describe.h"

namespace PM {

using namespace engine;

DESCRIBE(EasePMGUI) {
    c.VALUE(Linear);
    c.VALUE(EaseInQuad).VALUE(EaseOutQuad).VALUE(EaseInOutQuad).VALUE(EaseOutInQuad);
    c.VALUE(EaseInCubic).VALUE(EaseOutCubic).VALUE(EaseInOutCubic).VALUE(EaseOutInCubic);
    c.VALUE(EaseInQuart).VALUE(EaseOutQuart).VALUE(EaseInOutQuart).VALUE(EaseOutInQuart);
    c.VALUE(EaseInQuint).VALUE(EaseOutQuint).VALUE(EaseInOutQuint).VALUE(EaseOutInQuint);
    c.VALUE(EaseInSine).VALUE(EaseOutSine).VALUE(EaseInOutSine).VALUE(EaseOutInSine);
    c.VALUE(EaseInExpo).VALUE(EaseOutExpo).VALUE(EaseInOutExpo).VALUE(EaseOutInExpo);
    c.VALUE(EaseInCirc).VALUE(EaseOutCirc).VALUE(EaseInOutCirc).VALUE(EaseOutInCirc);
    c.VALUE(EaseInElastic).VALUE(EaseOutElastic).VALUE(EaseInOutElastic).VALUE(EaseOutInElastic);
    c.VALUE(EaseInBack).VALUE(EaseOutBack).VALUE(EaseInOutBack).VALUE(EaseOutInBack);
    c.VALUE(EaseInBounce).VALUE(EaseOutBounce).VALUE(EaseInOutBounce).VALUE(EaseOutInBounce);
}

// All of these give the share of the change that is done after a share u of the time.
namespace {

// In the order in which EasePMGUI lists its groups of four, since ShareDone casts a number to it.
enum class CurveFamily { Quad, Cubic, Quart, Quint, Sine, Expo, Circ, Elastic, Back, Bounce };

constexpr float backOvershoot = 1.70158f;
// Larger than backOvershoot because EaseInOut halves the curve: both dip about 0.1 below the
// start.
constexpr float bothWaysOvershoot = 2.5949094f;

float BackIn(float u, float overshoot) {
    return u * u * ((overshoot + 1) * u - overshoot);
}

// Swings with this period, and starts a quarter of it late.
float Swing(float u, float period) {
    return Sin((u - period / 4) * 2 * Pi / period);
}

// Four parabolas. As strength is 2.75 squared, neighbours meet at exactly 1: at u = 2 / 2.75 the
// second gives 0.25 + 0.75 and the third 0.0625 + 0.9375.
float BounceOut(float u) {
    constexpr float strength = 7.5625f;
    auto arc = [u](float middle, float lowest) {
        return strength * (u - middle / 2.75f) * (u - middle / 2.75f) + lowest;
    };
    if (u < 1 / 2.75f) return arc(0, 0);
    if (u < 2 / 2.75f) return arc(1.5f, 0.75f);
    if (u < 2.5f / 2.75f) return arc(2.25f, 0.9375f);
    return arc(2.625f, 0.984375f);
}

float EaseIn(CurveFamily family, float u) {
    switch (family) {
    case CurveFamily::Quad: return u * u;
    case CurveFamily::Cubic: return u * u * u;
    case CurveFamily::Quart: return u * u * u * u;
    case CurveFamily::Quint: return u * u * u * u * u;
    case CurveFamily::Sine: return 1 - Cos(u * Pi / 2);
    // The power alone is still about 0.001 at u = 0, so that much is taken off, and the curve ends
    // at 0.999.
    case CurveFamily::Expo: return u == 0 ? 0 : Pow(2, 10 * (u - 1)) - 0.001f;
    case CurveFamily::Circ: return 1 - std::sqrt(1 - u * u);
    // The formula leaves a small remainder at u = 0, so both ends are returned as they are.
    case CurveFamily::Elastic: return u == 0 || u == 1 ? u : -Pow(2, 10 * (u - 1)) * Swing(u - 1, 0.3f);
    case CurveFamily::Back: return BackIn(u, backOvershoot);
    // EaseOut mirrors this once more, which brings it back to BounceOut(u).
    case CurveFamily::Bounce: return 1 - BounceOut(1 - u);
    }
    return 0;
}

float EaseOut(CurveFamily family, float u) {
    // A mirrored EaseIn would start at 0.001, because that one ends at 0.999.
    if (family == CurveFamily::Expo) return u == 1 ? 1 : 1.001f * (1 - Pow(2, -10 * u));
    // Quad at u = 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
    return 1 - EaseIn(family, 1 - u);
}

float EaseInOut(CurveFamily family, float u) {
    float v = 2 * u - 1; // from the middle
    switch (family) {
    case CurveFamily::Expo:
        if (u == 0 || u == 1) return u;
        return v < 0 ? Pow(2, 10 * v) / 2 - 0.0005f : 1.0005f * (2 - Pow(2, -10 * v)) / 2;
    case CurveFamily::Elastic:
        if (u == 0 || u == 1) return u;
        // Both halves give 0.5 at v = 0, where Swing is -1, so the curve has no jump in the
        // middle.
        return v < 0 ? -Pow(2, 10 * v) * Swing(v, 0.45f) / 2 : Pow(2, -10 * v) * Swing(v, 0.45f) / 2 + 1;
    case CurveFamily::Back:
        return v < 0 ? BackIn(2 * u, bothWaysOvershoot) / 2 : 1 - BackIn(2 - 2 * u, bothWaysOvershoot) / 2;
    default: return v < 0 ? EaseIn(family, 2 * u) / 2 : (1 + EaseOut(family, v)) / 2;
    }
}

float EaseOutIn(CurveFamily family, float u) {
    return u < 0.5f ? EaseOut(family, 2 * u) / 2 : (1 + EaseIn(family, 2 * u - 1)) / 2;
}

// EaseOutCubic is 6: (6 - 1) / 4 = 1 is Cubic, and 5 % 4 = 1 is EaseOut. Inserting a curve in
// EasePMGUI shifts all that follow.
float ShareDone(int ease, float u) {
    if (ease == 0) return u;
    auto family = CurveFamily((ease - 1) / 4);
    switch ((ease - 1) % 4) {
    case 0: return EaseIn(family, u);
    case 1: return EaseOut(family, u);
    case 2: return EaseInOut(family, u);
    default: return EaseOutIn(family, u);
    }
}

bool IsCurve(EasePMGUI ease) {
    return ease >= EasePMGUI::Linear && ease <= EasePMGUI::EaseOutInBounce;
}

} // namespace

// With b = 10, c = 20 and t / d = 0.5, EaseInQuad gives 10 + 20 * 0.25 = 15.
float EquationsPMGUI::ChangeFloat(float t, float b, float c, float d, EasePMGUI ease) {
    return IsCurve(ease) ? b + c * ShareDone(int(ease), t / d) : 0;
}

Vector3 EquationsPMGUI::ChangeVector(float t, const Vector3& b, const Vector3& c, float d, EasePMGUI ease) {
    return IsCurve(ease) ? b + c * ShareDone(int(ease), t / d) : Vector3();
}

Color EquationsPMGUI::ChangeColor(float t, const Color& begin, const Color& change, float d, EasePMGUI ease) {
    return IsCurve(ease) ? begin + change * ShareDone(int(ease), t / d) : Color(0, 0, 0, 0);
}

} // namespace PM
