/*
 * Builds rotations from angles, axes and directions, reads them back as angles, and blends between
 * them. The builders work with half angles, and most results pass through Normalized, which takes
 * out scale and rounding drift. A direction without length gives the identity instead of a
 * division by zero. Because q and -q are the same rotation, the measuring and blending functions
 * look at the sign of w or of the dot product to take the short way.
 */
#include "engine/base/Quaternion.h"

namespace engine {
namespace {

// Into 0..360, where the rounding noise just below 360 counts as 0.
float PositiveDegrees(float radians) {
    float degrees = Repeat(ToDegrees(radians), 360);
    return degrees > 359.9999f ? 0 : degrees;
}

} // namespace

Quaternion Quaternion::Euler(const Vector3& degrees) {
    // Half of each angle, in radians: 90 degrees become Pi / 4.
    Vector3 half = degrees * (Pi / 360);
    Quaternion aboutX{Sin(half.x), 0, 0, Cos(half.x)};
    Quaternion aboutY{0, Sin(half.y), 0, Cos(half.y)};
    Quaternion aboutZ{0, 0, Sin(half.z), Cos(half.z)};
    // The rightmost factor turns first. Angles() takes the rotation apart by this same order, so
    // the two must change together.
    return aboutY * aboutX * aboutZ;
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    float half = degrees * (Pi / 360);
    Vector3 direction = axis.Normalized();
    if (direction == Vector3{}) return {};
    Vector3 v = direction * Sin(half);
    return {v.x, v.y, v.z, Cos(half)};
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& up) {
    Vector3 z = forward.Normalized();
    if (z == Vector3{}) return {};
    // Without length when up is zero or parallel to forward; then any roll will do and FromTo
    // picks one.
    Vector3 x = Cross(up, z).Normalized();
    if (x == Vector3{}) return FromTo(Vector3::Forward(), z);
    return FromAxes(x, Cross(z, x), z);
}

Quaternion Quaternion::FromTo(const Vector3& from, const Vector3& to) {
    Vector3 a = from.Normalized();
    Vector3 b = to.Normalized();
    if (a == Vector3{} || b == Vector3{}) return {};
    float cosine = Dot(a, b);
    // For opposite directions both the cross product and 1 + cosine vanish, so a half turn about
    // some perpendicular axis is used. The test on a.x avoids crossing a with an axis nearly
    // parallel to it.
    if (cosine < -0.999999f) {
        Vector3 side = Cross(std::abs(a.x) < 0.9f ? Vector3::Right() : Vector3::Up(), a);
        return AngleAxis(180, side);
    }
    Vector3 axis = Cross(a, b);
    // Sine and 1 + cosine of the full angle are in the ratio of sine and cosine of its half. At 90
    // degrees that is 1 to 1, which normalizes to 0.707 each.
    return Quaternion{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Quaternion Quaternion::FromAxes(const Vector3& right, const Vector3& up, const Vector3& forward) {
    float trace = right.x + up.y + forward.z;
    Quaternion q;
    // The largest of the four numbers is computed first: the others are divided by it.
    if (trace > 0) {
        // Each branch yields the quaternion times four times its largest number, here w;
        // normalizing removes that factor.
        q = {up.z - forward.y, forward.x - right.z, right.y - up.x, 1 + trace};
    } else if (right.x >= up.y && right.x >= forward.z) {
        q = {1 + right.x - up.y - forward.z, right.y + up.x, right.z + forward.x, up.z - forward.y};
    } else if (up.y >= forward.z) {
        q = {right.y + up.x, 1 - right.x + up.y - forward.z, up.z + forward.y, forward.x - right.z};
    } else {
        q = {right.z + forward.x, up.z + forward.y, 1 - right.x - up.y + forward.z, right.y - up.x};
    }
    return q.Normalized();
}

Vector3 Quaternion::Angles() const {
    Quaternion q = Normalized();
    Vector3 right = q * Vector3::Right();
    Vector3 up = q * Vector3::Up();
    Vector3 forward = q * Vector3::Forward();
    float flat = std::sqrt(right.y * right.y + up.y * up.y);
    // As flat is never negative, pitch stays within -90..90. Euler(100, 0, 0) therefore reads back
    // as 80, 180, 180, which is the same rotation.
    float pitch = Atan2(-forward.y, flat);
    // Looking straight up or down, y and z turn about the same axis: all of it goes to y.
    if (flat < 1e-4f) return {PositiveDegrees(pitch), PositiveDegrees(Atan2(-right.z, right.x)), 0};
    return {PositiveDegrees(pitch), PositiveDegrees(Atan2(forward.x, forward.z)),
            PositiveDegrees(Atan2(right.y, up.y))};
}

void Quaternion::ToAngleAxis(float& degrees, Vector3& axis) const {
    Vector3 v{x, y, z};
    // Only the ratio of the two lengths counts, so the quaternion need not have length 1. A
    // negative w gives angles above 180.
    degrees = ToDegrees(2 * Atan2(v.Length(), w));
    axis = v.Normalized();
    if (axis == Vector3{}) axis = Vector3::Right();
}

Quaternion Quaternion::Normalized() const {
    float length = std::sqrt(Dot(*this, *this));
    if (length < 1e-12f) return {};
    return {x / length, y / length, z / length, w / length};
}

float Angle(const Quaternion& a, const Quaternion& b) {
    Quaternion turn = a.Inverse() * b;
    // Without the absolute value, w = -0.5 would give 240 degrees instead of the short 120.
    return ToDegrees(2 * Atan2(Vector3{turn.x, turn.y, turn.z}.Length(), std::abs(turn.w)));
}

Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t) {
    t = Clamp01(t);
    // A negative dot product means that b lies on the far side; flipping its sign blends the short
    // way.
    float s = Dot(a, b) < 0 ? -t : t;
    return Quaternion{a.x * (1 - t) + b.x * s, a.y * (1 - t) + b.y * s, a.z * (1 - t) + b.z * s,
                      a.w * (1 - t) + b.w * s}
        .Normalized();
}

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t) {
    return SlerpUnclamped(a, b, Clamp01(t));
}

Quaternion SlerpUnclamped(const Quaternion& a, const Quaternion& b, float t) {
    float cosine = Dot(a, b);
    float sign = cosine < 0 ? -1.0f : 1.0f;
    float wa = 1 - t;
    float wb = t;
    // Below about 3.6 degrees between the rotations the sine gets too small to divide by, and the
    // plain weights are close enough.
    if (cosine * sign < 0.9995f) {
        float angle = Acos(cosine * sign);
        float sine = Sin(angle);
        wa = Sin((1 - t) * angle) / sine;
        wb = Sin(t * angle) / sine;
    }
    wb *= sign;
    return Quaternion{a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb, a.w * wa + b.w * wb}
        .Normalized();
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees) {
    float angle = Angle(from, to);
    // Returning the target itself prevents overshooting, and the test for 0 keeps a negative
    // maxDegrees from dividing by zero. With 90 degrees to go and 30 allowed, t is 1/3.
    return angle <= maxDegrees || angle == 0 ? to : SlerpUnclamped(from, to, maxDegrees / angle);
}

} // namespace engine
