#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"

namespace PM {

using namespace engine;

DESCRIBE(PMCrossPromoMechanism) {
    c.Base<Component>();
}

void PMCrossPromoMechanism::StartCrossPromoMechanism(Handle<SceneObject>) {}

Handle<PMCrossPromoMechanism> PMCrossPromoMechanism::Instance() {
    return nullptr;
}

bool PMCrossPromoMechanism::IsAfterInitialization() {
    return false;
}

void PMCrossPromoMechanism::SetAfterFirstConfig(bool) {}

bool PMCrossPromoMechanism::FirstInterstitialOn() {
    return false;
}

void PMCrossPromoMechanism::FirstVideoWatched() {}

bool PMCrossPromoMechanism::TakeCancelFail() {
    return false;
}

DateTime PMCrossPromoMechanism::LastRefreshTime() {
    return {};
}

void PMCrossPromoMechanism::RefreshConfig(const std::string&) {}

void PMCrossPromoMechanism::InitFirstAd(bool) {}

void PMCrossPromoMechanism::ShowInterstitial(const std::string&, bool) {}

void PMCrossPromoMechanism::CacheInterstitial(const std::string&, const std::string&) {}

bool PMCrossPromoMechanism::IsCachedInterstitial(const std::string&) const {
    return false;
}

void PMCrossPromoMechanism::ShowBanner(const std::string&) {}

void PMCrossPromoMechanism::HideBanner() {}

void PMCrossPromoMechanism::ShowScreenAd(const std::string&) {}

void PMCrossPromoMechanism::HideScreenAd() {}

void PMCrossPromoMechanism::CacheVideo(const std::string&, const std::string&) {}

void PMCrossPromoMechanism::ShowVideoForCoin(const std::string&) {}

void PMCrossPromoMechanism::CacheInterstitialVideo(const std::string&, const std::string&) {}

void PMCrossPromoMechanism::ShowInterstitialVideo(const std::string&) {}

} // namespace PM
