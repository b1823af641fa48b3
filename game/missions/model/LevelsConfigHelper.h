#pragma once

#include "framework/core/services/RunningService.h"
#include "game/missions/model/ParkingMissionsConfig.h"

namespace Lotmark {

// The catalogue of missions, and which of them belongs to the level that is loaded. These are the very
// objects that the missions service holds.
class LevelsConfigHelper : public Nembrio::RunningService<LevelsConfigHelper> {
    DESCRIBED(LevelsConfigHelper)

public:
    using MissionRef = engine::Ref<LotmarkMission>;

    engine::Ref<ParkingMissionsConfig> config;

    static const MissionRef& LoadedMission() { return Current().lastLoadedMission; } // none between levels
    static void SetLoadedMission(MissionRef mission); // another one interrupts the run of the one before
    static void LeaveLevels();                        // none follows, and so he counts as being in town

    // In their order; the list may be changed.
    static std::vector<MissionRef>& GetAllMissions() { return Current().config->missions; }
    static MissionRef GetMission(std::string_view missionIdentifier) {
        return Current().config->GetMission(missionIdentifier);
    }
    static engine::Ref<LotmarkMissionData> GetMissionData(std::string_view missionIdentifier);
    static MissionRef GetFirstUnlockedMission() { return GetNextMission(MissionRef()); } // whatever its state

    // None after the last; the first for one that is not in the catalogue.
    static MissionRef GetNextMission(const MissionRef& mission);
    static MissionRef GetNextMission(std::string_view missionIdentifier) {
        return GetNextMission(GetMission(missionIdentifier));
    }
    static MissionRef GetNextMission() { return GetNextMission(Current().lastLoadedMission); }
    static MissionRef GetNextUnlockedMission(const MissionRef& mission); // that can be started

    // Those that were ever won. Generated ones count only among the multiplayer missions.
    static int CountCompletedStandardMissions();
    static int CountCompletedSingleplayerConfigMissions(); // without the lessons
    static int CountCompletedMultiplayerConfigMissions();
    static int CountAllCompletedMultiplayerMissions(); // as the player's profile has it

    static std::string LastFinishedSinglePlayerMissionIdentifier();
    static void SetLastFinishedSinglePlayerMissionIdentifier(std::string missionIdentifier);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    MissionRef lastLoadedMission;
    MissionRef lastPlayed;               // also while its level is loaded anew
    std::vector<MissionRef> ownMissions; // of the main node, which may outlive the services
};

} // namespace Lotmark
