#include "pluginmanager/bridges/Banner.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

using namespace engine;

void Banner::Show(const std::string& variant, Nembrio::Plugins::BannerPlacement placement) {
    shownVariant = variant;
    isShown = true;
    PluginManager::ShowBannerWithVariant(variant, placement);
    BannerShowSuccess.Raise(variant);
}

// The studio's strips grow with the screen, those of the networks do not. Each has a line above it that calls
// it an advert.
Vector2 Banner::RoomIn(Vector2 screen) const {
    constexpr Vector2 usual(728, 90);
    constexpr float distance = 12, line = 40; // from the edge; of the text
    float own = std::min(screen.y / 10, screen.x * usual.y / usual.x);
    float height = std::max(own, distance + usual.y);
    return {std::max(own, usual.y) * usual.x / usual.y + distance, height + line + distance};
}

void Banner::Hide() {
    PluginManager::HideBanner();
    shownVariant.clear();
    isShown = false;
    BannerHide.Raise();
}

} // namespace PM::CoreModule
