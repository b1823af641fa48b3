#include "pluginmanager/ads/EmptyAdProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(EmptyAdProvider) {
    c.Base<IProvider>();
}

void EmptyAdProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

bool EmptyAdProvider::ShowAd(const std::string&) {
    return false;
}

bool EmptyAdProvider::ShowMoreGames(const std::string&) {
    return false;
}

bool EmptyAdProvider::ShowBanner(BannerPosition) {
    return false;
}

bool EmptyAdProvider::HideBanner() {
    return false;
}

void EmptyAdProvider::CacheInterstitial(const std::string&) {}

bool EmptyAdProvider::IsInterstitialCached() {
    return false;
}

} // namespace PM
