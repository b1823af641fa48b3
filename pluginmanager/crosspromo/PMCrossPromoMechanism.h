#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Shows the studio's other games by the campaigns of one document: in full pictures, strips, pictures within
// a screen and videos. A location is the name of a campaign.
class PMCrossPromoMechanism : public engine::Component {
    DESCRIBED(PMCrossPromoMechanism)

public:
    using LocationEvent = engine::Event<const std::string&>;

    inline static engine::Event<> InterstitialWillShowEvent; // the advert of the start
    inline static engine::Event<const ValueMap&> ConfigUpdateEvent;

    engine::Event<> CrossPromoInitSuccessEvent;
    engine::Event<> CrossPromoAfterInitEvent; // it knows its campaigns, or that there are none
    engine::Event<> TouchesDisableEvent;
    LocationEvent InterstitialFinishedEvent;
    LocationEvent InterstitialFailEvent;
    LocationEvent InterstitialCacheFinishedEvent;
    LocationEvent InterstitialCacheFailEvent;
    LocationEvent BannerFinishedEvent;
    LocationEvent BannerFailEvent;
    LocationEvent BannerClickedEvent;
    LocationEvent BannerHideEvent;
    LocationEvent BannerCacheFinishedEvent;
    LocationEvent BannerCacheFailEvent;
    LocationEvent ScreenAdFailEvent;
    LocationEvent ScreenAdHideEvent;
    LocationEvent VideoCacheSuccessEvent; // with the promoted app's id
    LocationEvent VideoCacheFailEvent;
    LocationEvent InterstitialVideoCacheSuccessEvent;
    LocationEvent InterstitialVideoCacheFailEvent;

    static void StartCrossPromoMechanism(engine::Handle<engine::SceneObject> parent);
    static engine::Handle<PMCrossPromoMechanism> Instance();
    static bool ExistsInstance() { return static_cast<bool>(Instance()); }
    static bool IsAfterInitialization();

    static void SetAfterFirstConfig(bool isAfter);
    static bool FirstInterstitialOn(); // the advert of the start is under way
    static void FirstVideoWatched();
    static bool TakeCancelFail();              // true once after the advert of the start has failed
    static engine::DateTime LastRefreshTime(); // local

    void RefreshConfig(const std::string& url);
    void InitFirstAd(bool blockAllAds);

    void ShowInterstitial(const std::string& location, bool isFirstAd);
    void CacheInterstitial(const std::string& location, const std::string& variant);
    bool IsCachedInterstitial(const std::string& location) const;

    void ShowBanner(const std::string& location);
    void HideBanner();
    void ShowScreenAd(const std::string& location);
    void HideScreenAd();

    void CacheVideo(const std::string& location, const std::string& variant);
    void ShowVideoForCoin(const std::string& variant);
    void CacheInterstitialVideo(const std::string& location, const std::string& variant);
    void ShowInterstitialVideo(const std::string& variant);
};

} // namespace PM
