/*
 * Scores lanes against a car's position and heading, then hands the best place to the car's route
 * follower. Attach tries the ways across a crossroad first and the lanes near the car second; both
 * searches give a Place, whose lane stays empty if nothing is found. The manager must also know a
 * route for that lane before the car is touched. The finder keeps no state between calls.
 */
#include "game/multiplayer/world/RouteFinder.h"

#include "engine/physics/RigidBody.h"
#include "game/multiplayer/world/MultiplayerTrafficManager.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/traffic/TrafficCarBehaviour.h"

namespace TrafficSystem::Multiplayer {

using namespace engine;

namespace {

constexpr float bonusOfTurn = 0.15f; // for a way that turns as the car does, which may have just begun to

// How well a way across suits a car. The heading decides; but a left turn and the right turn beside it point
// the same way, and so do two lanes, so being far from it counts against it.
float FitOfWay(const Vector3& from, const Vector3& to, const Vector3& position, const Vector3& forward) {
    constexpr float perMetre = 0.03f;
    Vector3 direction = (to - from).Normalized();
    // The best score is 1, for a car on the line and pointing along it. Being 3 m to the side
    // costs 0.09, so the turn bonus of 0.15 makes up for 5 m.
    return Dot(direction, forward) - perMetre * ProjectOnPlane(position - from, direction).Length();
}

} // namespace

bool RouteFinder::Attach(TrafficCarBehaviour& car) const {
    const Vector3 position = car.CarRigidbody()->Position();
    const Vector3 forward = car.CarRigidbody()->Rotation() * Vector3::Forward();
    Place place = FindOnCrossroad(position, forward, car.dir);
    if (!place.lane) place = FindOnLane(position, forward);
    Ref<TrafficRoute> route = place.lane ? manager.FindRoute(*place.lane) : nullptr;
    if (!route) return false;

    IRouteWrapper& follower = *car.routeWrapper;
    // From here on the car changes; the return above leaves it as it was.
    follower.StartingTrafficRoute = route;
    follower.StartingSpawnPoint = nullptr;
    follower.InitRoute(*place.point, place.lane);
    follower.NextCrossroadDirection = place.crossroadDirection;
    const bool isOnCrossing = place.crossroadDirection >= 0;
    if (isOnCrossing)
        car.OverrideTurnDirection = place.lane->NextGroups()[place.crossroadDirection]->direction;
    // On a crossing, TakeOver runs with the turn of the chosen way in force. The override is
    // lifted straight after, so that it doesn't bind later turns.
    car.TakeOver(isOnCrossing);
    car.OverrideTurnDirection = Direction::None;
    return true;
}

Handle<TrafficCrossing> RouteFinder::CrossroadAt(const Vector3& position) {
    for (const Handle<TrafficCrossing>& crossing : TrafficCrossing::Crossings()) {
        // Measured in the crossing's own axes, so a turned one works too. connectionRange holds
        // whole widths: 20 by 30 reaches less than 10 and 15 m from the middle. Height isn't
        // compared.
        Vector3 local = crossing->Transform().DirectionToLocal(position - crossing->Transform().Position());
        if (std::abs(local.x) < crossing->connectionRange.x / 2 &&
            std::abs(local.z) < crossing->connectionRange.y / 2)
            return crossing;
    }
    return nullptr;
}

RouteFinder::Place RouteFinder::FindOnCrossroad(const Vector3& position, const Vector3& forward,
                                                Direction turn) const {
    Place best;
    Handle<TrafficCrossing> crossing = CrossroadAt(position);
    if (!crossing) return best;
    float bestFit = std::numeric_limits<float>::lowest();
    for (CrossroadSide side : AllSides) {
        for (const Handle<TrafficLineGroup>& lane : crossing->IncomingGroups(side)) {
            // A way starts at the lane's last point, so a lane without points can't be scored, and
            // one without a route would make Attach fail.
            if (lane->points.empty() || !manager.FindRoute(*lane)) continue;
            const TrafficLineGroup::Connections& ways = lane->NextGroups();
            for (int i = 0; i < std::ssize(ways); ++i) {
                float fit = FitOfWay(lane->points.back()->Position(),
                                     ways[i]->group->points.front()->Position(), position, forward);
                if (ways[i]->direction == turn) fit += bonusOfTurn;
                if (fit <= bestFit) continue;
                bestFit = fit;
                best = {lane, lane->points.back(), i};
            }
        }
    }
    return best;
}

RouteFinder::Place RouteFinder::FindOnLane(const Vector3& position, const Vector3& forward) const {
    const Ref<SpawnPoint> point = GetBestSpawnPoint(position, forward);
    const Handle<TrafficLineGroup> lane = point ? manager.LaneOf(*point) : nullptr;
    if (!lane) return {};
    int index = point->pointId;
    // If point 5 is still ahead of the car, the route begins at point 4; point 0 has none before
    // it.
    if (index > 0 && Dot(point->Position() - position, forward) > 0) --index; // a route begins behind the car
    return {lane, lane->points[index]};
}

Ref<SpawnPoint> RouteFinder::GetBestSpawnPoint(const Vector3& position, const Vector3& forward) const {
    const BaseTrafficManager::Points nearby = manager.SearchAround(position);
    for (const Ref<SpawnPoint>& point : nearby) {
        Handle<TrafficLineGroup> lane = manager.LaneOf(*point);
        if (!lane || lane->points.size() < 2) continue;
        // The lane's direction is taken from the stretch that ends at the point. Point 0 ends
        // none, so the stretch from 0 to 1 serves.
        int index = std::max(point->pointId, 1);
        if (Dot(lane->points[index]->Position() - lane->points[index - 1]->Position(), forward) > 0)
            return point;
    }
    return nearby.empty() ? nullptr : nearby.front();
}

} // namespace TrafficSystem::Multiplayer
