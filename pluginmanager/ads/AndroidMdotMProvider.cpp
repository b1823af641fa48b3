/*
 * Requests an interstitial, shows it when it arrives, and puts up banner strips. ShowAd only
 * starts the request; arrival or failure comes through the network's events, and the end of a
 * shown advert is read from the game's pausing and resuming. The flag isAdShow spans the whole way
 * from request to end, while isOnScreen covers only the part after arrival. Banners have their own
 * flag and events.
 */
#include "pluginmanager/ads/AndroidMdotMProvider.h"

#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/DeviceInfo.h"
#include "pluginmanager/common/FastHash.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/partners/MdotM.h"

namespace PM {

using namespace engine;
using partners::StripSize;

namespace {

const std::string mdotMTag = "MM";     // of what the game asks for
const std::string mdotMName = "MdotM"; // of what the network tells
constexpr int stripRefreshSeconds = 30;

// The screens of tablets.
StripSize SizeForScreen() {
    // Either side may match, so the way the device is held doesn't matter: 1536 by 2048 gives
    // Wide, 1080 by 1920 gives Standard.
    for (int pixels : {DeviceInfo::GetScreenWidthNative(), DeviceInfo::GetScreenHeightNative()}) {
        if (pixels == 1024 || pixels == 2048) return StripSize::Wide;
    }
    return StripSize::Standard;
}

} // namespace

DESCRIBE(AndroidMdotMProvider) {
    c.Base<IProvider>();
}

void AndroidMdotMProvider::Initialize(Handle<SceneObject> parent, const Texts& ids) {
    PMLogger::Info("[PM] [MM] Start MdotM Initialization");
    PlaceBelow(parent);
    auto& network = Device::Get<partners::MdotM>();
    network.Start(ids.empty() ? "" : ids[0], stripRefreshSeconds, PMLogger::Debug(), true);
    MarkFirstInstall();
    network.willLeaveApplication.Add(this, [this] {
        PMLogger::Info("[PM] [MM] adWillLeaveApplicationEvent");
        ReportClick(mdotMName);
    });
    network.interstitialReceived.Add(this, &AndroidMdotMProvider::InterstitialReceived);
    network.interstitialFailed.Add(this, &AndroidMdotMProvider::InterstitialFailed);
    network.stripFailed.Add(this, &AndroidMdotMProvider::BannerFailed);
    network.stripClicked.Add(this, &AndroidMdotMProvider::BannerClicked);
    PMLogger::Info("Finish MdotM Initialization");
}

void AndroidMdotMProvider::MarkFirstInstall() {
    const std::string mark = FastHash::GenerateFastUniqueHash("FirstInstall");
    // The mark is written once and kept in the preferences. Without the mail parameter nothing is
    // written, so a later start can still do it.
    if (preferences.Has(mark) || PluginManager::GetLocalParameter("MdotM_mail").empty()) return;
    PMLogger::Info("Install Tracking");
    preferences.SetText(mark, "cos");
}

bool AndroidMdotMProvider::ShowAd(const std::string& variant) {
    // Set before the request, because InterstitialReceived drops an advert that finds it clear.
    isAdShow = true;
    ReportRequest(mdotMTag, variant);
    reply.Begin(*this, &AndroidMdotMProvider::InterstitialFailed, longestStop);
    Device::Get<partners::MdotM>().RequestInterstitial();
    // True means only that the request went out; a failure follows as AdFailEvent.
    return true;
}

void AndroidMdotMProvider::InterstitialReceived() {
    PMLogger::Info("[PM] [MM] onReceiveInterstitialAdEvent");
    reply.End();
    if (!isAdShow) return; // too late
    isOnScreen = true;
    Device::Get<partners::MdotM>().ShowInterstitial();
    ReportCached(mdotMName);
}

void AndroidMdotMProvider::InterstitialFailed() {
    PMLogger::Info("[PM] [MM] onReceiveInterstitialAdErrorEvent");
    reply.End();
    ReportNotCached(mdotMName);
    // Raised once for each advert asked for, even if failure is reported again. The flag is
    // cleared first, so a listener can call ShowAd at once without its new flag being overwritten.
    if (std::exchange(isAdShow, false)) AdFailEvent.Raise();
}

// The advert lies over the game. The network doesn't tell when it is closed, but the game runs again then.
void AndroidMdotMProvider::OnPaused(bool isPaused) {
    // Pauses that have nothing to do with an advert are left alone.
    if (!isOnScreen) return;
    if (isPaused) return FalseBackFromBackgroundEvent.Raise();
    // Cleared before the event, so that an advert asked for by a listener keeps its flag.
    isOnScreen = isAdShow = false;
    EndOfAdEvent.Raise();
}

bool AndroidMdotMProvider::ShowBanner(BannerPosition position) {
    Device::Get<partners::MdotM>().CreateStrip(SizeForScreen(), position);
    isBannerShow = true;
    return true;
}

// Whoever hears of it may ask this network for the next strip at once.
bool AndroidMdotMProvider::HideBanner() {
    Device::Get<partners::MdotM>().DestroyStrip();
    BannerHideEvent.Raise();
    return true;
}

void AndroidMdotMProvider::BannerFailed() {
    isBannerShow = false;
    // The failed strip is gone and its flag cleared before listeners hear of it, so one of them
    // can put up another right away.
    Device::Get<partners::MdotM>().DestroyStrip();
    BannerIsNotShownEvent.Raise();
}

void AndroidMdotMProvider::BannerClicked() {
    PMLogger::Info("[PM] [MM] clickBanner");
    FalseBackFromBackgroundEvent.Raise();
    ClickOnBannerEvent.Raise(mdotMTag);
    // A second click on the same strip doesn't tell of its hiding again.
    if (std::exchange(isBannerShow, false)) BannerHideEvent.Raise();
}

} // namespace PM
