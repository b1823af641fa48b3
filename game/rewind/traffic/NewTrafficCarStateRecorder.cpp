/*
 * Records a traffic car in two parts: sampled poses of body and wheels, and the driving facts that
 * Read copies from the car and its route follower. Hold makes the body kinematic, so that in a
 * rewind the car is moved by SetObjectState and not by physics. Resume then either gives the car
 * back to its manager's pool or writes the facts back and lets it drive on. `shown` carries the
 * last displayed body state from the rewind into Resume.
 */
#include "game/rewind/traffic/NewTrafficCarStateRecorder.h"

#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/traffic/CarTrafficManager.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/traffic/TrafficCarVisualUpdate.h"

namespace Lotmark {

using namespace engine;
using namespace TrafficSystem;

DESCRIBE(NewTrafficCarStateRecorder) {
    c.Base<IntervalRecorder>().Base<ITrafficEntityStateRecorder>();
}

void NewTrafficCarStateRecorder::OnCreated() {
    car = GetBelow<TrafficCarBehaviour>(true);
    if (!car) return;
    body = car->Get<RigidBody>();
    if (auto visual = car->Get<TrafficCarVisualUpdate>()) wheels = visual->wheelTransforms;
    // A record has room for four rotations, and the loops below index it by `wheels`. Six wheel
    // transforms are cut to four; three stay three.
    wheels.resize(std::min(wheels.size(), NewTrafficCarStateRecord().wheelRotations.size()));
}

bool NewTrafficCarStateRecorder::CanBeRewound() const {
    return car && car->manager && car->manager != CarTrafficManager::RoomManager();
}

// Read follows `routeWrapper` unchecked, and Restore takes the last point of the recorded route,
// so neither may be missing while a car counts as out.
bool NewTrafficCarStateRecorder::IsOut() const {
    return car && car->Initialized && car->routeWrapper && !car->Route.empty();
}

void NewTrafficCarStateRecorder::Read(NewTrafficCarState& now) const {
    // `now` still holds the values of the last reading, so an unchanged route costs a comparison
    // and no new copy.
    auto update = [](auto& known, const auto& value) {
        if (known != value) known = value; // comparing references is cheaper than copying them
    };
    const TrafficCarBehaviour& live = *car;
    const IRouteWrapper& follower = *live.routeWrapper;
    now.initialized = true;
    now.crashed = live.Crashed;
    now.braking = live.Braking;
    now.triggeredStart = live.TriggeredStart;
    now.triggered = live.Triggered;
    now.waitingOnCrossroad = live.WaitingOnCrossroad;
    now.onCrossroad = live.OnCrossroad;
    now.sign = live.Sign;
    now.turnDirection = live.dir;
    now.decisionIndex = live.LastDecisionIndex;
    now.groupOnPath = follower.CurrentGroupOnPath;
    now.nextCrossroadDirection = follower.NextCrossroadDirection;
    update(now.lastCrossing, follower.LastCrossing);
    update(now.currentGroup, follower.GetCurrentGroup());
    update(now.startRoute, follower.StartingTrafficRoute);
    update(now.startSpawnPoint, follower.StartingSpawnPoint);
    update(now.route, live.Route);
}

void NewTrafficCarStateRecorder::SetRecordValue(NewTrafficCarStateRecord& record) {
    record.body = BodyRecord::Of(car->Transform(), body.Get());
    for (std::size_t i = 0; i < wheels.size(); ++i) record.wheelRotations[i] = wheels[i]->LocalRotation();
}

void NewTrafficCarStateRecorder::Hold() {
    // Gives Resume a state to go on from even if no moment is displayed before the rewind ends.
    shown = BodyRecord::Of(car->Transform(), body.Get());
    body->SetKinematic(true);
}

void NewTrafficCarStateRecorder::Show(const NewTrafficCarState& then) {
    // The object is switched only under a manager whose DeactivateBehaviours() holds; otherwise
    // its active state is left as it is.
    if (car->manager && car->manager->DeactivateBehaviours()) car->Object().SetActive(then.initialized);
    car->Crashed = then.crashed;
}

void NewTrafficCarStateRecorder::SetObjectState(const Sampled<NewTrafficCarStateRecord>& moment) {
    const auto& [record, next, progress, seconds] = moment;
    shown = record.body.Towards(next.body, progress, seconds);
    shown.Place(car->Transform(), body.Get());
    for (std::size_t i = 0; i < wheels.size(); ++i)
        wheels[i]->SetLocalRotation(Slerp(record.wheelRotations[i], next.wheelRotations[i], progress));
}

void NewTrafficCarStateRecorder::Resume(const NewTrafficCarState& then) {
    // Undoes Hold before the early returns, so that a car going back to the pool is not left
    // kinematic.
    body->SetKinematic(false);
    if (!car->manager) return;
    // The car was in the pool at that moment. If it is out now it has to go back; if it is in the
    // pool already, nothing is left to do.
    if (!then.initialized) {
        if (car->Initialized) car->manager->DisableEntity(*car);
        return;
    }
    // Restore does not write `Crashed`, so Show has to run as well.
    Show(then);
    Restore(then);
    car->manager->UpdateVehicleStatus(*car, true);
    // Needs the body to be non-kinematic again, as a kinematic one is not driven by its velocity.
    shown.SetGoing(*body);
    TrafficCrossing::Reconcile(*car);
    car->InitAfterTimeRewind();
}

void NewTrafficCarStateRecorder::Restore(const NewTrafficCarState& then) {
    car->Initialized = true;
    car->Braking = then.braking;
    car->TriggeredStart = then.triggeredStart;
    car->Triggered = then.triggered;
    car->OnCrossroad = then.onCrossroad;
    // Being on the crossroad outranks waiting for it: if both were recorded as true, the car comes
    // back as on it and not waiting.
    car->WaitingOnCrossroad = then.waitingOnCrossroad && !then.onCrossroad;
    car->Sign = then.sign;
    car->SignTime = 0;
    car->dir = then.turnDirection;
    car->LastDecisionIndex = then.decisionIndex;
    car->Route = then.route;

    IRouteWrapper& follower = *car->routeWrapper;
    // Must come before the assignments below, so that the recorded values have the last word over
    // whatever the route's start sets. The route is not empty here, because only a car that was
    // out is recorded as initialized.
    follower.InitRoute(*then.route.back(), then.currentGroup);
    follower.CurrentGroupOnPath = then.groupOnPath;
    follower.NextCrossroadDirection = then.nextCrossroadDirection;
    follower.LastCrossing = then.lastCrossing;
    follower.StartingTrafficRoute = then.startRoute;
    follower.StartingSpawnPoint = then.startSpawnPoint;
    // The event is set up again only for a start that was still pending: true and false arm it,
    // true and true do not.
    if (then.triggeredStart && !then.triggered) follower.SetTriggeredStartEvent();
}

} // namespace Lotmark
