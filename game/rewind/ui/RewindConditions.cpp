/*
 * Answers for interface elements whether they should show, judged by the recorder's state, the
 * loaded mission's rewind setting or its remaining attempts. The conditions only compute an
 * answer; the handlers added in OnCreated call SetState when a level or game event may have
 * changed it.
 */
#include "game/rewind/ui/RewindConditions.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/rewind/recorders/BaseGameRecorder.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIShowElementWhenIsNotRewinding) {
    c.Base<UIShowElementWithConditionFullfiled>();
}

DESCRIBE(UIShowElementWhenRewindEnabled) {
    c.Base<UIShowElementWithConditionFullfiled>();
}

DESCRIBE(ShowElementIfHaveMoreAttempts) {
    c.Base<UIShowElementWithConditionFullfiled>().FIELD(showInMainLevel).FIELD(showInMultiplayerMissions);
    c.METHOD(UpdateState);
}

DESCRIBE(ShowElementIfHaveNoAttemptsLeft) {
    c.Base<ShowElementIfHaveMoreAttempts>();
}

bool UIShowElementWhenIsNotRewinding::IsConditionFulfilled() {
    // With no recorder nothing can be rewinding, so the condition holds.
    return !BaseGameRecorder::Instance() ||
           BaseGameRecorder::Instance()->recorderState != RecorderState::Rewinding;
}

bool UIShowElementWhenRewindEnabled::IsConditionFulfilled() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    // The recorder and the mission may both be absent, so each is tested before it is used.
    return BaseGameRecorder::Instance() && BaseGameRecorder::Instance()->RecordingEnabled() && mission &&
           mission->timeRewindEnabled;
}

void UIShowElementWhenRewindEnabled::OnCreated() {
    UIShowElementWithConditionFullfiled::OnCreated();
    GameplayEvents::GameStarted.Add(this, [this] { SetState(); });
    // Passes false outright instead of asking the condition, which could already hold before the
    // game starts; GameStarted then asks it.
    GameplayEvents::LevelPreload.Add(this, [this] { SetState(false); });
}

// In a mission for one, `activeStateWithCondition` cancels out: only the attempts decide.
bool ShowElementIfHaveMoreAttempts::IsConditionFulfilled() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    // Comes first because the lines below need a mission, and because the open world gives its own
    // answer even when one is loaded.
    if (!mission || Moment::isOpenWorld) return showInMainLevel;
    if (mission->IsMultiplayer()) return showInMultiplayerMissions;
    // With attempts left the inner comparison is true for this class and false for
    // ShowElementIfHaveNoAttemptsLeft. If `activeStateWithCondition` is false, the results are
    // turned round: attempts left gives false here, none left gives true.
    return activeStateWithCondition == (mission->CheckAttempts() == ShowsWithAttemptsLeft());
}

void ShowElementIfHaveMoreAttempts::OnCreated() {
    UIShowElementWithConditionFullfiled::OnCreated();
    // The answer depends on the loaded mission, so it is worked out again for each level.
    GameplayEvents::LevelLoaded.Add(this, &ShowElementIfHaveMoreAttempts::UpdateState);
}

} // namespace Lotmark
