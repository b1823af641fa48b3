#pragma once

#include "framework/missions/objectives/ObjectivesComponent.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

// The first of a kind among the loaded mission's own objectives, not among its medals'; may be none.
template <class T>
engine::Ref<T> FindLoadedObjective() {
    const engine::Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    auto goals = mission ? mission->GetFirstComponent<Nembrio::Missions::ObjectivesComponent>() : nullptr;
    return goals ? goals->template GetFirstObjective<T>() : nullptr;
}

// Whether it has ended the run.
template <class T>
bool IsLostBy() {
    engine::Ref<T> objective = FindLoadedObjective<T>();
    return objective && objective->HasFailed();
}

} // namespace Lotmark
