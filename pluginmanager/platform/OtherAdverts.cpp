#include "pluginmanager/platform/OtherAdverts.h"

namespace PM {

using namespace engine;

DESCRIBE(OtherAdverts) {
    c.Base<Component>();
}

SharedAd OtherAdverts::LastBanner() {
    return {};
}

SharedAd OtherAdverts::LastVideo() {
    return {};
}

bool OtherAdverts::IsShowingBannerPossible() {
    return false;
}

void OtherAdverts::ShowBannerWithVariant(const std::string&, BannerPosition) {}

void OtherAdverts::HideBanner() {}

void OtherAdverts::ShowScreenAd() {}

void OtherAdverts::HideScreenAd() {}

void OtherAdverts::ShowMoreGames() {}

int OtherAdverts::CountMoreGames() {
    return 0;
}

bool OtherAdverts::IsAnyVideoAdAvailable(const std::string&, bool) {
    return false;
}

void OtherAdverts::ShowVideoForCoin(const std::string&, bool, const std::string&) {}

void OtherAdverts::CacheVideo(const std::string&) {}

void OtherAdverts::ShowOfferWall(const std::string&) {}

void OtherAdverts::GetOfferWallPoints(const std::string&) {}

} // namespace PM
