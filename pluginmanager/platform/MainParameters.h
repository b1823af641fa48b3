#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/config/AdSequenceReader.h"

#include <bitset>

namespace PM {

class PlatformPluginManager;

using SharedSequence = std::shared_ptr<AdSequenceReader>;

// Applies the configuration: what is switched on, the rests between adverts, and which sequence serves which
// variant. What a later configuration leaves out keeps its value.
class MainParameters : public engine::Component {
    DESCRIBED(MainParameters)

public:
    void OnCreated() override;

    void SetConfiguration();
    void UpdateConfiguration(const ValueMap& diff); // a campaign changes some values
    void LoadSequences(const TextMap& config);

    // Nothing while one is being read.
    void RefreshConfig();
    void RefreshConfig(const std::string& configUrl);
    void RefreshConfig(const TextMap& config);

    bool IsInReview() const; // the store does not offer this version yet
    bool DoIHaveNewestVersion() const;
    bool IsFunctionalityEnable(PMFunctionality functionality) const;
    bool DisplayGameCenterIcon() const;

    // By its name in capitals, or the main one; none before any configuration.
    SharedSequence GetVariant(const std::string& variant) const;
    const SharedSequence& SaveAdsSequence() const { return saveAdsSequence; } // for when an advert has failed
    const SharedSequence& MoreGamesSequence() const { return moreGamesSequence; }

    void TryShowFirstCrossPromo(); // the advert of the start, as soon as the campaigns are known

    float TimeOfLaunch() const { return timeOfLaunch; }             // seconds without icons in the first run
    float BackgroundAdDelay() const { return backgroundAdDelay; }   // seconds away, before an advert greets
    float AutoCacheDelay() const { return autoCacheDelay; }         // seconds between tries to get a video
    float CPRefreshTime() const { return cpRefreshTime; }           // minutes until campaigns are old
    float ConfigRefreshDelay() const { return configRefreshDelay; } // minutes until the configuration is old

private:
    PlatformPluginManager& Platform() const;
    void SetMainParameters(const TextMap& remote);
    void FollowCrossPromotion(const TextMap& remote);
    void SetDelays(const TextMap& remote);
    void SwitchLogger(const TextMap& remote);
    void SetAdvertRests(const TextMap& remote);
    void SetStoreVersion(const TextMap& remote);
    void SwitchFunctionalities(const TextMap& remote);
    void Switch(PMFunctionality functionality, const std::string& word);
    void LoadVariants(const TextMap& config);
    void ShowFirstCrossPromo();

    std::bitset<std::size_t(PMFunctionality::Count)> functionalityMatrix;
    SharedSequence adSequence, saveAdsSequence, moreGamesSequence;
    engine::OrderedMap<std::string, SharedSequence> adSequences; // by variant
    float timeOfLaunch = 30;
    float backgroundAdDelay = 30;
    float autoCacheDelay = 1.5;
    float cpRefreshTime = 10;
    float configRefreshDelay = 10;
    engine::Subscription campaignsKnown;
};

} // namespace PM
