#pragma once

#include "framework/core/services/CoreService.h"
#include "game/missions/model/ParkingMissionsConfig.h"

namespace Lotmark {

// Holds the missions, and knows which of them belongs to the level that is loaded.
class LevelsConfigHelper : public Nembrio::CoreService {
    DESCRIBED(LevelsConfigHelper)

public:
    inline static engine::Ref<ParkingMissionsConfig> config;
    inline static engine::Ref<LotmarkMission> lastLoadedMission; // none before the first

    static const std::vector<engine::Ref<LotmarkMission>>& levels() { return config->missions; }
    static void SetLoadedMission(engine::Ref<LotmarkMission> mission) {
        lastLoadedMission = std::move(mission);
    }
    static engine::Ref<LotmarkMission> GetNextMission(const engine::Ref<LotmarkMission>& mission);
    static bool IsLobby(); // in the open world
    // The game has no mission that can be completed.
    static int CountCompletedSingleplayerConfigMissions() { return 0; }
    static int CountCompletedMultiplayerConfigMissions() { return 0; }

protected:
    void Initialize() override;
    void Deinitialize() override;
};

} // namespace Lotmark
