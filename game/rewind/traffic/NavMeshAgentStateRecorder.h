#pragma once

#include "game/rewind/recorders/BodyRecord.h"
#include "game/rewind/recorders/IntervalFrameRecorder.h"

namespace Lotmark {

class BaseNavMeshAgent;
class NavMeshPoint;

// One moment of a person on the navigation mesh.
struct NavMeshAgentStateRecord {
    float frameTime = -1;
    BodyRecord body;
    engine::Handle<NavMeshPoint> target;
    bool isStopped = false;
};

// Records the BaseNavMeshAgent on its object since he last appeared: a rewind takes him back along his way,
// but brings nobody back who has gone. The people of a room are not rewound.
class NavMeshAgentStateRecorder final : public IntervalFrameRecorder<NavMeshAgentStateRecord> {
    DESCRIBED(NavMeshAgentStateRecorder)

public:
    void RecordFrame(float time) override;
    void StartRewind(float time) override;
    void StopRewind(float time) override;

    void OnCreated() override;
    void OnDisabled() override;

private:
    void SetRecordValue(NavMeshAgentStateRecord& record) override;
    void SetObjectState(const Sampled<NavMeshAgentStateRecord>& moment) override;
    void Freeze(bool isFrozen);

    engine::Handle<BaseNavMeshAgent> person;
    std::optional<NavMeshAgentStateRecord> shown; // during a rewind
};

} // namespace Lotmark
