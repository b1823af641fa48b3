#include "game/missions/model/ParkingMissionsConfig.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ParkingMissionsConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(missions).FIELD(videoVariantKey);
}

Ref<LotmarkMission> ParkingMissionsConfig::GetMission(std::string_view id) const {
    for (const Ref<LotmarkMission>& mission : missions) {
        if (mission && mission->identifier == id) return mission;
    }
    return nullptr;
}

void ParkingMissionsConfig::RestoreItems() {
    if (!infosBackup.empty()) missions = std::exchange(infosBackup, {});
}

} // namespace Lotmark
