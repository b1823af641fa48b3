/*
 * Declares the two halves of a traffic car's past: a pose that is sampled and blended, and facts
 * that jump from one value to the next. The base template calls Read while IsOut holds, Hold when
 * a rewind starts, Show for each chosen moment and Resume at the end. A default NewTrafficCarState
 * stands for a car in the pool, so its defaults are part of the contract.
 */
#pragma once

#include "game/rewind/recorders/BodyRecord.h"
#include "game/rewind/traffic/TrafficEntityStateRecorder.h"
#include "game/world/traffic/IRouteWrapper.h"

namespace TrafficSystem {
class TrafficCarBehaviour;
} // namespace TrafficSystem

namespace Lotmark {

// One moment of a traffic car.
struct NewTrafficCarStateRecord {
    float frameTime = -1;
    BodyRecord body;
    // The fixed size keeps a sample free of allocations. Entries beyond the car's own wheels are
    // not read back.
    std::array<engine::Quaternion, 4> wheelRotations;
};

// What a traffic car needs to know to drive on.
struct NewTrafficCarState {
    // Tells a car on the road from one in the pool. The base displays poses only when it is true,
    // and Resume chooses its branch by it.
    bool initialized = false;
    bool crashed = false;
    bool braking = false;
    bool triggeredStart = false;
    bool triggered = false;
    bool waitingOnCrossroad = false;
    bool onCrossroad = false;
    bool sign = false;
    TrafficSystem::Direction turnDirection = TrafficSystem::Direction::None;
    int groupOnPath = 0;
    int decisionIndex = 0;
    int nextCrossroadDirection = -1;
    engine::Handle<TrafficSystem::TrafficCrossing> lastCrossing;
    engine::Handle<TrafficSystem::TrafficLineGroup> currentGroup;
    engine::Ref<TrafficSystem::TrafficRoute> startRoute;
    engine::Ref<TrafficSystem::SpawnPoint> startSpawnPoint;
    // Holds at least one point whenever `initialized` is true, since IsOut demands it; Restore
    // relies on this.
    std::vector<engine::Ref<TrafficSystem::TrafficPointData>> route;

    // Compares member by member, so a field added above takes part without further work. The
    // points of the route are compared as references, not by their content.
    bool operator==(const NewTrafficCarState&) const = default;
};

// Records the traffic car below its object. Those of a room are not rewound.
class NewTrafficCarStateRecorder final
    : public TrafficEntityStateRecorder<NewTrafficCarStateRecord, NewTrafficCarState> {
    DESCRIBED(NewTrafficCarStateRecorder)

public:
    void OnCreated() override;

private:
    bool CanBeRewound() const override;
    bool IsOut() const override;
    void Read(NewTrafficCarState& now) const override;
    void Hold() override;
    void Show(const NewTrafficCarState& then) override;
    void Resume(const NewTrafficCarState& then) override;
    // Only for a state whose `initialized` is true, as it takes the last point of the route.
    void Restore(const NewTrafficCarState& then);
    void SetRecordValue(NewTrafficCarStateRecord& record) override;
    void SetObjectState(const Sampled<NewTrafficCarStateRecord>& moment) override;

    engine::Handle<TrafficSystem::TrafficCarBehaviour> car;
    engine::Handle<engine::RigidBody> body;
    std::vector<engine::Handle<engine::Transform>> wheels; // four at most
    // The body state last displayed, or the one at Hold if none was; Resume sets the body going
    // from it.
    BodyRecord shown;
};

} // namespace Lotmark
