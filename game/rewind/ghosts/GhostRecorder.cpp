/*
 * Keeps the poses of one object as samples and hands them out as a recording, but only while
 * isWhole says that nothing is lost.
 */
#include "game/rewind/ghosts/GhostRecorder.h"

#include "engine/scene/Transform.h"
#include "game/rewind/ghosts/GhostUtils.h"

namespace Lotmark {

DESCRIBE(GhostRecorder) {
    c.Base<IntervalRecorder>();
}

void GhostRecorder::InitObject(float) {
    IntervalFrameRecorder::InitObject(GhostUtils::Config()->recordingBuffer);
}

void GhostRecorder::Reset() {
    isWhole = isWhole && Records().empty();
    IntervalFrameRecorder::Reset();
}

void GhostRecorder::SetRecordValue(GhostRecord& record) {
    record.SetPose(Transform().Position(), Transform().Rotation());
    // The flag falls once the buffer is full and is never raised again, so another run needs a new
    // recorder.
    isWhole = isWhole && !Records().IsFull();
}

GhostRecording GhostRecorder::Recording() const {
    std::vector<GhostRecord> samples;
    // Adding to i rather than subtracting from the size keeps an empty buffer from wrapping round;
    // three samples give indices 0 and 1.
    for (std::size_t i = 0; isWhole && i + 1 < Records().size(); ++i) samples.push_back(Records()[i]);
    return GhostRecording::Of(std::move(samples));
}

} // namespace Lotmark
