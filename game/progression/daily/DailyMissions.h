#pragma once

#include "framework/core/services/RunningService.h"
#include "game/progression/daily/BaseDailyMission.h"

namespace DailyMissions {

// What a finished mission leaves until the day ends.
class RewardData final : public engine::Described {
    DESCRIBED(RewardData)

public:
    std::string message;
    std::string rewardCurrency;
    int rewardAmount = 0;
    int objectiveAmount = 0;
    bool claimed = false;
    bool useSpecialLabel = false;
    bool useDistance = false;
};

// Draws each day's missions and keeps their rewards. It rests until its window has set it up.
class DailyMissions final : public Nembrio::RunningService<DailyMissions> {
    DESCRIBED(DailyMissions)

public:
    using Missions = std::vector<engine::Ref<BaseDailyMission>>;
    using Records = std::vector<engine::Ref<RewardData>>;

    static constexpr const char* TutorialName = "DailyMissionsClaim";
    static constexpr const char* RequiredTutorial = "BuyPartsOpenCrate";
    static constexpr const char* TutorialFixedMissionKey = "DailyMissions.DailyOpenCrates";
    static constexpr const char* TutorialExcludeGroupId = "4";

    inline static engine::Event<> DailyMissionCompleted; // before its record is added
    inline static engine::Event<> DailyMissionsReset;    // a new set has been drawn

    static void InitDailyMissions();   // only the first call counts
    static void StartRandomMissions(); // pays what was not claimed, and draws a new set
    static void DebugStartRandomMissions() { StartRandomMissions(); }
    static bool TutorialExpected(); // then the set holds an easy mission, and no special one

    static engine::Ref<BaseDailyMission> GetMission(std::string_view name); // none for an unknown kind
    static Missions GetActiveMissions();

    static Records& RewardsToClaim(); // today's, the claimed ones too
    static void AddCompletedMission(engine::Ref<RewardData> record);
    static void RemoveCompletedMission(const engine::Ref<RewardData>& record);
    static void RemoveCompletedMissions();
    static void ClaimUnclaimedMissions();
    static void RefreshIndicator();

protected:
    void Initialize() override {}
    void Deinitialize() override;

private:
    static void InitMissions(); // with the configured settings, now and after each patch to them
    static Missions DrawMissions(bool isForTutorial); // the special ones last
    static void StartTutorialMission(Missions& drawn);

    Missions dailyMissions; // one of each kind
    engine::Ref<Records> records;
    engine::Ref<DailyMissionsConfig> config;
    engine::Subscription dayEnds, updates;
};

} // namespace DailyMissions
