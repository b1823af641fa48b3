#pragma once

#include "engine/base/Event.h"
#include "framework/core/services/RunningService.h"
#include "game/common/analytics/EventRecords.h"
#include "game/common/analytics/LastPurchaseData.h"

#include <deque>

namespace Lotmark::Analytics {

// Sends the events of the play statistics. Each kind of event has one pending record. Whoever knows a value
// writes it there, and sending clears the record. GameReporter tells what happens to missions and cars.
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

    static void TicketReceived(bool isPedestrian, bool isVip);
    static void TicketPaid(int price, Text type, Text boughtVip, bool isPedestrian, bool isVip);

    static void ReportReward(RewardData data, Text source);

    // Before a purchase in the shop. The store's own events correct currency and price.
    static void ExpectStorePurchase(Text cause, Text itemID, Text currencyID);
    static void ReportRunOutOfMoney(Text currencyID, Text itemClicked);

    static void ReportAd();
    static void ReportInterstitial(AdSource source);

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
    // Never fails, whatever becomes of the event.
    static void Send(Text eventName, const Parameters& parameters);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void FollowVideos();
    static void StoreCurrencyCountChangedFrom(Text currencyID, std::int64_t count,
                                              std::int64_t previousCount);
    static void StoreItemPurchaseSuccess(Text itemID);

    std::vector<engine::Subscription> following;
};

} // namespace Lotmark::Analytics
