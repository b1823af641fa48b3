#pragma once

#include "framework/missions/objectives/ComplexObjective.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "game/missions/model/LotmarkMission.h"

// How the things in a level find the objectives that they feed.
namespace Lotmark::LevelObjectives {

// Of the level that is loading or loaded. None is an error in the log.
engine::Ref<LotmarkMission> Mission();

// The mission's first of that class, or else the first in its first group. May be none.
template <class T>
engine::Ref<T> Find(const LotmarkMission& mission) {
    using namespace Nembrio::Missions;
    auto holder = mission.GetFirstComponent<ObjectivesComponent>();
    if (!holder) return nullptr;
    if (engine::Ref<T> found = holder->GetFirstObjective<T>()) return found;
    auto group = holder->GetFirstObjective<ObjectivesGroup>();
    return group ? FirstOfKind<T>(group->subobjectives) : nullptr;
}

// A mission that has none gets one, made of these arguments.
template <class T, class... Arguments>
engine::Ref<T> FindOrAdd(const LotmarkMission& mission, Arguments... arguments) {
    if (engine::Ref<T> found = Find<T>(mission)) return found;
    auto added = engine::Make<T>(arguments...);
    if (auto holder = mission.GetFirstComponent<Nembrio::Missions::ObjectivesComponent>())
        holder->AddObjective(added);
    return added;
}

} // namespace Lotmark::LevelObjectives
