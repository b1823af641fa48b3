#pragma once

#include "game/rewind/recorders/ObjectStateRecorder.h"
#include "game/rewind/recorders/SampleRing.h"

#include <cmath>

namespace Lotmark {

// How often a recorder takes a sample.
class IntervalRecorder : public ObjectStateRecorder {
    DESCRIBED(IntervalRecorder)

public:
    float recordIntervalHighPerformance = 0.1f; // seconds
    float recordIntervalLowPerformance = 0.3f;  // on machines of the class Medium_Slow or slower

    float RecordInterval() const { return recordInterval; }
    void InitObject(float bufferLengthSeconds) override;

private:
    float recordInterval = 0.1f;
};

// Samples what changes smoothly, and shows a moment as a blend of the two samples around it. A record has a
// `frameTime`.
template <class Record>
class IntervalFrameRecorder : public IntervalRecorder {
public:
    const SampleRing<Record>& Records() const { return records; }

    void InitObject(float bufferLengthSeconds) override {
        IntervalRecorder::InitObject(bufferLengthSeconds);
        records.SetCapacity(std::size_t(std::ceil(bufferLengthSeconds / RecordInterval())));
        Reset();
    }
    void Reset() override { records.Clear(); }
    void RecordFrame(float time) override {
        constexpr float rounding = 0.001f; // seconds by which a sum of frame times may fall short
        if (records.empty() || time >= records.Newest().frameTime + RecordInterval() - rounding)
            RecordObjectState(time);
    }
    void StartRewind(float time) override { RecordObjectState(time); }
    void SetFrame(float time) override {
        if (!records.empty()) SetObjectState(SampledAt(records, time));
    }
    void StopRewind(float time) override { records.DropAfter(time); }

protected:
    void RecordObjectState(float time) { SetRecordValue(records.Add(time)); }
    virtual void SetRecordValue(Record& record) = 0; // from the object as it is now
    virtual void SetObjectState(const Sampled<Record>& moment) = 0;

private:
    SampleRing<Record> records;
};

} // namespace Lotmark
