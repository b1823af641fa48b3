/*
 * Turns calls that the video player makes by name into events for the game. Each method ignores
 * its text and hands a label and its own event to Tell, so that logging and raising stay in one
 * place for this class and the one derived from it.
 */
#include "pluginmanager/crosspromo/CrossPromoInterstitialVideoAdsManager.h"

#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(CrossPromoInterstitialVideoAdsManager) {
    c.Base<Component>();
    // A method that is missing from this list isn't described to the engine, though the player
    // reaches them by name.
    c.METHOD(InterstitialVideoClicked).METHOD(InterstitialVideoSuccess).METHOD(InterstitialVideoClose);
    c.METHOD(InterstitialVideoFail).METHOD(InterstitialVideoCanceled);
}

void CrossPromoInterstitialVideoAdsManager::Tell(std::string_view what, Event<>& event) {
    PMLogger::Info([&] { return "CrossPromoAdsManager : CrossPromoAds " + std::string(what); });
    // Listeners run after the log line, so whatever they log themselves stands below its cause.
    event.Raise();
}

void CrossPromoInterstitialVideoAdsManager::InterstitialVideoClicked(const std::string&) {
    Tell("Interstitial Video Click", InterstitialVideoClickEvent);
}

void CrossPromoInterstitialVideoAdsManager::InterstitialVideoSuccess(const std::string&) {
    Tell("Interstitial Video Success", InterstitialVideoSuccessEvent);
}

void CrossPromoInterstitialVideoAdsManager::InterstitialVideoClose(const std::string&) {
    Tell("Interstitial Video Close", InterstitialVideoCloseEvent);
}

void CrossPromoInterstitialVideoAdsManager::InterstitialVideoFail(const std::string&) {
    Tell("Interstitial Video Fail", InterstitialVideoFailEvent);
}

void CrossPromoInterstitialVideoAdsManager::InterstitialVideoCanceled(const std::string&) {
    Tell("Interstitial Video Canceled", InterstitialVideoCanceledEvent);
}

} // namespace PM
