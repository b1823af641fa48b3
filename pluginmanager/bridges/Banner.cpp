#include "pluginmanager/bridges/Banner.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void Banner::Show(const std::string& variant, Nembrio::Plugins::BannerPlacement placement) {
    shownVariant = variant;
    isShown = true;
    PluginManager::ShowBannerWithVariant(variant, placement);
    BannerShowSuccess.Raise(variant);
}

void Banner::Hide() {
    PluginManager::HideBanner();
    shownVariant.clear();
    isShown = false;
    BannerHide.Raise();
}

} // namespace PM::CoreModule
