/*
 * Does the plane geometry of poses and headings, and derives a leg's headings and curvatures from
 * its places. Height plays no part in distances or headings.
 */
#include "tests/support/player/Way.h"

namespace Lotmark {

using namespace engine;

GroundPose GroundPose::Of(const SceneObject& object) {
    return {object.Transform().Position(), YawOf(object.Transform().Forward())};
}

Vector3 GroundPose::Forward() const {
    return {Sin(yaw), 0, Cos(yaw)};
}

Vector3 GroundPose::Right() const {
    return {Cos(yaw), 0, -Sin(yaw)};
}

// The chord of an arc points half the turn aside. With curvature 0.1 and 15.7 m, half is 0.785,
// the chord 14.1 m and the turn 1.57. Almost straight, the division would approach 0 / 0, so the
// chord is the length itself.
GroundPose GroundPose::After(float metres, float curvature) const {
    float half = metres * curvature / 2;
    float chord = std::abs(half) < 1e-4f ? metres : 2 * Sin(half) / curvature;
    return {place + GroundPose{{}, yaw + half}.Forward() * chord, yaw + 2 * half};
}

float FlatDistance(const Vector3& a, const Vector3& b) {
    return Vector2(a.x - b.x, a.z - b.z).Length();
}

float YawOf(const Vector3& direction) {
    return Atan2(direction.x, direction.z);
}

// Wraps into -Pi to Pi: from 3 to -3 is 0.28, not -6.
float TurnBetween(float fromYaw, float toYaw) {
    return Repeat(toYaw - fromYaw + Pi, 2 * Pi) - Pi;
}

void Leg::HeadAlongPoints() {
    auto around = [this](std::size_t i) {
        return std::pair(points[i > 0 ? i - 1 : 0].pose, points[std::min(i + 1, points.size() - 1)].pose);
    };
    for (std::size_t i = 0; i < points.size(); ++i) {
        auto [before, after] = around(i);
        points[i].pose.yaw = YawOf(after.place - before.place);
    }
    // Needs a second pass, as it reads the new heading of the point after.
    for (std::size_t i = 0; i < points.size(); ++i) {
        auto [before, after] = around(i);
        points[i].curvature =
            TurnBetween(before.yaw, after.yaw) / std::max(FlatDistance(before.place, after.place), 0.1f);
    }
}

} // namespace Lotmark
