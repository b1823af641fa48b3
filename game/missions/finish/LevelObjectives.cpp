/*
 * Finds the mission by the level name in the gameplay settings, not by asking for the loaded
 * mission.
 */
#include "game/missions/finish/LevelObjectives.h"

#include "framework/core/logging/Log.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark::LevelObjectives {

using namespace engine;

Ref<LotmarkMission> Mission() {
    const std::string& levelName = GameplaySettings::Current().LevelName->Value();
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(levelName);
    // The null is still returned after this, so callers must test for it.
    if (!mission) Nembrio::Log::Error("Could not load mission: " + levelName);
    return mission;
}

} // namespace Lotmark::LevelObjectives
