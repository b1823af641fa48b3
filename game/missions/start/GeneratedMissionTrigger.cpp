/*
 * Puts the point of a mission made at run time on the windows that show streets as soon as the
 * trigger is given that mission.
 */
#include "game/missions/start/GeneratedMissionTrigger.h"

#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/world/map/MinimapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GeneratedMissionTrigger) {
    c.Base<MultiplayerMissionTrigger>().FIELD(missionType);
}

void GeneratedMissionTrigger::SetAssignedMission(const Ref<GeneratedMission>& mission) {
    MissionTrigger::SetAssignedMission(mission);
    missionType = mission->generationData->missionType;
    ShowMissionIcon();
}

void GeneratedMissionTrigger::ShowMissionIcon() {
    // MultiplayerMissionTrigger::OnCreated finds the point, so a mission assigned before that is
    // not put on the maps here.
    if (!navigationPoint) return;
    for (const Handle<NavigationWindow>& window : NavigationWindow::Tracking()) {
        if (window->ShowsStreets()) window->AddPoint(*navigationPoint);
        if (Handle<MinimapWindow> minimap = As<MinimapWindow>(window)) minimap->PlayNewMissionEffects();
    }
}

} // namespace Lotmark
