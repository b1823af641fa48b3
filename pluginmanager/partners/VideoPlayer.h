#pragma once

#include <string>

namespace partners {

// A player of streamed videos outside the game. All it takes are texts. How a video ends it tells by calling
// a described method of the object that plays such videos, with one text:
//
// | type | object | methods |
// |---|---|---|
// | "video" | CrossPromoAdsManager | VideoClicked, VideoSuccess, VideoClose, VideoFail, VideoCanceled |
// | "interstitial" | CrossPromoInterstitialVideoAdsManager | InterstitialVideoClicked and so on |
class VideoPlayer {
public:
    virtual ~VideoPlayer() = default;
    static VideoPlayer& StandIn();

    virtual void LoadStream(std::string source, std::string duration, std::string exitTime, std::string loop,
                            std::string type) = 0;
    virtual void ShowVideo(std::string type) = 0;
};

} // namespace partners
