#pragma once

#include "game/missions/model/LevelsConfigHelper.h"

#include <string_view>

namespace Lotmark {

// The player has won every mission that is listed before this one, which is thus open.
inline void OpenCareerUpTo(std::string_view id) {
    for (const engine::Ref<LotmarkMission>& mission : LevelsConfigHelper::GetAllMissions()) {
        if (mission->Identifier() == id) return;
        if (mission->missionID > 0) mission->GetData().completionCount = 1;
    }
}

} // namespace Lotmark
