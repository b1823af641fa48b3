/*
 * Cuts the history at the moment where a rewind ends and, outside the open world, sets the total
 * to its value at that time.
 */
#include "game/missions/scoring/PointsRecorder.h"

#include "game/common/Moment.h"

namespace Lotmark {

DESCRIBE(PointsRecorder) {
    c.Base<engine::Described>();
}

void PointsRecorder::StopRewind(float time) {
    past.RemoveToTime(time);
    if (!Moment::isOpenWorld) total->SetValue(past.GetValue(time));
}

} // namespace Lotmark
