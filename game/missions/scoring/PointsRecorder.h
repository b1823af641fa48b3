#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/rewind/recorders/IObjectStateRecorder.h"
#include "game/rewind/recorders/ValueChangeTracker.h"

namespace Lotmark {

// Takes back with a rewind what the rules of the road have added to a total since. Only in missions: in the
// town a rewind is free, and would void every ticket.
class PointsRecorder final : public engine::Described, public IObjectStateRecorder {
    DESCRIBED(PointsRecorder)

public:
    engine::Ref<Nembrio::SmartProperty<int>> total;

    void InitObject(float bufferLengthSeconds) override { keptSeconds = bufferLengthSeconds; }
    void Reset() override { past.Clear(); }
    void RecordFrame(float time) override { past.Track(time, total->Value(), keptSeconds); }
    void StartRewind(float time) override { RecordFrame(time); }
    void SetFrame(float) override {}
    void StopRewind(float time) override;

private:
    ValueChangeTracker<int> past;
    float keptSeconds = 0;
};

} // namespace Lotmark
