/*
 * Declares an interstitial provider that keeps no videos itself: it borrows the mechanism's store
 * and remembers only whether one is loaded and which variant was shown last.
 */
#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/crosspromo/TouchesSemafor.h"

namespace PM {

class CrossPromoVideos;

// Lets short videos of the studio's other games take their turn among the interstitials.
class PMCrossPromoIVProvider : public IProvider,
                               public IAdsProvider,
                               public ICachedInterstitial,
                               public IInterstitialTracking,
                               public ITouchesDisablingPossible {
    DESCRIBED(PMCrossPromoIVProvider)

public:
    bool IsCrossPromotion() const override { return true; }
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return true; }
    bool ShowAd(const std::string& variant) override; // false without a cached video
    bool ShowMoreGames(const std::string&) override { return false; }
    void CacheInterstitial(const std::string& variant) override;
    bool IsInterstitialCached() override { return interstitialLoaded; }

private:
    void OnCached(bool isLoaded);
    void OnClick();
    // Raises the given event, EndOfAdEvent or AdFailEvent, and then lifts the block on touches.
    void End(engine::Event<>& outcome);

    // Empty until Initialize, so neither CacheInterstitial nor ShowAd can work before it.
    engine::Handle<CrossPromoVideos> videos;
    TouchesSemafor touches{*this};
    std::string lastInterstitialVariant;
    // OnCached writes it, and ShowAd clears it as it starts a video.
    bool interstitialLoaded = false;
};

} // namespace PM
