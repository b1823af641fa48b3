#pragma once

#include "engine/base/Event.h"
#include "framework/core/services/RunningService.h"
#include "game/services/analytics/EventRecords.h"
#include "game/services/analytics/LastPurchaseData.h"

#include <deque>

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

// Turns what happens in the game into the events of the play statistics. Each kind of event has one pending
// record. Whoever knows a value writes it there, and sending clears the record.
//
//     ExponeaReporterModule::Current().adData.enumSource = AdSource::ticket;    // sent when the video ends
class ExponeaReporterModule final : public Nembrio::RunningService<ExponeaReporterModule> {
    DESCRIBED(ExponeaReporterModule)

public:
    using Text = const std::string&;

    static constexpr std::size_t maxEventsToRemember = 15; // the list is kept shorter than this

    ChangeVehicleData changeVehicleData; // never cleared: it remembers the present car
    LevelStartData levelStartData;
    LevelEndData levelEndData;
    UpgradeCarData upgradeCarData;
    RewardData rewardData;
    VirtualCurrencyPurchaseData virtualCurrencyPurchaseData;
    TutorialsData tutorialsData; // never cleared
    LastPurchaseData lastPurchaseData;
    RunOutOfMoneyData runOutOfMoneyData;
    RealMoneyPurchaseData realMoneyPurchaseData;
    AdData adData;
    DropCrateData dropCrateData;
    LevelOpenData levelOpenData;
    LevelCloseData levelCloseData;
    TicketReceivedData ticketReceivedData;
    TicketPaidData ticketPaidData;
    JoinClosedData joinClosedData;

    // For testers, with or without the player's consent.
    std::deque<EventData> lastEventsWithParameters; // oldest first
    Parameters tempParameters;                      // the records as they were last mirrored
    inline static engine::Event<Text, const Parameters&> EventSent;
    static std::string GetTempParameters(); // a line "key:value" for each

    // Missions. Times are in seconds.
    static void LevelOpened(const LotmarkMission& mission, bool isFromJoin, Text carName);
    static void LevelClosed(const LotmarkMission& mission, bool isFromJoin, Text carName, int timeFromOpen);
    static void JoinClosed(int timeFromAppearing);
    static void LoadedMissionReset();
    // Once the run's time is stored. It also counts the missions of the profile and the rating points.
    static void MissionFinished(const LotmarkMission& mission);

    static void TicketReceived(bool isPedestrian, bool isVip);
    static void TicketPaid(int price, Text type, Text boughtVip, bool isPedestrian, bool isVip);

    // Rewards of one kind are summed until they are reported. All crates are one kind.
    static void CollectReward(const engine::Ref<Nembrio::Missions::RewardBase>& reward);
    static void ReportRewards(Text source);
    static void ReportReward(RewardData data, Text source);
    static RewardData RewardOfCurrency(Text currencyID, int amount);

    // Before a purchase in the shop. The store's own events correct currency and price.
    static void ExpectStorePurchase(Text cause, Text itemID, Text currencyID);
    static void ReportRunOutOfMoney(Text currencyID, Text itemClicked);

    static void ReportAd();
    static void ReportInterstitial(AdSource source);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    // Neither fails, whatever becomes of the event.
    static void Send(Text eventName, const Parameters& parameters);
    template <class Record>
    static void Report(Record& pending) {
        Send(Record::eventName, pending.GetDictionary());
        pending.ClearToDefault();
    }
    template <class... Records>
    static void Mirror(const Records&... records) {
        (records.UpdateDictionary(Current().tempParameters), ...);
    }
    template <class Record>
    static void MirrorAndReport(Record& pending) {
        Mirror(pending);
        Report(pending);
    }

    void FollowVideos();
    static void OnVehicleChanged(const engine::Ref<VehicleInfo>& vehicle);
    static void VehicleUpgraded(const engine::Ref<VehicleInfo>& vehicle);
    static void ReportTutorialStep(Text stepName, int order);

    // In ReportedMissions.cpp.
    void GameplayStateLevelLoaded();
    void LoadedMissionCompleted(Nembrio::Missions::IMission&);
    void LoadedMissionFailed(Nembrio::Missions::IMission&);
    static void SetOutcome(Text result, Text failCause);

    // In ReportedPurchases.cpp.
    static void StoreCurrencyCountChangedFrom(Text currencyID, std::int64_t count,
                                              std::int64_t previousCount);
    static void StoreItemPurchaseSuccess(Text itemID);
    static void StoreItemPaid(Text itemID, const engine::Ref<Nembrio::InAppPurchases::IPurchase>& purchase);
    static void AddReward(Text rewardKey, const RewardData& data);

    engine::OrderedMap<std::string, RewardData> collectedRewards;
    engine::Handle<LotmarkMission> loadedLevel;
    std::vector<engine::Subscription> followingGame, followingMission;
};

} // namespace Lotmark::Analytics
