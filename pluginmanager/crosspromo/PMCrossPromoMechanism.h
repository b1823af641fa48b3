#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"
#include "pluginmanager/config/AdSequenceReader.h"
#include "pluginmanager/crosspromo/PMCrossPromoCampaign.h"

namespace PM {

class CrossPromoInterstitials;
class CrossPromoStrips;
class CrossPromoVideos;
class PMCrossPromoObject;

// Promotes the studio's other games by the campaigns of one document, which each start loads anew, and lets
// one of them greet the player. Its parts show them. A location is the name of a campaign.
class PMCrossPromoMechanism : public engine::Component, public engine::OnlyOne<PMCrossPromoMechanism> {
    DESCRIBED(PMCrossPromoMechanism)

public:
    inline static engine::Event<> InterstitialWillShowEvent;        // the advert of the start
    inline static engine::Event<const ValueMap&> ConfigUpdateEvent; // what the document changes
    engine::Event<> CrossPromoInitSuccessEvent;                     // a document was read
    engine::Event<> CrossPromoAfterInitEvent; // it knows its campaigns, or that there are none

    static void StartCrossPromoMechanism(engine::Handle<engine::SceneObject> parent);
    static bool IsAfterInitialization() { return instance && instance->afterInitialization; }
    static engine::DateTime LastRefreshTime() { return lastRefreshTime; } // local

    // Each document that comes later takes the place of the last one.
    void RefreshConfig(const std::string& url);
    void ParseCrossPromoConfig(const std::string& text, bool isFirst);
    PMCrossPromoCampaign* Campaign(const std::string& location); // none: nothing is promoted there

    // The advert of the start: decided once, when the game can be seen and a configuration was applied.
    void InitFirstAd(bool blockAllAds);
    static void SetAfterFirstConfig(bool isAfter) { afterFirstConfig = isAfter; }
    static bool FirstInterstitialOn() { return firstInterstitialOn; }         // it is under way
    static void EndFirstAd(bool hasFailed);                                   // nothing when it isn't
    static bool TakeCancelFail() { return std::exchange(cancelFail, false); } // true once after it has failed

    // Keywords that promoted games have to answer to; none without one in any document.
    inline static std::shared_ptr<AdSequenceReader> interstitialKeywordsSequence;
    inline static std::shared_ptr<AdSequenceReader> videoKeywordsSequence;
    inline static std::shared_ptr<AdSequenceReader> bannerKeywordsSequence;

    engine::Handle<PMCrossPromoObject> screen;
    engine::Handle<CrossPromoInterstitials> interstitials;
    engine::Handle<CrossPromoStrips> strips;
    engine::Handle<CrossPromoVideos> videos;             // for a reward
    engine::Handle<CrossPromoVideos> interstitialVideos; // in place of an interstitial

private:
    void Initialize();
    void Download(bool isFirst);
    engine::Routine Load(std::string url, bool isFirst);
    void EndInitialization();
    void ReadDocument(const engine::JsonValue& document);
    void OverrideConfig(ValueMap changes);

    engine::Routine DecideFirstAd(bool blockAllAds);
    void ShowFirstAd();

    std::map<std::string, PMCrossPromoCampaign> campaigns; // by location
    std::string loadingUrl;                                // of the document that is on its way
    bool afterInitialization = false;
    engine::Subscription refreshing; // as soon as the present document has come
    engine::Subscription overriding; // as soon as the plug-in manager is ready
    bool isFirstInit = true;         // the advert of the start is still to be decided
    engine::RunningRoutine deciding;

    inline static engine::DateTime lastRefreshTime;
    inline static bool afterFirstConfig = false;
    inline static bool firstInterstitialOn = false;
    inline static bool cancelFail = false;
};

} // namespace PM
