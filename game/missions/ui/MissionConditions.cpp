#include "game/missions/ui/MissionConditions.h"

#include "engine/scene/Scene.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementByLevel) {
    c.Base<UIShowElementWithConditionFullfiled>().METHOD(UpdateState);
}

DESCRIBE(ShowElementIfMissionActive) {
    c.Base<ShowElementByLevel>().FIELD(mission).FIELD(missions);
}

DESCRIBE(ShowElementIfSingleplayerMission) {
    c.Base<ShowElementByLevel>().FIELD(showInMainLevel);
}

DESCRIBE(UIShowElementIfCanRetryMission) {
    c.Base<UIShowElementWithConditionFullfiled>();
}

void ShowElementByLevel::OnCreated() {
    UIShowElementWithConditionFullfiled::OnCreated();
    GameplayState::LevelLoaded.Add(this, &ShowElementByLevel::UpdateState);
}

bool ShowElementIfMissionActive::IsConditionFullfiled() {
    auto isLoaded = [](const std::string& scene) { return !scene.empty() && scenes.Find(scene); };
    return missions.empty() ? isLoaded(mission) : std::ranges::any_of(missions, isLoaded);
}

bool ShowElementIfSingleplayerMission::IsConditionFullfiled() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::lastLoadedMission;
    if (!mission) return !activeStateWithCondition;
    return LevelsConfigHelper::IsLobby() ? showInMainLevel : !mission->IsMultiplayer();
}

bool UIShowElementIfCanRetryMission::IsConditionFullfiled() {
    return LevelsConfigHelper::lastLoadedMission && LevelsConfigHelper::lastLoadedMission->CanBeStarted();
}

} // namespace Lotmark
