#include "game/missions/model/LevelsConfigHelper.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "game/common/config/MiscConfigNode.h"

namespace Lotmark {

DESCRIBE(LevelsConfigHelper) {
    c.Base<Nembrio::CoreService>();
}

void LevelsConfigHelper::Initialize() {
    config =
        Core::Config()->GetDeserializedPropertyTree<ParkingMissionsConfig>(ParkingMissionsConfig::configKey);
}

void LevelsConfigHelper::Deinitialize() {
    std::exchange(config, nullptr)->RestoreItems();
    lastLoadedMission = nullptr;
}

bool LevelsConfigHelper::IsLobby() {
    return !lastLoadedMission || lastLoadedMission->identifier == MiscConfigNode::FirstLevelIdentifier;
}

} // namespace Lotmark
