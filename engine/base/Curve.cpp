#include "engine/base/Curve.h"

#include <algorithm>
#include <cmath>

namespace engine {

Curve Curve::Constant(float value) {
    return {{{0, value, 0, 0}}};
}

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    if (startTime == endTime) return Constant(endValue);
    float slope = (endValue - startValue) / (endTime - startTime);
    return {{{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}}};
}

Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    if (startTime == endTime) return Constant(endValue);
    return {{{startTime, startValue, 0, 0}, {endTime, endValue, 0, 0}}};
}

void Curve::Add(const CurveKey& key) {
    auto place = std::ranges::lower_bound(keys, key.time, {}, &CurveKey::time);
    if (place != keys.end() && place->time == key.time) {
        *place = key;
    } else {
        keys.insert(place, key);
    }
}

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    const CurveKey& a = next[-1];
    const CurveKey& b = *next;
    if (std::isinf(a.outTangent) || std::isinf(b.inTangent)) return a.value;
    float length = b.time - a.time;
    float t = (time - a.time) / length;
    float t2 = t * t;
    float t3 = t2 * t;
    return a.value * (2 * t3 - 3 * t2 + 1) + b.value * (3 * t2 - 2 * t3) +
           length * (a.outTangent * (t3 - 2 * t2 + t) + b.inTangent * (t3 - t2));
}

} // namespace engine
