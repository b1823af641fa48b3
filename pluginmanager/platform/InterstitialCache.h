#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMAdSemafor.h"
#include "pluginmanager/config/Ad.h"

#include <set>

namespace PM {

class PlatformPluginManager;

// Has interstitials loaded before they are wanted.
class InterstitialCache : public engine::Component {
    DESCRIBED(InterstitialCache)

public:
    void OnCreated() override;

    // Asks the first two partners of the sequence that can. It also counts for those that start later.
    void CacheAdWithVariant(const std::string& variant);
    void PartnerHasStarted();

    bool IsAdCached(const std::string& variant);
    // Those that load nothing ahead have none.
    bool IsAdCached(const Ad& ad);
    void UnBanAd(const Ad& ad) { semafor->UnBanAd(ad.Name()); }

private:
    using Loader = engine::Handle<ICachedInterstitial>;

    PlatformPluginManager& Platform() const;
    Loader LoaderOf(const Ad& ad, const std::string& asker) const; // none: the log says why
    void Load(const std::string& variant);
    bool LoadWith(const Ad& ad); // false when that partner has to be passed over

    std::optional<PMAdSemafor> semafor;
    std::set<std::string> requested; // variants
};

} // namespace PM
