#include "engine/physics/RoadWheel.h"
#include "framework/core/logging/Log.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/TrafficCarBehaviour.h"

// How a traffic car finds its place on its route and the point at which it steers. Segment i leads from point
// i of the route to the next, which says what shape it has.
namespace TrafficSystem {

using namespace engine;

namespace {

constexpr float calculationSteep = 0.1f; // of a segment, between two samples
constexpr float maxSteeringAngle = 45;   // degrees

bool IsReachedByCurve(const TrafficPointData& point) {
    return point.transitionType != TransitionType::Line;
}

} // namespace

// A quadratic curve is sampled one step ahead, which makes the car turn in a little earlier.
Vector3 TrafficCarBehaviour::CurvePoint(std::size_t index, float t) const {
    const Vector3& start = Route[index]->Position();
    const TrafficPointData& end = *Route[index + 1];
    if (end.transitionType == TransitionType::CurveBezier2)
        return TrafficUtils::Bezier2(start, end.Position(), end.curvePoint1, t + calculationSteep);
    return TrafficUtils::Bezier3(start, end.Position(), end.curvePoint1, end.curvePoint2, t);
}

void TrafficCarBehaviour::CalculatePositionOnPath() {
    pathPosition = Route[0]->Position();
    if (Route.size() < 2) return;
    IsReachedByCurve(*Route[1]) ? ProjectOnCurve() : ProjectOnLine();
    if (pathPositionDelta < 1 - calculationSteep || Route.size() <= 2) return;
    Route.erase(Route.begin());
    pathPositionDelta = 0;
    if (Route[0]->newGroup) routeWrapper->RemoveFromCrossroad(Route[0]->crossing);
}

// It never moves back along a curve.
void TrafficCarBehaviour::ProjectOnCurve() {
    for (float t = pathPositionDelta; t <= 1; t += calculationSteep) {
        Vector3 sample = CurvePoint(0, t);
        if ((sample - position).LengthSquared() >= (pathPosition - position).LengthSquared()) continue;
        pathPosition = sample;
        pathPositionDelta = t;
    }
}

void TrafficCarBehaviour::ProjectOnLine() {
    Vector3 along = Route[1]->Position() - pathPosition;
    float squared = along.LengthSquared();
    pathPositionDelta = squared > 0 ? std::max(Dot(position - pathPosition, along) / squared, 0.0f) : 1;
    pathPosition += along * pathPositionDelta;
}

float TrafficCarBehaviour::SightDistance() const {
    return Lerp(frontStopOffset, maxLookPathDistance, currentVelocity / std::max(MaxVelocity, 0.1f));
}

void TrafficCarBehaviour::CalculateAheadPoint() {
    if (Route.empty()) return Nembrio::Log::Info("TRAFFIC: EMPTY ROAD");
    CalculatePositionOnPath();
    bool isTurning = (WaitingOnCrossroad || OnCrossroad) && dir != Direction::Straight;
    lookAheadDistance = isTurning ? frontStopOffset + 2 : SightDistance();
    Walk walk{lookAheadDistance, pathPosition};
    for (std::size_t i = 0; walk.metresLeft > 0 || Route.size() < 3; ++i) {
        if (Route.size() == i + 1 && !ExtendRoute()) break;
        WalkSegment(i, walk);
    }
    lookAheadPosition = walk.point;
    // Only sideways: lengthwise the place on a curve jumps from sample to sample.
    steeringPathPosition = walk.point + ProjectOnPlane(pathPosition - position, forward) * pathCorrection;
}

// False where the road ends or the crossroad is closed: the car then brakes for the last point.
bool TrafficCarBehaviour::ExtendRoute() {
    bool isInLane = routeWrapper->HasNextPoint();
    if (!isInLane && Braking) return false;
    std::size_t known = Route.size();
    if (isInLane || (routeWrapper->HasNextGroup() && routeWrapper->HasGreenLight())) AppendNextPoint();
    Braking |= Route.size() == known;
    if (Route.size() == known) roadEndPos = Route.back()->Position();
    return Route.size() > known;
}

void TrafficCarBehaviour::AppendNextPoint() {
    if (Ref<TrafficPointData> point = routeWrapper->GetNextPoint()) Route.push_back(std::move(point));
}

void TrafficCarBehaviour::WalkSegment(std::size_t index, Walk& walk) const {
    if (walk.metresLeft <= 0) return;
    const TrafficPointData& end = *Route[index + 1];
    if (IsReachedByCurve(end)) {
        float t = index == 0 ? pathPositionDelta : 0;
        for (Vector3 last = CurvePoint(index, t); t < 1 && walk.metresLeft > 0; last = walk.point) {
            walk.point = CurvePoint(index, t += calculationSteep);
            walk.metresLeft -= Distance(last, walk.point);
        }
        return;
    }
    Vector3 start = index == 0 ? pathPosition : Route[index]->Position();
    float length = index == 0 ? Distance(start, end.Position()) : end.transitionLength;
    walk.point =
        length <= walk.metresLeft ? end.Position() : Lerp(start, end.Position(), walk.metresLeft / length);
    walk.metresLeft -= length;
}

Vector3 TrafficCarBehaviour::GetSteeringPoint() {
    Walk walk{std::min(maxSteeringPathDistance, lookAheadDistance), pathPosition};
    for (std::size_t i = 0; i + 1 < Route.size(); ++i) WalkSegment(i, walk);
    return walk.point;
}

void TrafficCarBehaviour::CalculateTargetSteeringAngle() {
    float angle = SignedAngle(forward.WithY(0), (steeringPathPosition - position).WithY(0), Vector3::Up());
    steeringAngle = std::clamp(angle, -maxSteeringAngle, maxSteeringAngle);
    if (wheelColliders.size() < 4) return;
    wheelColliders[0]->SetSteerAngle(steeringAngle);
    wheelColliders[1]->SetSteerAngle(steeringAngle);
}

// The way is its route from where it is, and the rest of the lane in which that ends.
float TrafficCarBehaviour::DistanceFromWay(const Vector3& point) const {
    Vector3 from = (pathPosition - point).WithY(0);
    float least = from.LengthSquared();
    auto passTo = [&](const Vector3& place) {
        Vector3 to = (place - point).WithY(0), along = to - from;
        float share = Clamp01(-Dot(from, along) / std::max(along.LengthSquared(), 1e-6f));
        least = std::min(least, (from + along * share).LengthSquared());
        from = to;
    };
    for (std::size_t i = 0; i + 1 < Route.size(); ++i) {
        if (IsReachedByCurve(*Route[i + 1])) {
            for (float t = i == 0 ? pathPositionDelta : 0; t < 1 - calculationSteep; t += calculationSteep)
                passTo(CurvePoint(i, t));
        }
        passTo(Route[i + 1]->Position());
    }
    if (routeWrapper->HasNextPoint()) {
        std::span rest = std::span(routeWrapper->GetCurrentGroup()->points)
                             .subspan(std::size_t(Route.back()->pointId) + 1);
        for (const Ref<TrafficPointData>& next : rest.first(std::min<std::size_t>(rest.size(), 5)))
            passTo(next->Position());
    }
    return std::sqrt(least);
}

} // namespace TrafficSystem
