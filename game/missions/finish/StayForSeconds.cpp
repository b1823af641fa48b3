/*
 * Two waits that advance by being polled: each call of IsConditionMet moves a shared property on
 * by one frame's time, so a wait stands still while nobody asks and must be asked once a frame to
 * keep real time.
 */
#include "game/missions/finish/StayForSeconds.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "framework/ui/localization/PlayersCulture.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StayForSeconds) {
    c.Base<SubconditionController>().FIELD(waitingTimePropertyName);
}
DESCRIBE(StayForSecondsSlider) {
    c.Base<SubconditionController>().FIELD(waitingTimePropertyName).FIELD(waitingTimeElapsedPropertyName);
}

void StayForSeconds::OnCreated() {
    waitingTime = SharedProperties::WaitingTime(waitingTimePropertyName);
    counterText = SharedProperties::UpdatingText();
    waitingTime->ValueChanged.Add(this, &StayForSeconds::ShowTimeLeft);
}

void StayForSeconds::ShowTimeLeft(float seconds) {
    // A positive time means a new wait and frees the counter again. The clamp below covers the
    // last step: from 0.01 to -0.006 it shows 0.0.
    if (seconds > 0) isOver = false;
    if (!isOver)
        counterText->SetValue(
            Format(Nembrio::Localization::PlayersCulture(), "{0:F1}", std::max(seconds, 0.0f)));
}

bool StayForSeconds::IsConditionMet() {
    waitingTime->SetValue(waitingTime->Value() - FrameTime());
    isOver = waitingTime->Value() <= 0;
    return isOver;
}

void StayForSecondsSlider::OnCreated() {
    waitingTime = SharedProperties::WaitingTime(waitingTimePropertyName);
    waitingTimeElapsed = SharedProperties::WaitingTimeElapsed(waitingTimeElapsedPropertyName);
}

bool StayForSecondsSlider::IsConditionMet() {
    waitingTimeElapsed->SetValue(waitingTimeElapsed->Value() + FrameTime());
    // The first call adds a frame before comparing, so a waiting time of 0 is met at once.
    return waitingTimeElapsed->Value() >= waitingTime->Value();
}

} // namespace Lotmark
