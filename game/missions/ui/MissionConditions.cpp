/*
 * Decides by the loaded scenes and mission whether an element of the interface shows. Each class
 * only answers IsConditionFulfilled and leaves the rest to the shared base. Those built on
 * ShowElementByLevel also run SetState at every LevelLoaded event.
 */
#include "game/missions/ui/MissionConditions.h"

#include "engine/scene/Scene.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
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
    GameplayEvents::LevelLoaded.Add(this, &ShowElementByLevel::UpdateState);
}

bool ShowElementIfMissionActive::IsConditionFulfilled() {
    // An empty name never counts as loaded, so the condition fails when both fields are left
    // empty.
    auto isLoaded = [](const std::string& scene) { return !scene.empty() && scenes.Find(scene); };
    return missions.empty() ? isLoaded(mission) : std::ranges::any_of(missions, isLoaded);
}

bool ShowElementIfSingleplayerMission::IsConditionFulfilled() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    // Without a mission the answer is the opposite of activeStateWithCondition: false where that
    // is true, and true where it is false.
    if (!mission) return !activeStateWithCondition;
    return Moment::isOpenWorld ? showInMainLevel : !mission->IsMultiplayer();
}

bool UIShowElementIfCanRetryMission::IsConditionFulfilled() {
    return LevelsConfigHelper::LoadedMission() && LevelsConfigHelper::LoadedMission()->CanBeStarted();
}

} // namespace Lotmark
