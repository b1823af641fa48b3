#include "pluginmanager/crosspromo/InteractiveIconsProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(InteractiveIconsProvider) {
    c.Base<IProvider>();
}

void InteractiveIconsProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

bool InteractiveIconsProvider::ShowAd(const std::string&) {
    return false;
}

bool InteractiveIconsProvider::ShowMoreGames(const std::string&) {
    return false;
}

bool InteractiveIconsProvider::ShowBanner(BannerPosition) {
    return false;
}

bool InteractiveIconsProvider::HideBanner() {
    return false;
}

} // namespace PM
