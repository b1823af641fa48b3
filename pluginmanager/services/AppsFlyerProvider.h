#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Finds out which advert brought the player, and counts what he does afterwards. What is reported before its
// start waits.
class AppsFlyerProvider : public IProvider, public IConsent {
    DESCRIBED(AppsFlyerProvider)

public:
    inline static engine::Event<int> LevelReachedEvent;
    inline static engine::Event<int, PMAdType> AdsWatchedEvent;
    inline static engine::Event<> ShowIapInGameEvent;
    inline static engine::Event<> PurchaseEvent;
    inline static engine::Event<bool> FBAccountConnectedEvent;
    inline static engine::Event<> FBInviteCompleteEvent;
    inline static engine::Event<const std::string&> JoinToClanEvent;
    // Status, media source, campaign
    inline static engine::Event<const std::string&, const std::string&, const std::string&>
        ReceivedConversionDataEvent;

    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    void SetConsent(bool hasConsent) override;
    void ChangeConsent(bool hasConsent) override;

    static bool IsInitialized();
    static void StartTrackLaunch();

    static void LogEvent(const std::string& name, const std::string& value);
    static void LogEvent(const std::string& name, const TextMap& values);
    static bool TryTrackEventOncePerUser(const std::string& name, const TextMap& values = {});

    static void TrackPurchaseEvent(const std::string& purchaseId, const std::string& price, int quantity,
                                   const std::string& currency, bool isValidated = false);
    static void TrackVerifiedPurchaseEvent(const std::string& publicKey, const std::string& purchaseData,
                                           const std::string& signature, const std::string& price,
                                           const std::string& currency, bool isSandbox);
    static void TrackSubscriptionEvent(const std::string& transactionId, const std::string& purchaseId,
                                       const std::string& price, const std::string& currency, bool isSandbox);
    static void TrackLevelReached(int level, const std::vector<int>& levelsToTrack);
    static void TrackWatchedAds(PMAdType type);
    static void TrackShowIapInGame();
    static void TrackFacebookAccountConnect();
    static void TrackJoinToClan(const std::string& clanName);
    static void TrackTutorial(bool success, const std::string& contentId);
    static void TrackRate();
    static void TrackShare();

    static bool DidReceiveConversionData();
    static std::string GetValueFromReceivedConversionData(const std::string& key);
};

} // namespace PM
