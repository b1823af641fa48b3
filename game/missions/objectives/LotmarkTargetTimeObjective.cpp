#include "game/missions/objectives/LotmarkTargetTimeObjective.h"

#include "engine/base/Format.h"
#include "engine/base/Maths.h"
#include "game/common/properties/SharedProperties.h"
#include "game/common/util/Util.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LotmarkTargetTimeObjective) {
    c.Base<Nembrio::Missions::Presets::OrvaneTimeLimitObjective>().FIELD(scoreTextLocalKey);
}

// Rounded as a result shows it: who reads 00:44.00 has kept to 0:44.
bool LotmarkTargetTimeObjective::IsExceededAt(float seconds) const {
    return seconds >= timeLimit + 0.005f;
}

float LotmarkTargetTimeObjective::Progress() const {
    return HasFailed() ? Clamp01(OrvaneTimeLimitObjective::Progress()) : 1;
}

std::string LotmarkTargetTimeObjective::GetCompletionValue() const {
    return Format("{0}:{1:00}", int(timeLimit) / 60 % 60, int(timeLimit) % 60);
}

std::string LotmarkTargetTimeObjective::GetScoreValue() const {
    return data->timePassed < timeLimit ? Util::FormatTime(data->timePassed, false, true)
                                        : GetCompletionValue();
}

void LotmarkTargetTimeObjective::TrackingStarts() {
    data->timePassed = 0; // the run before may have left its own
    clock = SharedProperties::ElapsedTime()->ValueChanged.Add({this, &LotmarkTargetTimeObjective::OnClock});
}

void LotmarkTargetTimeObjective::TrackingStops() {
    clock.End();
    data->timePassed = SharedProperties::ElapsedTime()->Value();
}

void LotmarkTargetTimeObjective::OnClock(const float& seconds) {
    if (!IsTracking()) return; // another limit has ended the mission at this very tick
    data->timePassed = seconds;
    IsExceededAt(seconds) ? FailBecause(*this, "time_out") : Update();
}

} // namespace Lotmark
