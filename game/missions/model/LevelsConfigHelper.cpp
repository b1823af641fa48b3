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

engine::Ref<LotmarkMission> LevelsConfigHelper::GetNextMission(const engine::Ref<LotmarkMission>& mission) {
    auto found = std::ranges::find(levels(), mission);
    auto next = found == levels().end() ? levels().begin() : found + 1;
    return next == levels().end() ? nullptr : *next;
}

bool LevelsConfigHelper::IsLobby() {
    return !lastLoadedMission || lastLoadedMission->identifier == MiscConfigNode::FirstLevelIdentifier;
}

} // namespace Lotmark
