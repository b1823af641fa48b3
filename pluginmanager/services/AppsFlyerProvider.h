#pragma once

#include "engine/base/JsonValue.h"
#include "engine/base/OnlyOne.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

class FacebookProvider;
class SubscriptionReporter;

// Finds out which advert brought the player, and counts what he does afterwards. What is reported before its
// start waits, unless the player refuses statistics at that moment.
class AppsFlyerProvider : public IProvider, public IConsent, public engine::OnlyOne<AppsFlyerProvider> {
    DESCRIBED(AppsFlyerProvider)

public:
    inline static engine::Event<int> LevelReachedEvent;
    inline static engine::Event<int, PMAdType> AdsWatchedEvent;
    inline static engine::Event<> ShowIapInGameEvent;
    inline static engine::Event<> PurchaseEvent;
    inline static engine::Event<bool> FBAccountConnectedEvent;
    inline static engine::Event<> FBInviteCompleteEvent;
    inline static engine::Event<const std::string&> JoinToClanEvent;
    // With status, media source and campaign
    inline static engine::Event<const std::string&, const std::string&, const std::string&>
        ReceivedConversionDataEvent;

    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    void SetConsent(bool hasConsent) override;
    void ChangeConsent(bool hasConsent) override;

    static bool IsInitialized() { return static_cast<bool>(instance); }
    static void StartTrackLaunch();

    // With the prefix "PM_AF_" and only the first time, also across starts. Answers whether it was sent.
    static bool TryTrackEventOncePerUser(const std::string& name, const TextMap& values = {});
    static void LogEvent(const std::string& name, const std::string& value);
    static void LogEvent(const std::string& name, const TextMap& values);

    static void TrackPurchaseEvent(const std::string& purchaseId, const std::string& price, int quantity,
                                   const std::string& currency, bool isValidated = false);
    static void TrackVerifiedPurchaseEvent(const std::string& publicKey, const std::string& purchaseData,
                                           const std::string& signature, const std::string& price,
                                           const std::string& currency, bool isSandbox);
    // From a store that nobody here can ask whether it is true.
    static void TrackVerifiedPurchaseEvent(const std::string& productId, const std::string& price,
                                           const std::string& currency, const std::string& transactionId,
                                           bool isSandbox);
    static void TrackSubscriptionEvent(const std::string& transactionId, const std::string& purchaseId,
                                       const std::string& price, const std::string& currency, bool isSandbox);
    static void TrackLevelReached(int level, const std::vector<int>& levelsToTrack);
    static void TrackLevelAchieved(const std::string& level, const std::string& score);
    static void TrackWatchedAds(PMAdType type);
    // What an advert has earned, in US dollars.
    static void TrackAdRevenue(const std::string& network, const std::string& mediation, double revenue,
                               const TextMap& more);
    static void TrackShowIapInGame();
    static void TrackFacebookAccountConnect();
    static void TrackJoinToClan(const std::string& clanName);
    static void TrackTutorial(bool success, const std::string& contentId);
    static void TrackRate();
    static void TrackShare();

    // What is known of the advert that brought the player.
    static bool DidReceiveConversionData() { return !receivedConversionData.IsNone(); }
    static std::string GetValueFromReceivedConversionData(const std::string& key);

    static void ResolveAfPurchaseQueue();
    static void ResolveWaitingQueue();
    static engine::Routine WaitBeforeResolveAfPurchaseQueue();

private:
    static bool SendsEvents();
    static void Send(const std::string& name, const TextMap& values);
    static void TrackReturnDay();
    static void TrackFastPayment();
    void TellCustomer();
    void ReadLevels();
    void ConnectNetwork();
    void OnConversionData(const std::string& data);

    inline static engine::JsonValue receivedConversionData;
    inline static std::vector<std::function<void()>> waitingPurchases;
    inline static std::vector<std::pair<std::string, TextMap>> waitingEvents;

    bool consent = false;
    bool onlyPurchaseEvents = false;
    Texts levelsForReport;
    engine::Handle<SubscriptionReporter> subscriptionReporter;
    engine::Handle<FacebookProvider> network;
    engine::Subscription networkReady;
};

} // namespace PM
