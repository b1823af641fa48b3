#pragma once

#include "game/rewind/ghosts/GhostData.h"
#include "game/rewind/recorders/IntervalFrameRecorder.h"

namespace Lotmark {

// Samples the way of its object through a whole run. What a rewind undoes is dropped.
class GhostRecorder final : public IntervalFrameRecorder<GhostRecord> {
    DESCRIBED(GhostRecorder)

public:
    // All but the last sample. Empty when the run's beginning is lost.
    GhostRecording Recording() const;
    float LastRecordTime() const { return Records().empty() ? 0 : Records().Newest().frameTime; }

    void InitObject(float) override;
    void Reset() override;

private:
    void SetRecordValue(GhostRecord& record) override;
    void SetObjectState(const Sampled<GhostRecord>&) override {}

    bool isWhole = true;
};

} // namespace Lotmark
