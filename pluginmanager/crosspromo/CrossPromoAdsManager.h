#pragma once

#include "pluginmanager/crosspromo/CrossPromoInterstitialVideoAdsManager.h"

namespace PM {

// Hears from the video player how a rewarded video has ended, on the object "CrossPromoAdsManager".
class CrossPromoAdsManager : public CrossPromoInterstitialVideoAdsManager {
    DESCRIBED(CrossPromoAdsManager)

public:
    engine::Event<> VideoClickEvent;
    engine::Event<> VideoSuccessEvent;
    engine::Event<> VideoCloseEvent;
    engine::Event<> VideoFailEvent;
    engine::Event<> VideoCanceledEvent;

    void VideoClicked(const std::string& text);
    void VideoSuccess(const std::string& text);
    void VideoClose(const std::string& text);
    void VideoFail(const std::string& text);
    void VideoCanceled(const std::string& text);
};

} // namespace PM
