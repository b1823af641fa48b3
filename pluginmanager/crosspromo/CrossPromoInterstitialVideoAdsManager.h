#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Hears from the video player how a video in place of an interstitial has ended. The player calls the methods
// by their names, on the object "CrossPromoInterstitialVideoAdsManager". Their text says nothing.
class CrossPromoInterstitialVideoAdsManager : public engine::Component {
    DESCRIBED(CrossPromoInterstitialVideoAdsManager)

public:
    engine::Event<> InterstitialVideoClickEvent;
    engine::Event<> InterstitialVideoSuccessEvent;
    engine::Event<> InterstitialVideoCloseEvent;
    engine::Event<> InterstitialVideoFailEvent;
    engine::Event<> InterstitialVideoCanceledEvent;

    void InterstitialVideoClicked(const std::string& text);
    void InterstitialVideoSuccess(const std::string& text);
    void InterstitialVideoClose(const std::string& text);
    void InterstitialVideoFail(const std::string& text);
    void InterstitialVideoCanceled(const std::string& text);

protected:
    static void Tell(std::string_view what, engine::Event<>& event);
};

} // namespace PM
