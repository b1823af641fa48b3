/*
 * Collects the figures of play events in pending records and sends each as a named event. The
 * reporting methods fill a record of Current() and pass it to Report, which sends its dictionary
 * and then clears it. Video endings and store events, followed from Initialize until Deinitialize,
 * drive the rest. A purchase comes together in steps: ExpectStorePurchase or a falling currency
 * count fills the record, and the store's success event sends it.
 */
#include "game/common/analytics/ExponeaReporterModule.h"

#include "engine/base/Guarded.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/store/StoreService.h"
#include "game/common/properties/PropertyManager.h"

#include <algorithm>
#include <limits>

namespace Lotmark::Analytics {

using namespace engine;

DESCRIBE(ExponeaReporterModule) {
    // Initialize subscribes to the store and the adverts, so both have to be there first. Firebase
    // is not required: Send looks for it at each event and does without it if there is none.
    c.Base<Nembrio::CoreService>().With(
        Nembrio::RequiredServices{ClassOf<PropertyManager>(), ClassOf<Nembrio::Store::IStoreService>(),
                                  ClassOf<Nembrio::Advertisements::IAdvertsService>()});
}

namespace {

const char* CauseOfTicket(bool isPedestrian) {
    return isPedestrian ? "pedestrian" : "points";
}

const char* VipMode(bool isVip) {
    return isVip ? "active" : "inactive";
}

} // namespace

void ExponeaReporterModule::Initialize() {
    Mirror(changeVehicleData, levelStartData, levelEndData, upgradeCarData, rewardData,
           virtualCurrencyPurchaseData, lastPurchaseData, runOutOfMoneyData, realMoneyPurchaseData,
           levelOpenData, levelCloseData);
    FollowVideos();
    following.push_back(Core::Store()->ItemPurchaseSuccess.Add(&StoreItemPurchaseSuccess));
    following.push_back(Core::Store()->CurrencyCountChangedFrom.Add(&StoreCurrencyCountChangedFrom));
}

void ExponeaReporterModule::Deinitialize() {
    // The video handlers hold `this`, so their subscriptions must not outlast the service.
    following.clear();
}

// Sending

void ExponeaReporterModule::Send(Text eventName, const Parameters& parameters) {
    // Delivery is guarded by itself, so an event that could not be delivered is still remembered
    // and announced below.
    Guarded("an analytics event", [&] {
        if (auto bridge = Core::GetService<Nembrio::Firebase::IFirebaseService>())
            bridge->LogEvent(eventName, parameters);
    });
    Current().lastEventsWithParameters.emplace_back(eventName, parameters);
    // Checked after adding: the 15th event pushes out the oldest, which leaves 14.
    if (Current().lastEventsWithParameters.size() >= maxEventsToRemember)
        Current().lastEventsWithParameters.pop_front();
    EventSent.Raise(eventName, parameters);
}

std::string ExponeaReporterModule::GetTempParameters() {
    std::string lines;
    for (const auto& [key, value] : Current().tempParameters) lines += key + ":" + value.ToText() + "\n";
    return lines;
}

// Adverts

void ExponeaReporterModule::FollowVideos() {
    auto reportAs = [this](Event<Text>& end, AdResult result) {
        following.push_back(end.Add([this, result](Text) {
            adData.enumResult = result;
            auto shown = Core::Plugins()->Ads().Video().LastShown();
            // Without a known provider the record keeps the one it has. The source is not set here
            // either: it has to be written before the video ends.
            if (shown && !shown->ProviderId().empty()) adData.provider = shown->ProviderId();
            ReportAd();
        }));
    };
    Nembrio::Advertisements::IVideos& videos = Core::Adverts()->Videos();
    reportAs(videos.PlaybackFinished, AdResult::End);
    reportAs(videos.PlaybackCancelled, AdResult::Cancel);
    reportAs(videos.PlaybackFailed, AdResult::PlaybackFail);
}

void ExponeaReporterModule::ReportAd() {
    Report(Current().adData);
}

void ExponeaReporterModule::ReportInterstitial(AdSource source) {
    Current().adData.enumType = AdType::Interstitial;
    Current().adData.enumSource = source;
    ReportAd();
}

// Tickets

void ExponeaReporterModule::TicketReceived(bool isPedestrian, bool isVip) {
    Current().ticketReceivedData.cause = CauseOfTicket(isPedestrian);
    Current().ticketReceivedData.vipMode = VipMode(isVip);
    Report(Current().ticketReceivedData);
}

void ExponeaReporterModule::TicketPaid(int price, Text type, Text boughtVip, bool isPedestrian, bool isVip) {
    Current().ticketPaidData.price = price;
    Current().ticketPaidData.type = type;
    Current().ticketPaidData.vipModeBought = boughtVip;
    Current().ticketPaidData.cause = CauseOfTicket(isPedestrian);
    Current().ticketPaidData.vipMode = VipMode(isVip);
    Report(Current().ticketPaidData);
}

// The economy

void ExponeaReporterModule::ExpectStorePurchase(Text cause, Text itemID, Text currencyID) {
    // An unknown item is priced 0. Nothing is sent yet: the record waits for
    // StoreItemPurchaseSuccess.
    auto item = Core::Store()->GetStoreItem(itemID);
    Current().virtualCurrencyPurchaseData.purchasedItem = itemID;
    Current().virtualCurrencyPurchaseData.cause = cause;
    Current().virtualCurrencyPurchaseData.location = "store";
    Current().virtualCurrencyPurchaseData.type = currencyID;
    Current().virtualCurrencyPurchaseData.price = item ? item->GetCurrencyCost(currencyID) : 0;
}

void ExponeaReporterModule::StoreCurrencyCountChangedFrom(Text currencyID, std::int64_t count,
                                                          std::int64_t previousCount) {
    // A rising count is income and leaves the noted spends alone. A fall from 500 to 380 is a
    // spend of 120, which replaces the expected price.
    if (count <= previousCount) {
        // The difference has 64 bits and the record takes an int, so a larger spend is held at the
        // int's maximum instead of wrapping.
        int spent = int(std::min<std::int64_t>(previousCount - count, std::numeric_limits<int>::max()));
        if (Current().lastPurchaseData.NoteSpend(currencyID, spent)) {
            Current().virtualCurrencyPurchaseData.type = currencyID;
            Current().virtualCurrencyPurchaseData.price = spent;
        }
    }
    Mirror(Current().lastPurchaseData, Current().virtualCurrencyPurchaseData);
}

void ExponeaReporterModule::StoreItemPurchaseSuccess(Text itemID) {
    auto store = As<OlvexStore::StoreService>(Core::Store());
    auto item = Core::Store()->GetStoreItem(itemID);
    // Items that the store merely announces as loaded are no new purchases. Another kind of store
    // gives a null `store` here and is not asked.
    if (!item || (store && store->IsAnnouncingLoadedItems())) return;
    // Uses up the spends noted by StoreCurrencyCountChangedFrom, so the currency must have fallen
    // before this event for the item to be matched.
    Current().lastPurchaseData.NoteItem(itemID, *item);
    Mirror(Current().lastPurchaseData);
    if (item->IsInapp()) return;
    Current().virtualCurrencyPurchaseData.purchasedItem = itemID;
    MirrorAndReport(Current().virtualCurrencyPurchaseData);
}

void ExponeaReporterModule::ReportRunOutOfMoney(Text currencyID, Text itemClicked) {
    Current().runOutOfMoneyData.currency = currencyID;
    Current().runOutOfMoneyData.lastSpend = Current().lastPurchaseData.GetLastItem(currencyID);
    Current().runOutOfMoneyData.itemClicked = itemClicked;
    MirrorAndReport(Current().runOutOfMoneyData);
}

void ExponeaReporterModule::ReportReward(RewardData data, Text source) {
    Current().rewardData = std::move(data);
    // Set after the move, which would otherwise overwrite it with the source inside `data`.
    Current().rewardData.source = source;
    MirrorAndReport(Current().rewardData);
}

} // namespace Lotmark::Analytics
