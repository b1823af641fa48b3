#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/crosspromo/PMInteractiveIconPlace.h"

namespace PM {

// Shows a row of other games' icons in place of a banner.
class InteractiveIconsProvider : public IProvider, public IAdsProvider, public IBannerProvider {
    DESCRIBED(InteractiveIconsProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    bool IsAdShowed() const override { return false; }
    bool ShowAd(const std::string&) override { return false; }
    bool ShowMoreGames(const std::string&) override { return false; }
    bool IsBannerShowed() const override { return !icons.empty(); }
    bool ShowBanner(BannerPosition position) override;
    bool HideBanner() override;

private:
    std::vector<PMInteractiveIconPlace> icons; // of the row, as they were registered
};

} // namespace PM
