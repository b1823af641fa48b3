#pragma once

#include "engine/base/Maths.h"
#include "engine/base/Vector3.h"

namespace engine {

// Four numbers: a point in homogeneous coordinates, a tangent, shader values.
struct Vector4 {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;

    static constexpr Vector4 Zero() { return {}; }
    static constexpr Vector4 One() { return {1, 1, 1, 1}; }

    constexpr Vector3 XYZ() const { return {x, y, z}; }

    constexpr float LengthSquared() const { return x * x + y * y + z * z + w * w; }
    float Length() const { return std::sqrt(LengthSquared()); }
    // Length 1, or zero when it is too short to have a direction.
    Vector4 Normalized() const {
        float length = Length();
        return length > 1e-5f ? *this / length : Vector4{};
    }

    constexpr float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : axis == 2 ? z : w; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : axis == 2 ? z : w; }

    constexpr Vector4 operator-() const { return {-x, -y, -z, -w}; }
    constexpr Vector4 operator+(const Vector4& o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
    constexpr Vector4 operator-(const Vector4& o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
    constexpr Vector4 operator*(float f) const { return {x * f, y * f, z * f, w * f}; }
    constexpr Vector4 operator/(float f) const { return {x / f, y / f, z / f, w / f}; }
    constexpr Vector4& operator+=(const Vector4& o) { return *this = *this + o; }
    constexpr Vector4& operator-=(const Vector4& o) { return *this = *this - o; }
    constexpr Vector4& operator*=(float f) { return *this = *this * f; }
    constexpr Vector4& operator/=(float f) { return *this = *this / f; }
    friend constexpr Vector4 operator*(float f, const Vector4& v) { return v * f; }
    constexpr bool operator==(const Vector4&) const = default;
};

constexpr float Dot(const Vector4& a, const Vector4& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
constexpr Vector4 Scale(const Vector4& a, const Vector4& b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w};
}
constexpr Vector4 Min(const Vector4& a, const Vector4& b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z), std::min(a.w, b.w)};
}
constexpr Vector4 Max(const Vector4& a, const Vector4& b) {
    return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z), std::max(a.w, b.w)};
}
inline float Distance(const Vector4& a, const Vector4& b) {
    return (a - b).Length();
}
inline Vector4 ClampLength(const Vector4& v, float maxLength) {
    float length = v.Length();
    return length > maxLength ? v * (maxLength / length) : v;
}
constexpr bool Approximately(const Vector4& a, const Vector4& b) {
    return (a - b).LengthSquared() < 1e-10f;
}

} // namespace engine
