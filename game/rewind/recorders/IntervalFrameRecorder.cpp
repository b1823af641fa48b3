/*
 * Picks the time between samples by the speed class of the device, once, when the recorder
 * registers.
 */
#include "game/rewind/recorders/IntervalFrameRecorder.h"

#include "game/common/performance/DevicePerformance.h"

namespace Lotmark {

DESCRIBE(IntervalRecorder) {
    c.Base<ObjectStateRecorder>().FIELD(recordIntervalHighPerformance).FIELD(recordIntervalLowPerformance);
}

void IntervalRecorder::InitObject(float bufferLengthSeconds) {
    using namespace Performance;
    ObjectStateRecorder::InitObject(bufferLengthSeconds);
    bool isSlow = DevicePerformance::ClassSlowerEqual(DevicePerformanceClass::Medium_Slow);
    // IntervalFrameRecorder sizes its ring from this right after: 30 s at 0.3 s take about 100
    // slots.
    recordInterval = isSlow ? recordIntervalLowPerformance : recordIntervalHighPerformance;
}

} // namespace Lotmark
