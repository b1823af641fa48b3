/*
 * Plane geometry for placing things: poses move and turn in their own axes, and outlines are
 * tested against points and each other. The right side is derived from the heading, so a heading
 * must have length 1 for distances to come out in metres. Distances to a line build on the clamped
 * share along it, so they are measured to the stretch between its two ends.
 */
#include "tools/town/geometry/Pose.h"

namespace town {

using namespace engine;

namespace {

bool HasPartingEdge(const Outline& a, const Outline& b) {
    constexpr float touching = 0.005f; // metres
    for (size_t i = 0; i < a.size(); i++) {
        Vector2 across = RightOf((a[(i + 1) % a.size()] - a[i]).Normalized());
        auto along = [&](const Vector2& point) { return Dot(point - a[i], across); };
        // Both outlines are measured across the edge, so it doesn't matter which way round they
        // run. Spans of 0..10 and 9.997..20 share 3 mm and count as parted.
        auto [lowA, highA] = std::ranges::minmax(a, {}, along);
        auto [lowB, highB] = std::ranges::minmax(b, {}, along);
        if (along(highA) - along(lowB) < touching || along(highB) - along(lowA) < touching) return true;
    }
    return false;
}

} // namespace

float Pose::Yaw() const {
    float degrees = ToDegrees(Atan2(ahead.x, ahead.y));
    // A heading that rounding puts just below 0 stays there, or it would jump to almost 360.
    return degrees < -0.0005f ? degrees + 360 : degrees;
}

Pose Pose::Moved(float right, float forward) const {
    return {at + RightOf(ahead) * right + ahead * forward, ahead, height};
}

Pose Pose::Turned(float degreesClockwise) const {
    float angle = ToRadians(degreesClockwise);
    return {at, ahead * Cos(angle) + RightOf(ahead) * Sin(angle), height};
}

Outline Pose::Corners(const Rect& local) const {
    Vector2 low = local.Min(), high = local.Max();
    return {Moved(low.x, low.y).at, Moved(high.x, low.y).at, Moved(high.x, high.y).at,
            Moved(low.x, high.y).at};
}

Outline Pose::Around(float width, float length) const {
    return Corners({-width / 2, -length / 2, width, length});
}

Rect BoundsOf(std::span<const Vector2> points) {
    if (points.empty()) return {};
    Vector2 low = points[0], high = low;
    for (const Vector2& point : points) {
        low = Min(low, point);
        high = Max(high, point);
    }
    return Rect::FromMinMax(low, high);
}

float ShareAlong(const Vector2& point, const Vector2& a, const Vector2& b) {
    float square = (b - a).LengthSquared();
    // When a and b are the same point, the share is 0 instead of a division by 0.
    return square > 0 ? Clamp01(Dot(point - a, b - a) / square) : 0;
}

float DistanceToLine(const Vector2& point, const Vector2& a, const Vector2& b) {
    return Distance(point, Lerp(a, b, ShareAlong(point, a, b)));
}

bool IsInside(const Vector2& point, const Outline& outline) {
    bool isInside = false;
    for (size_t i = 0; i < outline.size(); i++) {
        const Vector2 &a = outline[i], &b = outline[(i + 1) % outline.size()];
        // Counting one end but not the other keeps a corner at the point's height from being
        // crossed twice. Level edges drop out too, so the division below is never by 0.
        if ((a.y > point.y) == (b.y > point.y)) continue;
        if (point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y)) isInside = !isInside;
    }
    return isInside;
}

bool Overlap(const Outline& a, const Outline& b) {
    // The parting line may run along an edge of either outline, so both are asked.
    return !HasPartingEdge(a, b) && !HasPartingEdge(b, a);
}

Vector2 Meeting(const Pose& a, const Pose& b) {
    float turning = Turning(a.ahead, b.ahead);
    if (std::abs(turning) < 0.01f) return (a.at + b.at) / 2;
    // From (0, 0) along (0, 1) and from (5, 3) along (1, 0) this is -3 / -1 = 3, so they meet at
    // (0, 3). A negative factor puts the point behind a.
    return a.at + a.ahead * (Turning(b.at - a.at, b.ahead) / turning);
}

} // namespace town
