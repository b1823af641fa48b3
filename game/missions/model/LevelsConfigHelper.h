#pragma once

#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

// Which mission belongs to the level that is loaded.
struct LevelsConfigHelper {
    inline static engine::Ref<LotmarkMission> lastLoadedMission; // none before the first
};

} // namespace Lotmark
