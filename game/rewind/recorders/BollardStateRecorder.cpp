/*
 * Samples the pose of the posts and shows it again, blended between two samples.
 */
#include "game/rewind/recorders/BollardStateRecorder.h"

#include "engine/base/Maths.h"

namespace Lotmark {

DESCRIBE(BollardStateRecorder) {
    c.Base<IntervalRecorder>();
}

void BollardStateRecorder::SetRecordValue(BollardStateRecord& record) {
    record.pose = bollard->Present();
}

void BollardStateRecorder::SetObjectState(const Sampled<BollardStateRecord>& sampled) {
    EntryBollardAnimator::Pose pose = sampled.record.pose;
    // Only the height is blended, the rest stays the earlier sample's: 0.2 and 0.6 at progress 0.5
    // give 0.4.
    pose.height = engine::Lerp(pose.height, sampled.next.pose.height, sampled.progress);
    bollard->Show(pose);
}

} // namespace Lotmark
