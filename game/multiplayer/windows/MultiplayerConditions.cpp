/*
 * Conditions that show or hide interface elements by connection, mission and level group. The base
 * classes ask IsConditionFullfiled; two of the elements here also subscribe to an event, so that
 * they are evaluated again when offline mode changes or a level has loaded.
 */
#include "game/multiplayer/windows/MultiplayerConditions.h"

#include "game/flow/states/GameplaySettings.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(ShowElementIfInternetAvailable) {
    c.Base<ShowElementWithConditionFullfiled>();
}

DESCRIBE(ShowElementIfMultiplayerMission) {
    c.Base<UIShowElementWithConditionFullfiled>().FIELD(showInMainLevel).METHOD(UpdateState);
}

DESCRIBE(ShowElementInFreeRoam) {
    c.Base<ShowElementWithConditionFullfiled>();
}

DESCRIBE(ShowElementInMultiplayer) {
    c.Base<ShowElementWithConditionFullfiled>().FIELD(status);
}

void ShowElementIfInternetAvailable::OnCreated() {
    MultiplayerModule::OfflineModeChanged.Add(this, [this](bool) { SetState(); });
}

bool ShowElementIfInternetAvailable::IsConditionFullfiled() {
    // The lobby tutorial counts as available even in offline mode.
    return !MultiplayerModule::OfflineMode() || TutorialsHandler::lobbyTutorialInProgress();
}

void ShowElementIfMultiplayerMission::OnCreated() {
    UIShowElementWithConditionFullfiled::OnCreated();
    GameplayState::LevelLoaded.Add(this, &ShowElementIfMultiplayerMission::UpdateState);
}

bool ShowElementIfMultiplayerMission::IsConditionFullfiled() {
    Ref<LotmarkMission> mission = LevelsConfigHelper::lastLoadedMission;
    // Without a mission the answer is the opposite of activeStateWithCondition: true there gives
    // false here.
    if (!mission) return !activeStateWithCondition;
    // In the lobby the field showInMainLevel decides alone, whatever kind of mission was loaded
    // last.
    return LevelsConfigHelper::IsLobby() ? showInMainLevel : mission->IsMultiplayer();
}

bool ShowElementInFreeRoam::IsConditionFullfiled() {
    // The group may not exist yet, so it is tested before its value is read. A part of the name is
    // enough: every group containing "FreeRoam" matches.
    return GameplaySettings::LevelGroup &&
           GameplaySettings::LevelGroup->Value().find("FreeRoam") != std::string::npos;
}

bool ShowElementInMultiplayer::IsConditionFullfiled() {
    return Nembrio::Networking::connectionState() == status;
}

} // namespace Lotmark::Multiplayer
