#include "pluginmanager/services/AppsFlyerProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(AppsFlyerProvider) {
    c.Base<IProvider>();
}

void AppsFlyerProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

void AppsFlyerProvider::SetConsent(bool) {}

void AppsFlyerProvider::ChangeConsent(bool) {}

bool AppsFlyerProvider::IsInitialized() {
    return false;
}

void AppsFlyerProvider::StartTrackLaunch() {}

void AppsFlyerProvider::LogEvent(const std::string&, const std::string&) {}

void AppsFlyerProvider::LogEvent(const std::string&, const TextMap&) {}

bool AppsFlyerProvider::TryTrackEventOncePerUser(const std::string&, const TextMap&) {
    return false;
}

void AppsFlyerProvider::TrackPurchaseEvent(const std::string&, const std::string&, int, const std::string&,
                                           bool) {}

void AppsFlyerProvider::TrackVerifiedPurchaseEvent(const std::string&, const std::string&, const std::string&,
                                                   const std::string&, const std::string&, bool) {}

void AppsFlyerProvider::TrackSubscriptionEvent(const std::string&, const std::string&, const std::string&,
                                               const std::string&, bool) {}

void AppsFlyerProvider::TrackLevelReached(int, const std::vector<int>&) {}

void AppsFlyerProvider::TrackWatchedAds(PMAdType) {}

void AppsFlyerProvider::TrackShowIapInGame() {}

void AppsFlyerProvider::TrackFacebookAccountConnect() {}

void AppsFlyerProvider::TrackJoinToClan(const std::string&) {}

void AppsFlyerProvider::TrackTutorial(bool, const std::string&) {}

void AppsFlyerProvider::TrackRate() {}

void AppsFlyerProvider::TrackShare() {}

bool AppsFlyerProvider::DidReceiveConversionData() {
    return false;
}

std::string AppsFlyerProvider::GetValueFromReceivedConversionData(const std::string&) {
    return "";
}

} // namespace PM
