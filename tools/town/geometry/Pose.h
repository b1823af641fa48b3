#pragma once

#include "engine/base/Rect.h"
#include "engine/base/Vector3.h"

#include <span>
#include <vector>

// The town is laid out flat: a Vector2 holds the world's x and z.
namespace town {

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

using Outline = std::vector<Vector2>;

constexpr Vector2 RightOf(const Vector2& ahead) {
    return {ahead.y, -ahead.x};
}
// Above 0 when b points to the left of a.
constexpr float Turning(const Vector2& a, const Vector2& b) {
    return a.x * b.y - a.y * b.x;
}
constexpr Vector3 Raised(const Vector2& at, float height) {
    return {at.x, height, at.y};
}
constexpr Rect Grown(const Rect& rect, float by) {
    return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}

// A position on the ground with a heading.
struct Pose {
    Vector2 at{};
    Vector2 ahead{0, 1}; // of length 1
    float height = 0;

    Vector3 Position() const { return Raised(at, height); }
    // Degrees clockwise from +z, 0..360.
    float Yaw() const;
    Pose Moved(float right, float forward) const;
    Pose Turned(float degreesClockwise) const;
    // The corners of a rectangle that is given in this pose's axes.
    Outline Corners(const Rect& local) const;
    // The same for one that has the pose in its middle.
    Outline Around(float width, float length) const;
};

Rect BoundsOf(std::span<const Vector2> points);
// Where between a (0) and b (1) the line comes closest to the point.
float ShareAlong(const Vector2& point, const Vector2& a, const Vector2& b);
float DistanceToLine(const Vector2& point, const Vector2& a, const Vector2& b);
bool IsInside(const Vector2& point, const Outline& outline);
// For outlines without dents. Touching does not count.
bool Overlap(const Outline& a, const Outline& b);
// The point where the lines of two headings meet; half way between them when they run alike.
Vector2 Meeting(const Pose& a, const Pose& b);

} // namespace town
