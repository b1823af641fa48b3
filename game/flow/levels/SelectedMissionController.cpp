/*
 * Stores the mission and its star count before raising the event, so a listener that reads
 * Mission() then finds the newly picked one.
 */
#include "game/flow/levels/SelectedMissionController.h"

#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SelectedMissionController) {
    c.Base<Nembrio::CoreService>();
}

void SelectedMissionController::SetMission(MissionRef picked) {
    if (picked) {
        Current().mission = picked;
        Current().missionStarsCount = picked->GetData().starCount;
    }
    MissionChangedEvent.Raise(picked);
}

} // namespace Lotmark
