#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/common/PMSemafor.h"
#include "pluginmanager/config/AdSequenceReader.h"

namespace PM {

class PMProvidersManager;

// Shows the video or offer wall of the first network that has one. When it fails on screen, the next one's
// turn comes.
class PMFreePointsEarning : public engine::Component {
    DESCRIBED(PMFreePointsEarning)

public:
    TagEvent VideoWillShowEvent;
    // Exactly one of these follows each ShowVideoForCoin.
    engine::Event<int> VideoWatchedWithSuccessEvent;
    engine::Event<> FailWhileWatchingVideoEvent;
    engine::Event<> VideoWatchingCancelledEvent;

    engine::Event<> FailWhileShowingOfferWallEvent;
    engine::Event<int> EarnPointsByOfferWallEvent;
    engine::Event<int, const std::string&> GetOfferWallPointsEvent; // of the provider with this tag
    engine::Event<int> GetAllOfferWallPointsEvent;
    engine::Event<> FailToGetOfferWallPointsEvent;

    void Initialize(engine::Handle<PMProvidersManager> providers);
    void InitProviders(engine::Handle<PMProvidersManager> providers); // also after each later configuration
    void AddNewProvider(const std::string& tag, engine::Handle<IProvider> provider);

    void AddVideoAdsSequence(const std::string& variant, const std::string& sequence);
    void AddOfferWallsSequence(const std::string& variant, const std::string& sequence);
    void ClearVideoAdsSequences();
    void ClearOfferWallsSequences();

    // Caching lets the networks load what they don't have yet, except while the player drives.
    bool IsAnyVideoAdAvailable(const std::string& variant, bool isVideoCaching);
    void ShowVideoForCoin(const std::string& variant, const std::string& placement);
    void ShowOfferWall(const std::string& variant);
    void GetOfferWallPoints(const std::string& variant); // of all networks, and their sum

    bool IsDisplayed() const { return isDisplayed; }        // a video or an offer wall is on screen
    SharedAd GetActualVideo() const { return actualVideo; } // while it shows or has just failed

private:
    using Sequences = engine::OrderedMap<std::string, std::shared_ptr<AdSequenceReader>>; // by variant

    std::shared_ptr<AdSequenceReader> VideoSequence(const std::string& variant) const;
    engine::Handle<IVideoAds> PlayableIn(Ad& ad);
    bool IsAvailable(const engine::Handle<IVideoAds>& videos, const Ad& ad);
    void Show(const engine::Handle<IVideoAds>& videos, const SharedAd& ad, const std::string& variant);
    void StartCaching(const engine::Handle<IVideoAds>& videos, const Ad& ad, const std::string& variant);
    void EndVideo();
    void OnVideoFail();
    void FailVideo();

    engine::Handle<IOfferWallProvider> OfferWallOf(const Ad& ad);
    void EndOfferWall();
    void OnPoints(int points, const std::string& tag);
    void OnPointsAnswered();

    engine::Handle<PMProvidersManager> providers;
    std::vector<engine::Handle<IProvider>> followed; // whose events come here
    Sequences videoAds;
    Sequences offerWalls;

    bool isDisplayed = false;
    SharedAd actualVideo;
    std::string actualVariant;
    std::string actualPlacement;
    int repetitions = 0;   // after a video that has failed on screen
    int mostCached = 3;    // at one question for videos
    bool skipsOwn = false; // our own promotion waits until another network had a video

    SharedAd actualOfferWall;
    PMSemafor pointsAsked;
    std::optional<int> pointsSum;
};

} // namespace PM
