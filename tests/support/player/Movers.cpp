/*
 * Takes one snapshot of the cars and people moving nearby, then tells whether any comes close to a
 * point of the way around a given time. Each is carried on in a straight line from the place and
 * velocity it had at construction, so later turns or stops need a new object.
 */
#include "tests/support/player/Movers.h"

#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RigidBody.h"
#include "game/flow/states/GameplayState.h"
#include "game/world/pedestrians/INavMeshAgent.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"

namespace Lotmark {

using namespace engine;

Movers::Movers(const CarMeasures& car, bool turnsRound) {
    Handle<GameplayState> game = GameplayState::Instance();
    // Without a running game the list stays empty, and Cross answers false for every point.
    if (!game) return;
    constexpr float sight = 70; // metres
    const GroundPose pose = car.Pose();
    std::array<Handle<Collider>, 64> found;
    int count = OverlapSphere(pose.place, sight, {.layers = LayerMask::Of({"TrafficCar"})}, found);
    for (const Handle<Collider>& part : std::span(found).first(std::size_t(count))) {
        Handle<RigidBody> body = part->Body();
        if (!body || body->Velocity().Length() < 0.5f) continue;
        // A dot product above 0.8 means headings within about 37 degrees of each other.
        bool goesHisWay = Dot(body->Transform().Forward(), pose.Forward()) > 0.8f;
        if (!goesHisWay || turnsRound) movers.push_back({body->Position(), body->Velocity()});
    }
    for (const Handle<INavMeshAgent>& person : game->LocalNavMeshManager->activeAgents) {
        Vector3 velocity = person->SceneObject().Get<NavigationAgent>()->Velocity();
        if (velocity.Length() > 0.5f && FlatDistance(person->Position(), pose.place) < sight)
            movers.push_back({person->Position(), velocity, true});
    }
}

bool Movers::Cross(const WayPoint& point, float inSeconds) const {
    constexpr float margin = 2.5f; // seconds before and after
    return std::ranges::any_of(movers, [&](const Mover& mover) {
        if (!mover.isPerson && !point.isInJunction) return false;
        Vector3 way = (point.pose.place - mover.place).WithY(0);
        if (!mover.isPerson && way.Length() < 6) return true; // it may be turning
        // Seconds until the mover is nearest the point: 20 m straight ahead at 10 m/s gives 200 /
        // 100 = 2.
        float nearest = Dot(way, mover.velocity) / std::max(mover.velocity.LengthSquared(), 0.01f);
        // Held to the window around his arrival: for inSeconds 1 that is 0 to 3.5, never the past.
        float when = std::clamp(nearest, std::max(inSeconds - margin, 0.0f), inSeconds + margin);
        return FlatDistance(mover.place + mover.velocity * when, point.pose.place) <
               (mover.isPerson ? 2.1f : 2.2f);
    });
}

} // namespace Lotmark
