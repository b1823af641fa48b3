#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector3.h"

#include <cstdint>

namespace PM {

// How something goes from one value to another: which curve, and at which end it is soft.
enum class EasePMGUI : std::int32_t {
    Linear,
    EaseInQuad,
    EaseOutQuad,
    EaseInOutQuad,
    EaseOutInQuad,
    EaseInCubic,
    EaseOutCubic,
    EaseInOutCubic,
    EaseOutInCubic,
    EaseInQuart,
    EaseOutQuart,
    EaseInOutQuart,
    EaseOutInQuart,
    EaseInQuint,
    EaseOutQuint,
    EaseInOutQuint,
    EaseOutInQuint,
    EaseInSine,
    EaseOutSine,
    EaseInOutSine,
    EaseOutInSine,
    EaseInExpo,
    EaseOutExpo,
    EaseInOutExpo,
    EaseOutInExpo,
    EaseInCirc,
    EaseOutCirc,
    EaseInOutCirc,
    EaseOutInCirc,
    EaseInElastic,
    EaseOutElastic,
    EaseInOutElastic,
    EaseOutInElastic,
    EaseInBack,
    EaseOutBack,
    EaseInOutBack,
    EaseOutInBack,
    EaseInBounce,
    EaseOutBounce,
    EaseInOutBounce,
    EaseOutInBounce
};

// Values on their way: where one is after t of d seconds that begins at b and changes by c (not: ends at c).
// Times outside 0 to d go on along the curve. An unknown curve gives 0.
class EquationsPMGUI {
public:
    static float ChangeFloat(float t, float b, float c, float d, EasePMGUI ease);
    static engine::Vector3 ChangeVector(float t, const engine::Vector3& b, const engine::Vector3& c, float d,
                                        EasePMGUI ease);
    static engine::Color ChangeColor(float t, const engine::Color& begin, const engine::Color& change,
                                     float d, EasePMGUI ease);

    static float EaseNone(float t, float b, float c, float d) { return c * t / d + b; }

// Each curve by its own name, with the same four numbers. EaseInExpo and EaseOutInExpo end a little short.
#define EASING(name)                                        \
    static float name(float t, float b, float c, float d) { \
        return ChangeFloat(t, b, c, d, EasePMGUI::name);    \
    }
#define EASING_FAMILY(name) \
    EASING(EaseIn##name)    \
    EASING(EaseOut##name)   \
    EASING(EaseInOut##name) \
    EASING(EaseOutIn##name)
    EASING_FAMILY(Quad)
    EASING_FAMILY(Cubic)
    EASING_FAMILY(Quart)
    EASING_FAMILY(Quint)
    EASING_FAMILY(Sine)
    EASING_FAMILY(Expo)
    EASING_FAMILY(Circ)
    EASING_FAMILY(Elastic)
    EASING_FAMILY(Back)
    EASING_FAMILY(Bounce)
#undef EASING_FAMILY
#undef EASING
};

} // namespace PM
