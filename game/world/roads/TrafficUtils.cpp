#include "game/world/roads/TrafficUtils.h"

#include "engine/render/DebugDraw.h"
#include "engine/scene/Transform.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/roads/TrafficEditorConfig.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficPoint.h"

namespace TrafficSystem::TrafficUtils {

using namespace engine;

Ref<TrafficEditorConfig> Config() {
    return Core::Config()->GetDeserializedPropertyTree<TrafficEditorConfig>(TrafficEditorConfig::ConfigKey);
}

const LaneTree& QuadTreeOfLanes(PointType type) {
    struct Built {
        int version = -1;
        LaneTree tree{{}};
    };
    static std::array<Built, PointTypeCount> trees;
    Built& built = trees.at(std::size_t(type));
    int version = TrafficLineGroup::RegistryVersion(type);
    if (std::exchange(built.version, version) == version) return built.tree;
    std::vector<Ref<TrafficPointData>> points;
    for (const Handle<TrafficLineGroup>& group : TrafficLineGroup::TrafficLineGroups(type))
        points.insert(points.end(), group->points.begin(), group->points.end());
    return built.tree = QuadTreeOf(points);
}

Ref<TrafficPointData> GetClosestTrafficPoint(const Vector3& position, float maxDistance) {
    return TrafficQuadTree().GetClosestPoint(position, maxDistance);
}

float Range(float baseMin, float baseMax, float targetMin, float targetMax, float t) {
    if (baseMax == baseMin) baseMax += 0.001f;
    t = t < baseMin ? baseMin : std::min(t, baseMax);
    return targetMin + (t - baseMin) / (baseMax - baseMin) * (targetMax - targetMin);
}

Vector3 ClosestPointOnLine(const Vector3& p1, const Vector3& p2, const Vector3& point) {
    Vector3 along = (p2 - p1).Normalized();
    return p1 + along * Dot(point - p1, along);
}

Vector3 Bezier3(const Vector3& start, const Vector3& end, const Vector3& control1, const Vector3& control2,
                float t) {
    Vector3 a = end + (control1 - control2) * 3 - start;
    Vector3 b = (start + control2) * 3 - control1 * 6;
    return start + ((control1 - start) * 3 + (b + a * t) * t) * t;
}

float Bezier2Length(const Vector3& start, const Vector3& end, const Vector3& control, float step) {
    float length = 0;
    for (float t = 0; step > 0 && t <= 1 - step; t += step)
        length += Distance(Bezier2(start, end, control, t), Bezier2(start, end, control, t + step));
    return length;
}

float Bezier3Length(const Vector3& start, const Vector3& end, const Vector3& control1,
                    const Vector3& control2, float step) {
    float length = 0;
    for (float t = 0; step > 0 && t < 1 - step; t += step)
        length += Distance(Bezier3(start, end, control1, control2, t),
                           Bezier3(start, end, control1, control2, t + step));
    return length;
}

bool IsNeighbor(const Handle<TrafficLineGroup>& toCheck, const Handle<TrafficLineGroup>& neighbor) {
    return toCheck && neighbor && std::ranges::count(neighbor->SideLines, toCheck) > 0;
}

Direction TurnBetween(CrossroadSide from, CrossroadSide to) {
    constexpr Direction turns[] = {Direction::None, Direction::Right, Direction::Straight, Direction::Left};
    return turns[(int(to) - int(from)) & 3];
}

Direction GetTurnDirectionFromCrossroad(TrafficLineGroup& from, const TrafficLineGroup& to) {
    if (from.crossing) {
        Direction turn = TurnBetween(from.incomingSide, to.outgoingSide);
        return turn == Direction::None ? Direction::Straight : turn;
    }
    for (const Ref<GroupConnection>& connection : from.NextGroups()) {
        if (connection->group.Get() == &to) return connection->direction;
    }
    return Direction::Straight;
}

CrossroadSide GetSide(const Transform& crossroad, const Vector3& direction) {
    float x = Dot(crossroad.Right(), direction), z = Dot(crossroad.Forward(), direction);
    if (x >= std::abs(z)) return CrossroadSide::Right;
    if (z >= std::abs(x)) return CrossroadSide::Top;
    return -x >= std::abs(z) ? CrossroadSide::Left : CrossroadSide::Bottom;
}

CrossroadSide GetCrossingSide(const TrafficCrossing& crossing, const TrafficPoint& point) {
    return crossing.GetSide(point.Transform().Forward() * (point.nextConnection.point ? 1.0f : -1.0f));
}

void DrawGLLine(const Vector3& a, const Vector3& b, const Color& color) {
    DebugDraw::Line(a, b, color);
}

void DrawGLArrow(const Vector3& from, const Vector3& to, const Color& color) {
    DebugDraw::Line(from, to, color);
    Vector3 ahead = (to - from).Normalized();
    for (float degrees : {150.0f, 210.0f})
        DebugDraw::Line(to - ahead + Quaternion::Euler(0, degrees, 0) * ahead, to, color);
}

void DrawGLCube(const Vector3& centre, float size, const Color& color) {
    const Vector3 axes[] = {{size / 2, 0, 0}, {0, size / 2, 0}, {0, 0, size / 2}};
    for (int face = 0; face < 6; ++face) {
        Vector3 middle = centre + axes[face % 3] * (face < 3 ? 1.0f : -1.0f);
        Vector3 u = axes[(face + 1) % 3], v = axes[(face + 2) % 3];
        DrawGLQuad(middle - u - v, middle + u - v, middle - u + v, middle + u + v, color);
    }
}

void DrawGLQuad(const Vector3& p1, const Vector3& p2, const Vector3& p3, const Vector3& p4,
                const Color& color) {
    DebugDraw::Quad({p1, p3, p4, p2}, color);
}

} // namespace TrafficSystem::TrafficUtils
