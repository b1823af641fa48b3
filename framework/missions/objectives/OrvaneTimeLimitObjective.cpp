/*
 * Adds up frame time in its record while it tracks, and fails once the sum exceeds the limit.
 * TrackingStarts subscribes Count to the host's Update and TrackingStops ends that. The sum stays
 * in the record, so tracking that starts again goes on from it until a Reset.
 */
#include "framework/missions/objectives/OrvaneTimeLimitObjective.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::Missions::Presets {

using namespace engine;

DESCRIBE(OrvaneTimeLimitObjectiveData) {
    c.Base<ObjectiveData>().FIELD(timePassed);
}
DESCRIBE(OrvaneTimeLimitObjective) {
    c.Base<ObjectiveBase>().FIELD(timeLimit);
}

void OrvaneTimeLimitObjectiveData::Reset() {
    ObjectiveData::Reset();
    timePassed = 0;
}

float OrvaneTimeLimitObjective::Progress() const {
    // With a limit of 60 and 15 seconds passed this gives 0.75. A limit of zero or less gives 1
    // and avoids the division.
    return timeLimit > 0 ? 1 - data->timePassed / timeLimit : 1;
}

std::string OrvaneTimeLimitObjective::ProgressText() const {
    return Format("{0:0.00}/{1:0.00}", data->timePassed, timeLimit);
}

void OrvaneTimeLimitObjective::TrackingStarts() {
    counting = Core::TarselHost()->Update.Add({this, &OrvaneTimeLimitObjective::Count});
}

void OrvaneTimeLimitObjective::TrackingStops() {
    counting.End();
}

void OrvaneTimeLimitObjective::Count() {
    if (!IsTracking()) return; // its mission has ended earlier in this frame
    data->timePassed += FrameTime();
    // The comparison is strict: exactly at the limit the objective still holds.
    data->timePassed > timeLimit ? Fail() : Update();
}

} // namespace Nembrio::Missions::Presets
