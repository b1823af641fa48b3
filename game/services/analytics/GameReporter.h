#pragma once

#include "game/common/analytics/ExponeaReporterModule.h"

namespace Nembrio::InAppPurchases {
class IPurchase;
}
namespace Nembrio::Missions {
class IMission;
class RewardBase;
} // namespace Nembrio::Missions

namespace Lotmark {
class LotmarkMission;
class VehicleInfo;
} // namespace Lotmark

namespace Lotmark::Analytics {

// Tells the play statistics what happens to missions, cars, lessons and purchases for real money.
class GameReporter final : public Nembrio::RunningService<GameReporter> {
    DESCRIBED(GameReporter)

public:
    using Text = const std::string&;

    // Times are in seconds.
    static void LevelOpened(const LotmarkMission& mission, bool isFromJoin, Text carName);
    static void LevelClosed(const LotmarkMission& mission, bool isFromJoin, Text carName, int timeFromOpen);
    static void JoinClosed(int timeFromAppearing);
    static void LoadedMissionReset();
    // Once the run's time is stored. It also counts the missions of the profile and the rating points.
    static void MissionFinished(const LotmarkMission& mission);

    // Rewards of one kind are summed until they are reported. All crates are one kind.
    static void CollectReward(const engine::Ref<Nembrio::Missions::RewardBase>& reward);
    static void ReportRewards(Text source);
    static RewardData RewardOfCurrency(Text currencyID, int amount);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using Reporter = ExponeaReporterModule;

    static void OnVehicleChanged(const engine::Ref<VehicleInfo>& vehicle);
    static void VehicleUpgraded(const engine::Ref<VehicleInfo>& vehicle);
    static void ReportTutorialStep(Text stepName, int order);
    static void StoreItemPaid(Text itemID, const engine::Ref<Nembrio::InAppPurchases::IPurchase>& purchase);

    // In ReportedMissions.cpp.
    void GameplayStateLevelLoaded();
    void LoadedMissionCompleted(Nembrio::Missions::IMission&);
    void LoadedMissionFailed(Nembrio::Missions::IMission&);
    static void SetOutcome(Text result, Text failCause);

    void AddReward(Text rewardKey, const RewardData& data);

    engine::OrderedMap<std::string, RewardData> collectedRewards;
    engine::Handle<LotmarkMission> loadedLevel;
    std::vector<engine::Subscription> followingGame, followingMission;
};

} // namespace Lotmark::Analytics
