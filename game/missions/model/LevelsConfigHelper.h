#pragma once

#include "framework/core/services/CoreService.h"
#include "game/missions/model/ParkingMissionsConfig.h"

namespace Lotmark {

// The catalogue of missions, and which of them belongs to the level that is loaded. These are the very
// objects that the missions service holds.
class LevelsConfigHelper : public Nembrio::CoreService {
    DESCRIBED(LevelsConfigHelper)

public:
    using MissionRef = engine::Ref<LotmarkMission>;

    inline static engine::Ref<ParkingMissionsConfig> config;
    inline static MissionRef lastLoadedMission;       // none between levels
    static void SetLoadedMission(MissionRef mission); // another one interrupts the run of the one before
    static bool IsLobby();                            // in the open world

    static std::vector<MissionRef>& GetAllMissions() {
        return config->missions;
    } // in order; it may be changed
    static MissionRef GetMission(std::string_view missionIdentifier) {
        return config->GetMission(missionIdentifier);
    }
    static engine::Ref<LotmarkMissionData> GetMissionData(std::string_view missionIdentifier);
    static MissionRef GetFirstUnlockedMission() { return GetNextMission(MissionRef()); } // whatever its state

    // None after the last; the first for one that is not in the catalogue.
    static MissionRef GetNextMission(const MissionRef& mission);
    static MissionRef GetNextMission(std::string_view missionIdentifier) {
        return GetNextMission(GetMission(missionIdentifier));
    }
    static MissionRef GetNextMission() { return GetNextMission(lastLoadedMission); }
    static MissionRef GetNextUnlockedMission(const MissionRef& mission); // that can be started

    // Those that were ever won. Generated ones count only among the multiplayer missions.
    static int CountCompletedStandarMissions();
    static int CountCompletedSingleplayerConfigMissions(); // without the lessons
    static int CountCompletedMultiplayerConfigMissions();
    static int CountAllCompletedMultiplayerMissions(); // as the player's profile has it

    static std::string LastFinishedSinglePlayerMissionIdentifier();
    static void SetLastFinishedSinglePlayerMissionIdentifier(std::string missionIdentifier);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    inline static MissionRef lastPlayed; // also while its level is loaded anew
    std::vector<MissionRef> ownMissions; // of the main node, which may outlive the services
};

} // namespace Lotmark
