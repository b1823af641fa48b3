/*
 * Passes the video player's calls about rewarded videos on as events, each through the inherited
 * Tell, which logs it first.
 */
#include "pluginmanager/crosspromo/CrossPromoAdsManager.h"

namespace PM {

using namespace engine;

DESCRIBE(CrossPromoAdsManager) {
    c.Base<CrossPromoInterstitialVideoAdsManager>();
    // The player finds these methods by name, so a renamed one must be changed on the player's
    // side too. The base description adds the interstitial ones.
    c.METHOD(VideoClicked).METHOD(VideoSuccess).METHOD(VideoClose).METHOD(VideoFail).METHOD(VideoCanceled);
}

void CrossPromoAdsManager::VideoClicked(const std::string&) {
    Tell("Video Click", VideoClickEvent);
}

void CrossPromoAdsManager::VideoSuccess(const std::string&) {
    Tell("Video Success", VideoSuccessEvent);
}

void CrossPromoAdsManager::VideoClose(const std::string&) {
    Tell("Video Close", VideoCloseEvent);
}

void CrossPromoAdsManager::VideoFail(const std::string&) {
    Tell("Video Fail", VideoFailEvent);
}

void CrossPromoAdsManager::VideoCanceled(const std::string&) {
    Tell("Video Canceled", VideoCanceledEvent);
}

} // namespace PM
