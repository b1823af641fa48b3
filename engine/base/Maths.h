#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <limits>
#include <numbers>

namespace engine {

inline constexpr float Pi = std::numbers::pi_v<float>;

constexpr float ToRadians(float degrees) {
    return degrees * (Pi / 180);
}
constexpr float ToDegrees(float radians) {
    return radians * (180 / Pi);
}

// These give the same bits on every machine, unlike those of the standard library. Angles in radians.
float Sin(float angle);
float Cos(float angle);
float Tan(float angle);
float Asin(float value);
float Acos(float value);
float Atan(float value);
float Atan2(float y, float x);
float Exp(float value);
float Ln(float value);
float Pow(float base, float exponent);

// Vectors and colours: what can be added and scaled.
template <class T>
concept Blendable = requires(T a, T b, float f) {
    { a + b } -> std::same_as<T>;
    { a - b } -> std::same_as<T>;
    { a* f } -> std::same_as<T>;
}
&&std::is_class_v<T>;

constexpr float Clamp01(float value) {
    return value > 0 ? std::min(value, 1.0f) : 0.0f;
}

constexpr float LerpUnclamped(float a, float b, float t) {
    return a + (b - a) * t;
}
constexpr float Lerp(float a, float b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}
template <Blendable T>
constexpr T LerpUnclamped(const T& a, const std::type_identity_t<T>& b, float t) {
    return a + (b - a) * t;
}
template <Blendable T>
constexpr T Lerp(const T& a, const std::type_identity_t<T>& b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}

// Where value lies between a and b, in 0..1; 0 when a equals b.
constexpr float InverseLerp(float a, float b, float value) {
    return a == b ? 0 : Clamp01((value - a) / (b - a));
}

// From 0 to 1 with a soft start and end.
constexpr float SmoothStep(float a, float b, float t) {
    t = Clamp01(t);
    return LerpUnclamped(a, b, t * t * (3 - 2 * t));
}

// Wraps value into 0..length.
inline float Repeat(float value, float length) {
    return std::clamp(value - std::floor(value / length) * length, 0.0f, length);
}

// Runs up and down between 0 and length.
inline float PingPong(float value, float length) {
    return length - std::abs(Repeat(value, length * 2) - length);
}

// The short way from one angle to another, in degrees within -180..180.
inline float DeltaAngle(float from, float to) {
    float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}
inline float LerpAngle(float a, float b, float t) {
    return a + DeltaAngle(a, b) * Clamp01(t);
}

inline float MoveTowards(float current, float target, float maxStep) {
    float way = target - current;
    return std::abs(way) <= maxStep ? target : current + std::copysign(maxStep, way);
}
template <Blendable T>
T MoveTowards(const T& current, const std::type_identity_t<T>& target, float maxStep) {
    T way = target - current;
    float length = way.Length();
    return length <= maxStep || length == 0 ? target : current + way * (maxStep / length);
}
inline float MoveTowardsAngle(float current, float target, float maxStep) {
    float delta = DeltaAngle(current, target);
    return std::abs(delta) <= maxStep ? target : current + std::copysign(maxStep, delta);
}

constexpr float Dot(float a, float b) {
    return a * b;
}
inline float ClampLength(float value, float maxLength) {
    return std::clamp(value, -maxLength, maxLength);
}

// Follows a target like a spring that never overshoots; it arrives after about smoothTime seconds.
// The velocity belongs to the caller, who keeps it between calls. step is the time since the last call.
template <class T>
T SmoothDamp(const T& current, const std::type_identity_t<T>& target, T& velocity, float smoothTime,
             float step, float maxSpeed = std::numeric_limits<float>::infinity()) {
    if (step <= 0) return current;
    smoothTime = std::max(smoothTime, 0.0001f);
    float omega = 2 / smoothTime;
    float x = omega * step;
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    T way = ClampLength(current - target, maxSpeed * smoothTime);
    T pull = (velocity + way * omega) * step;
    T result = current - way + (way + pull) * decay;
    velocity = (velocity - pull * omega) * decay;
    if (Dot(target - current, result - target) > 0) {
        result = target;
        velocity = T{};
    }
    return result;
}
inline float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float step,
                             float maxSpeed = std::numeric_limits<float>::infinity()) {
    return SmoothDamp(current, current + DeltaAngle(current, target), velocity, smoothTime, step, maxSpeed);
}

// Equal but for rounding: to about six digits.
constexpr bool Approximately(float a, float b) {
    float difference = a < b ? b - a : a - b;
    float size = std::max(a < 0 ? -a : a, b < 0 ? -b : b);
    return difference <= std::max(1e-6f * size, 8 * std::numeric_limits<float>::denorm_min());
}

} // namespace engine
