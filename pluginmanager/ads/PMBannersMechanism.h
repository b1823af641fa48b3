#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Contracts.h"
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
    void ClearSequences();
    void AddSequence(const std::string& variant, std::shared_ptr<AdSequenceReader> sequence);

    void ShowBanner(BannerPosition position);
    void ShowBannerWithVariant(const std::string& variant, BannerPosition position);
    void HideBanner();         // the game wants none any more
    void HideBannerIfShowed(); // something covers it for a while
    void ReloadBanner();
    void BannerCanBeShowed(); // nothing covers it any more
    void GameStateWasChange();

    bool IsBannerShowed() const { return false; }
    SharedAd GetActualBanner() const { return nullptr; } // none before the first
};

} // namespace PM
