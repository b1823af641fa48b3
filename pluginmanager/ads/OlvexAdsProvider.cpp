#include "pluginmanager/ads/OlvexAdsProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(OlvexAdsProvider) {
    c.Base<IProvider>();
}

void OlvexAdsProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

bool OlvexAdsProvider::ShowAd(const std::string&) {
    return false;
}

bool OlvexAdsProvider::ShowMoreGames(const std::string&) {
    return false;
}

bool OlvexAdsProvider::ShowBanner(BannerPosition) {
    return false;
}

bool OlvexAdsProvider::HideBanner() {
    return false;
}

} // namespace PM
