#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Shows a row of other games' icons in place of a banner.
class InteractiveIconsProvider : public IProvider, public IAdsProvider, public IBannerProvider {
    DESCRIBED(InteractiveIconsProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    bool IsAdShowed() const override { return false; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string& variant) override;
    bool IsBannerShowed() const override { return false; }
    bool ShowBanner(BannerPosition position) override;
    bool HideBanner() override;
};

} // namespace PM
