#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMAdSemafor.h"
#include "pluginmanager/config/AdSequenceReader.h"

namespace PM {

class PlatformPluginManager;

// Keeps a strip of one network or another on the screen as long as the game wants one.
class PMBannersMechanism : public engine::Component {
    DESCRIBED(PMBannersMechanism)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent,
                    engine::Handle<PlatformPluginManager> platform);
    void SetConfiguration();

    void AddProvider(const std::string& tag, engine::Handle<IBannerProvider> provider);
    void RemoveProvider(const std::string& tag);
    void EndStripOf(const std::string& tag); // another network's may follow
    void ClearSequences();
    void AddSequence(const std::string& variant, std::shared_ptr<AdSequenceReader> sequence);

    void ShowBanner(BannerPosition position);
    void ShowBannerWithVariant(const std::string& variant, BannerPosition position);
    void HideBanner();         // the game wants none any more
    void HideBannerIfShowed(); // something covers it for a while
    void ReloadBanner();
    void BannerCanBeShowed(); // nothing covers it any more
    void GameStateWasChange();

    bool IsBannerShowed() const { return isBannerShowed; }
    SharedAd GetActualBanner() const { return actualBanner; } // none before the first

    void OnLateFrame() override;

private:
    bool ShowNext(AdSequenceReader& sequence);
    bool TryShow(const SharedAd& ad);
    static bool ShowIn(const engine::Handle<IBannerProvider>& provider, const Ad& ad,
                       BannerPosition position);
    void HideActual();
    void RetryLater();
    engine::Handle<IBannerProvider> ActualProvider() const;

    void OnBannerHide();
    void OnBannerIsNotShown();
    void OnClick(const std::string& tag);

    engine::Handle<PlatformPluginManager> platform;
    engine::OrderedMap<std::string, engine::Handle<IBannerProvider>> banners;
    engine::OrderedMap<std::string, std::shared_ptr<AdSequenceReader>> sequences; // by variant
    std::optional<PMAdSemafor> failures;

    bool isBannerOn = false;     // the game wants one
    bool isBannerShowed = false; // a network has one on the screen, or loads it
    bool isHiding = false;       // and was told to take it away
    bool isRotating = false;     // the next one follows when it is gone
    SharedAd actualBanner;
    std::string actualVariant;
    BannerPosition actualPosition{};

    float retrySeconds = usualRetrySeconds;
    float rotationSeconds = 0; // 0: one stays
    // Real times
    std::optional<double> retryAt;
    std::optional<double> rotateAt;

    static constexpr float usualRetrySeconds = 0.75f;
};

} // namespace PM
