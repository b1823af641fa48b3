#pragma once

#include "engine/scene/Routine.h"
#include "pluginmanager/ads/PMWKTagsManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Playable adverts of the campaigns in the system's web view. Where there is none it refuses to show any.
class IOSPMWKTagsProvider : public IProvider,
                            public IAdsProvider,
                            public ICachedInterstitial,
                            public IInterstitialTracking,
                            public IVideoTracking,
                            public IVideoAds {
    DESCRIBED(IOSPMWKTagsProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return false; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string&) override { return false; }
    void CacheInterstitial(const std::string& variant) override;
    bool IsInterstitialCached() override { return isInterstitialAvailable; }

    PMVideoAvailability Availability() const override { return PMVideoAvailability::AfterCache; }
    bool IsVideoAvailable() override { return isVideoAvailable; }
    void CacheVideo(const std::string& variant) override;
    void ShowVideoForCoin(const std::string& variant) override;

    // The text of an advert that was stored for this placement; empty when there is none.
    std::string GetTag(const std::string& placement) const;
    // Stores one for a later start. Only the two usual placements have a file.
    engine::Routine GetNewTagFile(std::string url, std::string tagName);

private:
    void OnLoaded(const std::string& type);
    void OnLoadFailed(const std::string& placement);
    void OnDisplayed(const std::string& type);

    engine::Handle<PMWKTagsManager> manager;
    bool isInterstitialAvailable = false;
    bool isVideoAvailable = false;
};

} // namespace PM
