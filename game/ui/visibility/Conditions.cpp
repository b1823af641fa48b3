#include "game/ui/visibility/Conditions.h"

#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementIfInTutorial) {
    c.Base<UIShowElementWithConditionFullfiled>();
}
DESCRIBE(HideElementIfInReview) {
    c.Base<UIShowElementWithConditionFullfiled>();
}
DESCRIBE(ShowOnApplePlatformOnly) {
    c.Base<UIShowElementWithConditionFullfiled>();
}

bool ShowElementIfInTutorial::IsConditionFullfiled() {
    return TutorialsHandler::lobbyTutorialInProgress();
}

bool HideElementIfInReview::IsConditionFullfiled() {
    return Core::Plugins() && Core::Plugins()->Config().IsInReview();
}

DESCRIBE(ShowElementInOpenWorld) {
    c.Base<ShowElementWithConditionFullfiled>();
}

void ShowElementInOpenWorld::OnCreated() {
    GameplayState::LevelLoaded.Add(this, &ShowElementInOpenWorld::FollowLevel);
    if (GameplayState::PlayersVehicle()) FollowLevel();
}

void ShowElementInOpenWorld::FollowLevel() {
    isOpenWorld = LevelsConfigHelper::IsLobby();
    SetState();
}

} // namespace Lotmark
