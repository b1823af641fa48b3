/*
 * Ties the label to the loaded mission: the condition holds for a time trial only, and a fulfilled
 * state also writes the text.
 */
#include "game/missions/ui/AttemptsLeftLabel.h"

#include "framework/ui/localization/Label.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/ui/MissionFacts.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AttemptsLeftLabel) {
    c.Base<UIShowElementWithConditionFullfiled>();
}

bool AttemptsLeftLabel::IsConditionFulfilled() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    return mission && mission->IsTimeTrial();
}

void AttemptsLeftLabel::SetState(bool isTrial) {
    UIShowElementWithConditionFullfiled::SetState(isTrial);
    // The mission is dereferenced, so the state may be true only while one is loaded, as
    // IsConditionFulfilled demands.
    if (isTrial)
        MissionFacts::ShowAttemptsLeft(*Get<Nembrio::UI::Label>(), *LevelsConfigHelper::LoadedMission());
}

} // namespace Lotmark
