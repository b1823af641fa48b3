#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"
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
    void InitProviders(engine::Handle<PMProvidersManager> providers);
    void AddNewProvider(const std::string& tag, engine::Handle<IProvider> provider);

    void AddVideoAdsSequence(const std::string& variant, const std::string& sequence);
    void AddOfferWallsSequence(const std::string& variant, const std::string& sequence);
    void ClearVideoAdsSequences();
    void ClearOfferWallsSequences();

    bool IsAnyVideoAdAvailable(const std::string& variant, bool isVideoCaching);
    void ShowVideoForCoin(const std::string& variant, const std::string& placement);
    void ShowOfferWall(const std::string& variant);
    void GetOfferWallPoints(const std::string& variant);

    bool IsDisplayed() const { return false; }          // a video or an offer wall is on screen
    SharedAd GetActualVideo() const { return nullptr; } // none before the first
};

} // namespace PM
