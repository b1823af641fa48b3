#include "pluginmanager/ads/AndroidAdbuddizProvider.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "pluginmanager/ads/AdBuddizListener.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/partners/AdBuddiz.h"

namespace PM {

using namespace engine;

namespace {

constexpr double supposedLength = 5; // seconds of real time

} // namespace

DESCRIBE(AndroidAdbuddizProvider) {
    c.Base<IProvider>();
}

void AndroidAdbuddizProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PMLogger::Info("Start AdBuddiz Initialization");
    PlaceBelow(parent);
    Object().CreateChild("AdBuddizListener")->Add<AdBuddizListener>();
    PMLogger::Info("Finish AdBuddiz Initialization");
}

bool AndroidAdbuddizProvider::ShowAd(const std::string&) {
    LogInfo("ShowAd AdBuddiz android");
    Show();
    return true;
}

bool AndroidAdbuddizProvider::ShowMoreGames(const std::string&) {
    Show();
    return true;
}

void AndroidAdbuddizProvider::Show() {
    isAdShow = true;
    Device::Get<partners::AdBuddiz>().ShowAd();
    endAdTime = Clock::RealTime() + supposedLength;
    Start(EndLater());
}

// Its screen tells that it has ended; without one the clock does. Those that began within the length of
// another one end together, and once.
Routine AndroidAdbuddizProvider::EndLater() {
    PMLogger::Info("Start InstantFinish");
    for (bool wasOpen = false; OutsideScreen::IsAnyOpen() || (!wasOpen && Clock::RealTime() < endAdTime);) {
        wasOpen = wasOpen || OutsideScreen::IsAnyOpen();
        co_await NextFrame();
    }
    if (std::exchange(isAdShow, false)) EndOfAdEvent.Raise();
    PMLogger::Info("instantFinish: END");
}

} // namespace PM
