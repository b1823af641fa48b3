/*
 * Gives a sign back the state in force when the rewind stopped, if it differs.
 */
#include "game/rewind/recorders/SignStateRecorder.h"

namespace Lotmark {

DESCRIBE(SignStateRecorder) {
    c.Base<ObjectStateRecorder>();
}

void SignStateRecorder::StopRewind(float time) {
    past.RemoveToTime(time);
    if (past.GetValue(time) != sign->State()) sign->SetState(past.GetValue(time));
}

} // namespace Lotmark
