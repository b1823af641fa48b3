#pragma once

#include "engine/animation/Animator.h"
#include "game/rewind/recorders/BodyRecord.h"
#include "game/rewind/traffic/TrafficEntityStateRecorder.h"

namespace TrafficSystem {
class PedestrianBehaviour;
class TrafficCrossing;
class TrafficLineGroup;
class TrafficPointData;
} // namespace TrafficSystem

namespace Lotmark {

// One moment of a person on the pavement's lanes.
struct PedestrianStateRecord {
    float frameTime = -1;
    BodyRecord body;
    engine::AnimatorStateInfo animation;
    float invisibleStartTime = 0;
};

// What he needs to know to walk on.
struct PedestrianState {
    bool initialized = false;
    bool crashed = false;
    float velocity = 0;
    int nextGroup = 0;
    engine::Handle<TrafficSystem::TrafficLineGroup> currentGroup;
    engine::Handle<TrafficSystem::TrafficCrossing> lastCrossing;
    engine::Ref<TrafficSystem::TrafficPointData> currentPoint;
    engine::Ref<TrafficSystem::TrafficPointData> nextPoint;

    bool operator==(const PedestrianState&) const = default;
};

// Records the PedestrianBehaviour below its object. The people of a room are not rewound.
class PedestrianStateRecorder final
    : public TrafficEntityStateRecorder<PedestrianStateRecord, PedestrianState> {
    DESCRIBED(PedestrianStateRecorder)

public:
    void OnCreated() override;

private:
    bool CanBeRewound() const override;
    bool IsOut() const override;
    void Read(PedestrianState& now) const override;
    void Hold() override;
    void Show(const PedestrianState& then) override;
    void Resume(const PedestrianState& then) override;
    void SetRecordValue(PedestrianStateRecord& record) override;
    void SetObjectState(const Sampled<PedestrianStateRecord>& moment) override;

    engine::Handle<TrafficSystem::PedestrianBehaviour> person;
};

} // namespace Lotmark
