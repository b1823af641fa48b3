#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

// The missions as they are configured.
class ParkingMissionsConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(ParkingMissionsConfig)

public:
    static constexpr const char* configKey = "ParkingMissionsConfigNode";
    std::string Key() const override { return configKey; }

    std::vector<engine::Ref<LotmarkMission>> missions;
    std::string videoVariantKey;

    engine::Ref<LotmarkMission> GetMission(std::string_view id) const; // none for an unknown id

    // An app scenario narrows `missions`; the backup keeps the whole list meanwhile.
    void BackupItems() { infosBackup = missions; }
    void RestoreItems();

private:
    std::vector<engine::Ref<LotmarkMission>> infosBackup;
};

} // namespace Lotmark
