#pragma once

#include "engine/base/Vector3.h"

namespace engine {

// A rotation in space. a * b turns by b first, then by a.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static constexpr Quaternion Identity() { return {}; }
    // Degrees about each axis, applied about z, then x, then y.
    static Quaternion Euler(const Vector3& degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler(Vector3{x, y, z}); }
    static Quaternion AngleAxis(float degrees, const Vector3& axis);
    // Its z axis points forward and its y axis as far up as it can.
    static Quaternion LookRotation(const Vector3& forward, const Vector3& up = Vector3::Up());
    // The shortest turn that brings one direction to the other.
    static Quaternion FromTo(const Vector3& from, const Vector3& to);
    // From the three axes of a rotated frame, each of length 1.
    static Quaternion FromAxes(const Vector3& right, const Vector3& up, const Vector3& forward);

    // Degrees about each axis in 0..360, as Euler takes them.
    Vector3 Angles() const;
    // The turn as one angle in degrees, 0..360, about an axis of length 1.
    void ToAngleAxis(float& degrees, Vector3& axis) const;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;

    constexpr Quaternion operator*(const Quaternion& o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
                w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Quaternion& operator*=(const Quaternion& o) { return *this = *this * o; }
    constexpr Vector3 operator*(const Vector3& v) const {
        Vector3 u{x, y, z};
        Vector3 t = Cross(u, v) * 2;
        return v + t * w + Cross(u, t);
    }
    constexpr bool operator==(const Quaternion&) const = default;
};

constexpr float Dot(const Quaternion& a, const Quaternion& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
// The angle between two rotations in degrees, 0..180.
float Angle(const Quaternion& a, const Quaternion& b);
// Blends by the short way: Slerp with even speed, Lerp faster to compute.
Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t);
Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
Quaternion SlerpUnclamped(const Quaternion& a, const Quaternion& b, float t);
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees);
// The same rotation but for rounding.
inline bool Approximately(const Quaternion& a, const Quaternion& b) {
    return std::abs(Dot(a, b)) > 1 - 1e-6f;
}

} // namespace engine
