#pragma once

#include <vector>

namespace engine {

// One point of a curve, with the slopes at which the curve arrives and leaves. An infinite slope makes a
// step.
struct CurveKey {
    float time = 0;
    float value = 0;
    float inTangent = 0;
    float outTangent = 0;

    constexpr bool operator==(const CurveKey&) const = default;
};

// A value over time, smooth between its keys; before the first and after the last it keeps their value.
struct Curve {
    std::vector<CurveKey> keys; // by rising time

    static Curve Constant(float value);
    static Curve Linear(float startTime, float startValue, float endTime, float endValue);
    static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    // Puts the key in its place; one at the same time is replaced.
    void Add(const CurveKey& key);
    // 0 without keys.
    float Evaluate(float time) const;

    bool operator==(const Curve&) const = default;
};

} // namespace engine
