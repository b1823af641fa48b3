/*
 * Four conditions that decide whether an element is shown, each answered in IsConditionFulfilled
 * from shared game state: offline play, the loaded mission, the level group or the connection. Two
 * of them also subscribe in OnCreated, to changes of the offline mode and to loaded levels, and
 * set the state again when these come.
 */
#include "game/spare/MultiplayerConditions.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/session/MultiplayerModule.h"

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

// A new player fulfils this even while he plays offline.
bool ShowElementIfInternetAvailable::IsConditionFulfilled() {
    return !Moment::PlaysOffline() || Moment::isNewPlayer;
}

void ShowElementIfMultiplayerMission::OnCreated() {
    UIShowElementWithConditionFullfiled::OnCreated();
    GameplayEvents::LevelLoaded.Add(this, &ShowElementIfMultiplayerMission::UpdateState);
}

bool ShowElementIfMultiplayerMission::IsConditionFulfilled() {
    Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    // The opposite of the flag is returned so that the element is hidden whichever way the flag is
    // set.
    if (!mission) return !activeStateWithCondition;
    // In the open world the mission's own multiplayer setting is not consulted.
    return Moment::isOpenWorld ? showInMainLevel : mission->IsMultiplayer();
}

// Any group with "FreeRoam" somewhere in its name holds, in just this case of letters. Without a
// level group the condition fails.
bool ShowElementInFreeRoam::IsConditionFulfilled() {
    return GameplaySettings::Current().LevelGroup &&
           GameplaySettings::Current().LevelGroup->Value().find("FreeRoam") != std::string::npos;
}

bool ShowElementInMultiplayer::IsConditionFulfilled() {
    return Nembrio::Networking::connectionState() == status;
}

} // namespace Lotmark::Multiplayer
