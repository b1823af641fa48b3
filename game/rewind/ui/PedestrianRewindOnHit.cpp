#include "game/rewind/ui/PedestrianRewindOnHit.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/common/Moment.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/rewind/ui/UITimeRewindHud.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PedestrianRewindOnHit) {
    c.Base<Component>().FIELD(lockBehaviour).FIELD(playerTag).FIELD(endGameAnimationFailTextKey);
    c.METHOD(LockBehaviour);
}

bool PedestrianRewindOnHit::RewindForHit(const std::string& failTextKey,
                                         Nembrio::SmartProperty<std::string>& failText) {
    bool isLesson = Moment::IsLesson(), isOpenWorld = Moment::isOpenWorld;
    if (isOpenWorld && !isLesson) return false;
    if (!isOpenWorld) {
        Nembrio::Log::Info("Pedestrian hitted");
        Ref<LotmarkMission> mission = SelectedMissionController::Mission();
        if (!mission) mission = LevelsConfigHelper::LoadedMission();
        if (mission) ++mission->pedestriansHit;
        failText.SetValue(failTextKey);
        UITimeRewindHud::OverrideDefaultEndGameAnimationLocale()->SetValue(true);
    }
    UITimeRewindHud::OpenUnasked();
    return true;
}

void PedestrianRewindOnHit::OnTriggerEnter(Handle<Collider> other) {
    if (lockBehaviour || !other || other->Object().Tag() != playerTag) return;
    RewindForHit(endGameAnimationFailTextKey, *UITimeRewindHud::EndGameAnimationLocaleKey());
}

} // namespace Lotmark
