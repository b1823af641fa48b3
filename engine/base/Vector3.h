#pragma once

#include "engine/base/Maths.h"
#include "engine/base/Vector2.h"

namespace engine {

// A point or direction in space: x right, y up, z forward; metres.
struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    static constexpr Vector3 Zero() { return {}; }
    static constexpr Vector3 One() { return {1, 1, 1}; }
    static constexpr Vector3 Right() { return {1, 0, 0}; }
    static constexpr Vector3 Left() { return {-1, 0, 0}; }
    static constexpr Vector3 Up() { return {0, 1, 0}; }
    static constexpr Vector3 Down() { return {0, -1, 0}; }
    static constexpr Vector3 Forward() { return {0, 0, 1}; }
    static constexpr Vector3 Back() { return {0, 0, -1}; }

    constexpr Vector2 XY() const { return {x, y}; }
    constexpr Vector2 XZ() const { return {x, z}; }
    // The same with another height.
    constexpr Vector3 WithY(float height) const { return {x, height, z}; }

    constexpr float LengthSquared() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(LengthSquared()); }
    // Length 1, or zero when it is too short to have a direction.
    Vector3 Normalized() const {
        float length = Length();
        return length > 1e-5f ? *this / length : Vector3{};
    }

    constexpr float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }

    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator+(const Vector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(const Vector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
    constexpr Vector3& operator-=(const Vector3& o) { return *this = *this - o; }
    constexpr Vector3& operator*=(float f) { return *this = *this * f; }
    constexpr Vector3& operator/=(float f) { return *this = *this / f; }
    friend constexpr Vector3 operator*(float f, const Vector3& v) { return v * f; }
    constexpr bool operator==(const Vector3&) const = default;
};

constexpr float Dot(const Vector3& a, const Vector3& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
constexpr Vector3 Scale(const Vector3& a, const Vector3& b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}
constexpr Vector3 Min(const Vector3& a, const Vector3& b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}
constexpr Vector3 Max(const Vector3& a, const Vector3& b) {
    return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
}
inline float Distance(const Vector3& a, const Vector3& b) {
    return (a - b).Length();
}
inline Vector3 ClampLength(const Vector3& v, float maxLength) {
    float length = v.Length();
    return length > maxLength ? v * (maxLength / length) : v;
}
constexpr bool Approximately(const Vector3& a, const Vector3& b) {
    return (a - b).LengthSquared() < 1e-10f;
}

// In degrees, 0..180.
inline float Angle(const Vector3& a, const Vector3& b) {
    return ToDegrees(Atan2(Cross(a, b).Length(), Dot(a, b)));
}
// In degrees; positive when turning from a to b about the axis is a positive rotation.
inline float SignedAngle(const Vector3& a, const Vector3& b, const Vector3& axis) {
    return Dot(axis, Cross(a, b)) < 0 ? -Angle(a, b) : Angle(a, b);
}
// The part of v that lies along the direction.
constexpr Vector3 Project(const Vector3& v, const Vector3& direction) {
    float square = direction.LengthSquared();
    return square > 0 ? direction * (Dot(v, direction) / square) : Vector3{};
}
// The part of v that lies in the plane with this normal.
constexpr Vector3 ProjectOnPlane(const Vector3& v, const Vector3& normal) {
    return v - Project(v, normal);
}
// Mirrored by the plane with this normal of length 1.
constexpr Vector3 Reflect(const Vector3& v, const Vector3& normal) {
    return v - normal * (2 * Dot(v, normal));
}

} // namespace engine
