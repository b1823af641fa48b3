#pragma once

#include "engine/base/Color.h"
#include "engine/base/Random.h"
#include "engine/base/Vector2.h"
#include "game/world/roads/QuadTree.h"
#include "game/world/roads/TrafficPointData.h"

namespace engine {
class Transform;
}

namespace TrafficSystem {

class TrafficEditorConfig;
class TrafficLineGroup;
class TrafficPoint;

// Searches, curves and turns on the lanes.
namespace TrafficUtils {

using LaneTree = QuadTree<engine::Ref<TrafficPointData>>;

engine::Ref<TrafficEditorConfig> Config();

// Over the points of all lanes of a network. Built anew after lanes have come or gone, so do not keep it.
const LaneTree& QuadTreeOfLanes(PointType type);
inline const LaneTree& TrafficQuadTree() {
    return QuadTreeOfLanes(PointType::Traffic);
}
// None when no point is nearer than that. It looks only half as far along each axis, plus the rest of those
// leaves.
engine::Ref<TrafficPointData> GetClosestTrafficPoint(const engine::Vector3& position, float maxDistance);

inline engine::Vector3 Lerp(const engine::Vector3& a, const engine::Vector3& b, float t) {
    return a * (1 - t) + b * t;
}
// t, kept within the first range, in terms of the second.
float Range(float baseMin, float baseMax, float targetMin, float targetMax, float t);
engine::Vector3 ClosestPointOnLine(const engine::Vector3& p1, const engine::Vector3& p2,
                                   const engine::Vector3& point);

template <class Vector>
Vector Bezier2(const Vector& start, const Vector& end, const Vector& control, float t) {
    return start * ((1 - t) * (1 - t)) + control * (2 * t * (1 - t)) + end * (t * t);
}
engine::Vector3 Bezier3(const engine::Vector3& start, const engine::Vector3& end,
                        const engine::Vector3& control1, const engine::Vector3& control2, float t);
// Sums of chords, each `step` of the curve long. The cubic one leaves out a chord that ends exactly at the
// end.
float Bezier2Length(const engine::Vector3& start, const engine::Vector3& end, const engine::Vector3& control,
                    float step);
float Bezier3Length(const engine::Vector3& start, const engine::Vector3& end, const engine::Vector3& control1,
                    const engine::Vector3& control2, float step);

bool IsNeighbor(const engine::Handle<TrafficLineGroup>& toCheck,
                const engine::Handle<TrafficLineGroup>& neighbor);
// None for a U-turn.
Direction TurnBetween(CrossroadSide from, CrossroadSide to);
Direction GetTurnDirectionFromCrossroad(TrafficLineGroup& from, const TrafficLineGroup& to);
// The arm of a crossroad or driveway at which a direction points.
CrossroadSide GetSide(const engine::Transform& crossroad, const engine::Vector3& direction);
CrossroadSide GetCrossingSide(const TrafficCrossing& crossing, const TrafficPoint& point);

// No element stays in its place.
template <class T>
std::vector<T>& ShuffleList(std::vector<T>& list, engine::Random& random = engine::Random::Shared()) {
    for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[i], list[random.Range(0, i)]);
    return list;
}

// For one frame, while DebugDraw is on.
void DrawGLLine(const engine::Vector3& a, const engine::Vector3& b, const engine::Color& color);
void DrawGLArrow(const engine::Vector3& from, const engine::Vector3& to, const engine::Color& color);
void DrawGLCube(const engine::Vector3& centre, float size, const engine::Color& color);
void DrawGLQuad(const engine::Vector3& p1, const engine::Vector3& p2, const engine::Vector3& p3,
                const engine::Vector3& p4, const engine::Color& color);

} // namespace TrafficUtils

} // namespace TrafficSystem
