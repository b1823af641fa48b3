#include "game/missions/objectives/LotmarkTargetTimeObjective.h"

#include "engine/base/Format.h"
#include "engine/base/Maths.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LotmarkTargetTimeObjective) {
    c.Base<Nembrio::Missions::Presets::OrvaneTimeLimitObjective>().FIELD(scoreTextLocalKey);
}

namespace {

std::string MinutesAndSeconds(float seconds) {
    return Format("{0}:{1:00}", int(seconds) / 60 % 60, int(seconds) % 60);
}

} // namespace

float LotmarkTargetTimeObjective::Progress() const {
    return HasFailed() ? Clamp01(OrvaneTimeLimitObjective::Progress()) : 1;
}

std::string LotmarkTargetTimeObjective::GetCompletionValue() const {
    return MinutesAndSeconds(timeLimit);
}

std::string LotmarkTargetTimeObjective::GetScoreValue() const {
    return MinutesAndSeconds(data->timePassed);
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
    seconds > timeLimit ? FailBecause(*this, "time_out") : Update();
}

} // namespace Lotmark
