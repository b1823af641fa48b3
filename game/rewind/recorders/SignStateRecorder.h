#pragma once

#include "game/rewind/recorders/ObjectStateRecorder.h"
#include "game/rewind/recorders/ValueChangeTracker.h"
#include "game/world/roads/Sign.h"

namespace Lotmark {

// For the road sign on its object: whoever had stopped before it by then need not stop again, and whoever had
// not still must.
class SignStateRecorder final : public ObjectStateRecorder {
    DESCRIBED(SignStateRecorder)

public:
    void OnCreated() override { sign = Get<TrafficSystem::Sign>(); }
    void Reset() override { past.Clear(); }
    void RecordFrame(float time) override { past.Track(time, sign->State(), BufferLengthSeconds()); }
    void StartRewind(float time) override { RecordFrame(time); }
    void SetFrame(float) override {}
    void StopRewind(float time) override;

private:
    engine::Handle<TrafficSystem::Sign> sign;
    ValueChangeTracker<TrafficSystem::SignState> past;
};

} // namespace Lotmark
