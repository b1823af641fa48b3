/*
 * Fills a mission that is put together at run time and counts it once it is completed.
 * TakeSettingsOf copies from a template mission and calls SetPresentation, which also subscribes
 * to the completion event. Components are left to whoever builds the mission.
 */
#include "game/missions/generation/GeneratedMission.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/common/util/AppTime.h"
#include "game/missions/model/ParkingMissionPresentation.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GeneratedMission) {
    c.Base<LotmarkMission>();
}

// RemainingTime subtracts this from disapearTime, so both have to be on one clock. The local clock
// steps in only while there is no AppTime instance.
DateTime GeneratedMission::CurrentTime() {
    return Misc::AppTime::Instance() ? Misc::AppTime::ServerTime() : Clock::LocalNow();
}

// The loop ends only because RemoveComponent takes its argument out of the list.
void GeneratedMission::ClearComponents() {
    while (!components.empty()) RemoveComponent(components.back());
}

void GeneratedMission::SetPresentation(std::string title, std::string description, const Color& color) {
    auto shown = Make<ParkingMissionPresentation>();
    shown->title = std::move(title);
    shown->description = std::move(description);
    shown->color = color;
    presentation = shown;
    // Without this call a completed mission is not counted, as nothing else here subscribes
    // CountCompletion.
    counting = Completed.Add({this, &GeneratedMission::CountCompletion});
}

// Leaves generationData and the components as they are.
void GeneratedMission::TakeSettingsOf(const LotmarkMission& missionTemplate) {
    SetPresentation(missionTemplate.Title(), missionTemplate.Description(), missionTemplate.MissionColor());
    levelData.requiredScenes = missionTemplate.levelData.requiredScenes;
    symbolResourcesPath = missionTemplate.symbolResourcesPath;
    iconResourcesPath = missionTemplate.iconResourcesPath;
    timeRewindEnabled = missionTemplate.timeRewindEnabled;
    localPedestriansEnabled = missionTemplate.localPedestriansEnabled;
    localTrafficEnabled = missionTemplate.localTrafficEnabled;
    maxActiveLocalPedestrians = missionTemplate.maxActiveLocalPedestrians;
    missionTargetToDisplay = missionTemplate.missionTargetToDisplay;
}

void GeneratedMission::CountCompletion(IMission&) {
    PropertyManager::ChangeIntValueBy(IsMultiplayer()
                                          ? MiscConfigNode::MultiPlayerGeneratedMissionsCompletedKey
                                          : MiscConfigNode::SinglePlayerGeneratedMissionsCompletedKey,
                                      1);
}

} // namespace Lotmark
