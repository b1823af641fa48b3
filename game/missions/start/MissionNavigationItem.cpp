/*
 * Turns what the player does with a mission's marker into selecting, offering or unlocking that
 * mission. Each step asks Mission() anew, which goes from the marker's point to the trigger beside
 * it and its assigned mission. Where there is none, just the mission's part of the step is left
 * out.
 */
#include "game/missions/start/MissionNavigationItem.h"

#include "framework/missions/requirements/RequirementsComponent.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/requirements/ProgressRequirements.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/missions/start/MissionTrigger.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionNavigationItem) {
    c.Base<GPSTargetNavigation>().METHOD(OpenMissionWindow);
}

Ref<LotmarkMission> MissionNavigationItem::Mission() const {
    Handle<MissionNavigationPoint> offer = As<MissionNavigationPoint>(Point());
    return offer ? offer->Mission() : nullptr;
}

void MissionNavigationItem::OnStarted() {
    if (Mission()) SetColor(Mission()->MissionColor());
}

void MissionNavigationItem::OpenMissionWindow() {
    if (Mission()) MissionTrigger::Offer(Mission());
}

void MissionNavigationItem::Select() {
    GPSTargetNavigation::Select();
    if (Mission()) SelectedMissionController::OnSelect(Mission());
}

void MissionNavigationItem::Confirm() {
    if (!IsTracked()) SetGPSTarget();
    OpenMissionWindow();
}

void MissionNavigationItem::Unlock() {
    auto blocks = [](const Ref<Nembrio::Missions::RequirementBase>& requirement) {
        return dynamic_cast<IObligatoryRequirement*>(requirement.Get()) &&
               !As<DiscoverRequirement>(requirement) && !requirement->IsMet();
    };
    auto needs =
        Mission() ? Mission()->GetFirstComponent<Nembrio::Missions::RequirementsComponent>() : nullptr;
    // Discovery alone does not hold the marker back: an unmet DiscoverRequirement passes, while
    // another unmet IObligatoryRequirement keeps it locked. With no mission or no requirements,
    // nothing blocks it.
    if (!needs || std::ranges::none_of(needs->Requirements(), blocks)) GPSTargetNavigation::Unlock();
}

} // namespace Lotmark
