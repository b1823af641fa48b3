#pragma once

#include "framework/core/services/RunningService.h"
#include "game/missions/model/ParkingMissionsConfig.h"

namespace Lotmark {

// The catalogue of missions, and which of them belongs to the level that is loaded. These are the very
// objects that the missions service holds. It has them from the start to the end of the services, whatever a
// patch puts into the configuration meanwhile.
class LevelsConfigHelper : public Nembrio::RunningService<LevelsConfigHelper> {
    DESCRIBED(LevelsConfigHelper)

public:
    using MissionRef = engine::Ref<LotmarkMission>;

    engine::Ref<ParkingMissionsConfig> config;

    static const MissionRef& LoadedMission() { return Current().lastLoadedMission; } // none between levels
    static void SetLoadedMission(MissionRef mission); // another one interrupts the run of the one before
    static void LeaveLevels();                        // none follows, and so he counts as being in town

    // In their order, those of the active nodes last; the list may be changed.
    static std::vector<MissionRef>& GetAllMissions() { return Current().missions; }
    static MissionRef GetMission(std::string_view missionIdentifier);  // none for an unknown one
    static void NarrowTo(const std::vector<std::string>& identifiers); // from all; none leave all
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
    MissionRef lastPlayed; // also while its level is loaded anew
    std::vector<MissionRef> missions;
    std::vector<MissionRef> allMissions;                 // while `missions` is narrowed
    engine::OrderedMap<std::string, std::size_t> places; // where each was last found
};

} // namespace Lotmark
