#pragma once

#include "game/rewind/recorders/BodyRecord.h"
#include "game/rewind/recorders/IntervalFrameRecorder.h"

namespace Lotmark {

// One moment of a prop.
struct RigidbodyStateRecord {
    float frameTime = -1;
    BodyRecord body;
    bool isLoose = false; // it had a body, and not a kinematic one
};

// Records a loose thing: a cone, a barrel, a parked car. Its body may come and go.
class RigidbodyStateRecorder final : public IntervalFrameRecorder<RigidbodyStateRecord> {
    DESCRIBED(RigidbodyStateRecorder)

public:
    void StartRewind(float time) override;
    void StopRewind(float time) override;

private:
    void SetRecordValue(RigidbodyStateRecord& record) override;
    void SetObjectState(const Sampled<RigidbodyStateRecord>& moment) override;

    std::optional<RigidbodyStateRecord> shown; // during a rewind
};

} // namespace Lotmark
