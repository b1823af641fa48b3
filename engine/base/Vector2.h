#pragma once

#include "engine/base/Maths.h"

namespace engine {

// A point or direction in a plane.
struct Vector2 {
    float x = 0;
    float y = 0;

    static constexpr Vector2 Zero() { return {}; }
    static constexpr Vector2 One() { return {1, 1}; }
    static constexpr Vector2 Right() { return {1, 0}; }
    static constexpr Vector2 Up() { return {0, 1}; }

    constexpr float LengthSquared() const { return x * x + y * y; }
    float Length() const { return std::sqrt(LengthSquared()); }
    // Length 1, or zero when it is too short to have a direction.
    Vector2 Normalized() const {
        float length = Length();
        return length > 1e-5f ? *this / length : Vector2{};
    }

    constexpr float& operator[](int axis) { return axis == 0 ? x : y; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : y; }

    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator+(const Vector2& o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(const Vector2& o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2& operator+=(const Vector2& o) { return *this = *this + o; }
    constexpr Vector2& operator-=(const Vector2& o) { return *this = *this - o; }
    constexpr Vector2& operator*=(float f) { return *this = *this * f; }
    constexpr Vector2& operator/=(float f) { return *this = *this / f; }
    friend constexpr Vector2 operator*(float f, const Vector2& v) { return v * f; }
    constexpr bool operator==(const Vector2&) const = default;
};

constexpr float Dot(const Vector2& a, const Vector2& b) {
    return a.x * b.x + a.y * b.y;
}
constexpr Vector2 Scale(const Vector2& a, const Vector2& b) {
    return {a.x * b.x, a.y * b.y};
}
constexpr Vector2 Min(const Vector2& a, const Vector2& b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y)};
}
constexpr Vector2 Max(const Vector2& a, const Vector2& b) {
    return {std::max(a.x, b.x), std::max(a.y, b.y)};
}
inline float Distance(const Vector2& a, const Vector2& b) {
    return (a - b).Length();
}
inline Vector2 ClampLength(const Vector2& v, float maxLength) {
    float length = v.Length();
    return length > maxLength ? v * (maxLength / length) : v;
}
constexpr bool Approximately(const Vector2& a, const Vector2& b) {
    return (a - b).LengthSquared() < 1e-10f;
}

// In degrees, 0..180.
inline float Angle(const Vector2& a, const Vector2& b) {
    return ToDegrees(std::abs(Atan2(a.x * b.y - a.y * b.x, Dot(a, b))));
}
// In degrees, positive when b lies to the left of a.
inline float SignedAngle(const Vector2& a, const Vector2& b) {
    return ToDegrees(Atan2(a.x * b.y - a.y * b.x, Dot(a, b)));
}

} // namespace engine
