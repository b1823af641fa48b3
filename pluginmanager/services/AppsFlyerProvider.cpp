/*
 * Reports purchases, levels, adverts and other steps of the player to the attribution library and
 * raises static events for the rest of the game. Initialize prepares the library and sets the
 * instance; StartTrackLaunch then starts it and empties the queues. Before that, verified
 * purchases, subscriptions and LogEvent calls wait in static lists, while the other Track methods
 * drop what they are given. Ordinary events go out only if SendsEvents agrees; verified purchases,
 * subscriptions and advert revenue heed the refusal of statistics but not the purchase-only
 * setting.
 */
#include "pluginmanager/services/AppsFlyerProvider.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/partners/Attribution.h"
#include "pluginmanager/services/FacebookProvider.h"
#include "pluginmanager/services/SubscriptionReporter.h"

#include <array>

namespace PM {

using namespace engine;

namespace {

// Last days of the periods, counted from the first start. The first entry serves only as the lower
// end of the period that follows it, because PeriodOf begins at index 1.
constexpr std::array returnDays = {1, 3, 7, 14, 30, 50, 90, 180, 360, 540, 720};
constexpr std::array fastPaymentDays = {1, 2, 3};
// Counts at which TrackWatchedAds sends an extra event, separately for each kind of advert.
constexpr std::array watchedAdverts = {10, 50, 75, 100, 200, 500};
// Stands in when the parameter PM_AF_LEVELS is empty, and has the same form.
constexpr const char* usualLevels = "5;10;15;20;25;50;100";

partners::Attribution& Firm() {
    return Device::Get<partners::Attribution>();
}

TextMap Values(std::initializer_list<std::pair<const char*, std::string>> list) {
    TextMap values;
    for (const auto& [name, value] : list) values.Set(name, value);
    return values;
}

// The first period that isn't over yet, of those after the first; 0 when all are.
std::size_t PeriodOf(std::span<const int> lastDays) {
    DateTime now = Clock::LocalNow();
    // A fraction of a day counts: after 3.5 days the period ending on day 3 is over.
    double days = (now - PMUtils::KestroveGetDate("PM_FirstStartDate", now)).TotalDays();
    // Starting at 1 keeps 0 free for "none" and lets callers read the entry before the period
    // without leaving the array.
    for (std::size_t period = 1; period < lastDays.size(); ++period)
        if (days <= lastDays[period]) return period;
    return 0;
}

// The network counts purchases too.
void TellNetwork(const std::string& price, const std::string& currency, const std::string& purchaseId) {
    // A price that cannot be read as a number is not reported to the network.
    if (std::optional<float> amount = ParseFloat(price))
        FacebookProvider::FacebookLogPurchase(*amount, currency, purchaseId);
}

// How each kind of advert is counted.
struct AdvertCount {
    // Key in the preferences under which the count outlives the start.
    const char* storedCount;
    const char* event;
    const char* parameter;
    // Beginning of a milestone's name; the count is appended to it.
    const char* milestone;
};
// The result points to static data and stays valid, so callers need not free or copy it. It is
// null for kinds that aren't counted, which callers must check.
const AdvertCount* CountOf(PMAdType type) {
    static constexpr AdvertCount interstitials{"AF_NUMBERS_OF_INTERSTITIAL_ADS", "af_number_of_interstitials",
                                               "af_interstitial_ads", "af_number_of_interstitial_ads"};
    static constexpr AdvertCount banners{"AF_NUMBERS_OF_BANNER_ADS", "af_number_of_banners", "af_banner_ads",
                                         "af_number_of_banner_ads"};
    static constexpr AdvertCount videos{"AF_NUMBERS_OF_VIDEO_ADS", "af_number_of_video", "af_video_ads",
                                        "af_number_of_video_ads"};
    switch (type) {
    case PMAdType::Interstitial: return &interstitials;
    case PMAdType::Banner: return &banners;
    case PMAdType::Video: return &videos;
    default: return nullptr;
    }
}

} // namespace

DESCRIBE(AppsFlyerProvider) {
    c.Base<IProvider>();
}

void AppsFlyerProvider::Initialize(Handle<SceneObject> parent, const Texts& ids) {
    // The second id is read further down as ids[1], so a shorter list must stop here.
    Check(ids.size() >= 2, "the attribution needs its second key");
    PMLogger::Info("START APPS FLYER INITIALIZE ");
    PlaceBelow(parent);
    // Must be known before StartTrackLaunch below, whose event for the return day already depends
    // on it.
    onlyPurchaseEvents = EqualsIgnoringCase(PluginManager::GetParameter("PM_ONLY_PURCHASE_EVENTS"), "TRUE");
    // Purchases that have waited may be subscriptions.
    subscriptionReporter =
        (parent ? *parent : Object()).CreateChild("SubscriptionReporter")->Add<SubscriptionReporter>();

    // Consent is false until someone sets it, so without an earlier SetConsent the player is made
    // anonymous before the library starts.
    if (!consent) Firm().AnonymizeUser(true);
    // The handlers are attached before the library is initialized and started, so that no early
    // answer is missed.
    Firm().conversionDataReceived.Add(this, &AppsFlyerProvider::OnConversionData);
    Firm().receiptValidated.Add(this, [](const std::string& result) {
        PMLogger::Info([&] { return "AppsFlyerProvider :: didFinishValidateReceipt: " + result; });
    });
    Firm().receiptValidationFailed.Add(this, [](const std::string& error) {
        PMLogger::Info([&] { return "AppsFlyerProvider :: didFinishValidateReceiptWithError: " + error; });
    });
    Firm().Initialize(ids[1]);
    // From here on the static methods send instead of queueing. StartTrackLaunch does nothing
    // without the instance, so this must come before it, and the subscription reporter must exist
    // by now because TrackSubscriptionEvent uses it unchecked.
    instance = this;
    // Facebook may be ready before or after this provider; in the second case ConnectNetwork runs
    // from its event.
    if (FacebookProvider::IsInitialized())
        ConnectNetwork();
    else
        networkReady = FacebookProvider::FacebookIsReady.Add([this] { ConnectNetwork(); });
    StartTrackLaunch();
    PMLogger::Info("END APPS FLYER INITIALIZE ");
    if (EqualsIgnoringCase(PluginManager::GetRemoteParameter("PM_DEBUG_ON"), "TRUE"))
        pluginVersion = Firm().Version();
}

void AppsFlyerProvider::ConnectNetwork() {
    // Ended first, so that a repeated FacebookIsReady doesn't bring us here again.
    networkReady.End();
    network = scenes.Find<FacebookProvider>(true);
    if (!network) return;
    network->FacebookInviteCompletedEvent.Add(this, [] {
        // Asked at each invite and not when connecting, so a later refusal of statistics takes
        // effect.
        if (!SendsEvents()) return;
        Send("af_fb_invite", Values({{"af_invite", "true"}}));
        FBInviteCompleteEvent.Raise();
    });
}

// Only remembers the answer, which Initialize applies to the library. Once that has run, a change
// has to go through ChangeConsent.
void AppsFlyerProvider::SetConsent(bool hasConsent) {
    consent = hasConsent;
}

void AppsFlyerProvider::ChangeConsent(bool hasConsent) {
    consent = hasConsent;
    Firm().AnonymizeUser(!hasConsent);
    TellCustomer();
}

// The id by which the game's own statistics know the player, so that both can be compared.
void AppsFlyerProvider::TellCustomer() {
    auto statistics = Core::GetService<Nembrio::Firebase::IFirebaseService>();
    // The id stays empty without consent or without the statistics service, and an empty id is
    // never passed on.
    std::string id = consent && statistics ? statistics->AppInstanceId() : "";
    if (!id.empty()) Firm().SetCustomerUserId(id);
}

void AppsFlyerProvider::StartTrackLaunch() {
    if (!instance) return;
    PMLogger::Info("AppsFlyerProvider :: StartTrackLaunch");
    // The customer's id is set before the start, so that the launch can already be counted under
    // it.
    instance->TellCustomer();
    Firm().Start();
    Firm().StartAdRevenue();
    Guarded("AF fail to track AF", [] {
        instance->ReadLevels();
        // The return day goes out ahead of the purchases that waited, and the waiting events
        // follow last.
        TrackReturnDay();
        ResolveAfPurchaseQueue();
    });
    ResolveWaitingQueue();
}

void AppsFlyerProvider::ReadLevels() {
    std::string levels = PluginManager::GetParameter("PM_AF_LEVELS");
    // Empty parts are dropped, so "5;10;" gives just "5" and "10". The levels stay texts, since
    // TrackLevelAchieved compares them as such.
    levelsForReport = Split(levels.empty() ? usualLevels : levels, ";", EmptyParts::Drop);
}

void AppsFlyerProvider::TrackReturnDay() {
    constexpr const char* hasStarted = "PMAF_FirstStart"; // in the preferences
    // The very first start only leaves its mark and reports no return.
    if (preferences.GetInt(hasStarted) == 0) return preferences.SetInt(hasStarted, 1);
    // Five days after the first start the period is 2, which gives "user_return_day_4_7": the day
    // after 3 up to day 7. Further starts within that period send nothing more, and after the last
    // period there is nothing to report.
    if (std::size_t period = PeriodOf(returnDays))
        TryTrackEventOncePerUser("user_return_day_" + engine::ToText(returnDays[period - 1] + 1) + "_" +
                                 engine::ToText(returnDays[period]));
}

void AppsFlyerProvider::TrackFastPayment() {
    // A payment 1.5 days after the first start gives "user_fast_payment_2", one after 2.5 days
    // "user_fast_payment_3"; later than day 3 nothing is sent.
    if (std::size_t period = PeriodOf(fastPaymentDays))
        TryTrackEventOncePerUser("user_fast_payment_" + engine::ToText(fastPaymentDays[period]));
}

bool AppsFlyerProvider::SendsEvents() {
    // The instance is tested first because the setting is read through it.
    return instance && !instance->onlyPurchaseEvents && !Consents::AreStatisticsRefused();
}

void AppsFlyerProvider::Send(const std::string& name, const TextMap& values) {
    Firm().SendEvent(name, {values.begin(), values.end()});
}

bool AppsFlyerProvider::TryTrackEventOncePerUser(const std::string& name, const TextMap& values) {
    // The same text is the event's name and its key in the preferences. Changing the prefix or a
    // name would make the event go out again for players who already have the mark.
    std::string event = "PM_AF_" + name;
    // An event that may not be sent now leaves no mark, so it can still go out on a later call.
    if (!SendsEvents() || preferences.Has(event)) return false;
    Send(event, values);
    preferences.SetInt(event, 1);
    return true;
}

void AppsFlyerProvider::LogEvent(const std::string& name, const std::string& value) {
    LogEvent(name, Values({{"af_value", value}}));
}

void AppsFlyerProvider::LogEvent(const std::string& name, const TextMap& values) {
    if (Consents::AreStatisticsRefused()) return;
    if (!instance) {
        // Whether only purchases are wanted is not known yet; that is decided when the queue is
        // emptied.
        waitingEvents.emplace_back(name, values);
        return;
    }
    PMLogger::Info([&] { return "AF LOG EVENT " + name; });
    if (SendsEvents()) Send(name, values);
}

void AppsFlyerProvider::ResolveWaitingQueue() {
    // The list is taken out before the loop. Without an instance LogEvent queues each event anew,
    // which fills the fresh list and not the one being walked through.
    for (const auto& [name, values] : std::exchange(waitingEvents, {}))
        Guarded("an event for the attribution", [&] { LogEvent(name, values); });
}

void AppsFlyerProvider::ResolveAfPurchaseQueue() {
    // Taken out first for the same reason: a report that runs before there is an instance puts
    // itself back in the queue.
    for (const std::function<void()>& report : std::exchange(waitingPurchases, {})) {
        PMLogger::Info("AppsFlyerProvider :: StartTrackLaunch :: Dequeue purchase");
        Guarded("a purchase for the attribution", report);
    }
}

Routine AppsFlyerProvider::WaitBeforeResolveAfPurchaseQueue() {
    co_await RealSeconds(1);
    ResolveAfPurchaseQueue();
}

void AppsFlyerProvider::TrackPurchaseEvent(const std::string& purchaseId, const std::string& price,
                                           int quantity, const std::string& currency, bool isValidated) {
    // Unlike a verified purchase, this one is not kept for later and is held back by the
    // purchase-only setting.
    if (!SendsEvents()) return;
    Send("af_purchase", Values({{"af_revenue", price},
                                {"af_content_type", "purchase"},
                                {"af_content_id", purchaseId},
                                {"af_price", price},
                                {"af_quantity", engine::ToText(quantity)},
                                {"af_currency", currency},
                                {"af_order_id", "1"},
                                {"af_validated", isValidated ? "true" : "false"}}));
    TellNetwork(price, currency, purchaseId);
    // Both this and the fast payment are sent once per player, however many purchases follow.
    TryTrackEventOncePerUser("paying_user");
    TrackFastPayment();
    PurchaseEvent.Raise();
}

void AppsFlyerProvider::TrackVerifiedPurchaseEvent(const std::string& publicKey,
                                                   const std::string& purchaseData,
                                                   const std::string& signature, const std::string& price,
                                                   const std::string& currency, bool isSandbox) {
    if (Consents::AreStatisticsRefused()) return;
    if (!instance) {
        // Captured by value, because the caller's strings may be gone when the queue is emptied.
        // The repeated call then checks the refusal of statistics again.
        waitingPurchases.push_back([=] {
            TrackVerifiedPurchaseEvent(publicKey, purchaseData, signature, price, currency, isSandbox);
        });
        return;
    }
    PMLogger::Info("AppsFlyerProvider :: trackVerifiedPurchaseEvent");
    // The library takes the signature before the purchase data, the reverse of this method's own
    // order. All are strings, so the compiler wouldn't notice a mix-up.
    Firm().ValidateAndSendPurchase(publicKey, signature, purchaseData, price, currency, {});
    TellNetwork(price, currency, purchaseData);
    PurchaseEvent.Raise();
}

void AppsFlyerProvider::TrackVerifiedPurchaseEvent(const std::string& productId, const std::string& price,
                                                   const std::string& currency,
                                                   const std::string& transactionId, bool isSandbox) {
    if (Consents::AreStatisticsRefused()) return;
    if (!instance) {
        waitingPurchases.push_back(
            [=] { TrackVerifiedPurchaseEvent(productId, price, currency, transactionId, isSandbox); });
        return;
    }
    // Here the attribution library is told nothing; only the network and the listeners of
    // PurchaseEvent learn of the purchase.
    TellNetwork(price, currency, productId);
    PurchaseEvent.Raise();
}

void AppsFlyerProvider::TrackSubscriptionEvent(const std::string& transactionId,
                                               const std::string& purchaseId, const std::string& price,
                                               const std::string& currency, bool isSandbox) {
    if (Consents::AreStatisticsRefused()) return;
    if (!instance) {
        waitingPurchases.push_back(
            [=] { TrackSubscriptionEvent(transactionId, purchaseId, price, currency, isSandbox); });
        return;
    }
    PMLogger::Info([&] { return "AppsFlyerProvider :: trackSubscriptionEvent :: " + purchaseId; });
    // The reporter expects the price before the purchase id, again unlike the parameters here.
    instance->subscriptionReporter->TrackSubscription(transactionId, price, purchaseId, currency);
}

void AppsFlyerProvider::TrackLevelReached(int level, const std::vector<int>& levelsToTrack) {
    if (!SendsEvents()) return;
    std::string number = engine::ToText(level);
    TextMap values = Values({{"af_level", number}});
    Send("af_level_reached", values);
    bool isMilestone = std::ranges::find(levelsToTrack, level) != levelsToTrack.end();
    // Every level sends "af_level_reached", but a listed one also sends its own event and informs
    // the game, the first time only. Level 10 becomes "PM_AF_af_level_10reached".
    if (isMilestone && TryTrackEventOncePerUser("af_level_" + number + "reached", values))
        LevelReachedEvent.Raise(level);
}

void AppsFlyerProvider::TrackLevelAchieved(const std::string& level, const std::string& score) {
    if (!SendsEvents()) return;
    TextMap values = Values({{"af_level", level}, {"af_score", score}});
    Send("af_level_achieved", values);
    const Texts& milestones = instance->levelsForReport;
    // Compared as text: "5" matches the usual levels, "05" would not.
    if (std::ranges::find(milestones, level) != milestones.end())
        TryTrackEventOncePerUser("af_level_" + level + "achieved", values);
}

void AppsFlyerProvider::TrackWatchedAds(PMAdType type) {
    const AdvertCount* names = CountOf(type);
    // An advert seen while events are held back isn't counted either, so the stored number covers
    // only reported ones.
    if (!names || !SendsEvents()) return;
    int count = preferences.GetInt(names->storedCount) + 1;
    preferences.SetInt(names->storedCount, count);
    TextMap values = Values({{names->parameter, engine::ToText(count)}});
    Send(names->event, values);
    // The tenth video goes on from here and sends "PM_AF_af_number_of_video_ads10"; the eleventh
    // ends here.
    if (std::ranges::find(watchedAdverts, count) == watchedAdverts.end()) return;
    TryTrackEventOncePerUser(names->milestone + engine::ToText(count), values);
    AdsWatchedEvent.Raise(count, type);
}

void AppsFlyerProvider::TrackAdRevenue(const std::string& network, const std::string& mediation,
                                       double revenue, const TextMap& more) {
    // Revenue is sent even when only purchase events are wanted.
    if (!instance || Consents::AreStatisticsRefused()) return;
    Firm().SendAdRevenue(network, mediation, revenue, "USD", {more.begin(), more.end()});
}

void AppsFlyerProvider::TrackShowIapInGame() {
    if (!SendsEvents()) return;
    Send("af_show_iap_view", Values({{"af_show_iap", "true"}}));
    ShowIapInGameEvent.Raise();
}

void AppsFlyerProvider::TrackFacebookAccountConnect() {
    if (!SendsEvents()) return;
    // Without a connected network the player counts as not logged in. That is sent as well, but
    // the game's event is raised only for a login.
    bool isConnected = instance->network && instance->network->IsFacebookLoggedIn();
    Send("af_fb_connected", Values({{"af_fb", engine::ToText(isConnected)}}));
    if (isConnected) FBAccountConnectedEvent.Raise(true);
}

void AppsFlyerProvider::TrackJoinToClan(const std::string& clanName) {
    if (!SendsEvents()) return;
    Send("af_clan_join", Values({{"af_join", clanName}}));
    JoinToClanEvent.Raise(clanName);
}

void AppsFlyerProvider::TrackTutorial(bool success, const std::string& contentId) {
    // The first result stands: a later call with another success or content is not sent.
    TryTrackEventOncePerUser("af_tutorial_completion",
                             Values({{"af_success", engine::ToText(success)}, {"af_content_id", contentId}}));
}

void AppsFlyerProvider::TrackRate() {
    TryTrackEventOncePerUser("af_rate", Values({{"af_rating_value", "5"},
                                                {"af_content_type", "app"},
                                                {"af_content_id", PluginManager::GetLocalParameter("appId")},
                                                {"af_max_rating_value", "5"}}));
}

void AppsFlyerProvider::TrackShare() {
    TryTrackEventOncePerUser(
        "af_share", Values({{"af_description", "Sharing app " + PluginManager::GetLocalParameter("appId")}}));
}

void AppsFlyerProvider::OnConversionData(const std::string& data) {
    try {
        // If reading throws, the assignment never happens: earlier data stays as it was and no
        // event is raised.
        receivedConversionData = JsonValue::Read(data);
    } catch (const JsonError& error) {
        return LogWarning(std::string("What brought the player cannot be read: ") + error.what());
    }
    ReceivedConversionDataEvent.Raise(GetValueFromReceivedConversionData("af_status"),
                                      GetValueFromReceivedConversionData("media_source"),
                                      GetValueFromReceivedConversionData("campaign"));
}

std::string AppsFlyerProvider::GetValueFromReceivedConversionData(const std::string& key) {
    std::string value = "NO DATA";
    // Yields "NO DATA" before anything has arrived, "no key campaign" if the data lacks that key,
    // and otherwise the value's text. Callers get a non-empty text even when nothing is known, so
    // testing for an empty one doesn't tell them that.
    if (DidReceiveConversionData())
        value = receivedConversionData.Has(key) ? receivedConversionData[key].Text() : "no key " + key;
    PMLogger::Info([&] { return "AppsFlyerProvider::GetValueFromRecivedConversionData " + value; });
    return value;
}

} // namespace PM
