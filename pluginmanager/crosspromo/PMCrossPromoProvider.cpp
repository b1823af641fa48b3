#include "pluginmanager/crosspromo/PMCrossPromoProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(PMCrossPromoProvider) {
    c.Base<IProvider>();
}

void PMCrossPromoProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

void PMCrossPromoProvider::InitializeOnStart(Handle<SceneObject> parent) {
    PlaceBelow(parent);
}

bool PMCrossPromoProvider::ShowAd(const std::string&) {
    return false;
}

bool PMCrossPromoProvider::ShowMoreGames(const std::string&) {
    return false;
}

void PMCrossPromoProvider::CacheInterstitial(const std::string&) {}

bool PMCrossPromoProvider::IsInterstitialCached() {
    return false;
}

bool PMCrossPromoProvider::ShowBanner(BannerPosition) {
    return false;
}

bool PMCrossPromoProvider::HideBanner() {
    return false;
}

bool PMCrossPromoProvider::IsVideoAvailable() {
    return false;
}

void PMCrossPromoProvider::CacheVideo(const std::string&) {}

void PMCrossPromoProvider::ShowVideoForCoin(const std::string&) {}

} // namespace PM
