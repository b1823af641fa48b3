/*
 * Shows a simulated advert for a stream and sends its result to a manager in the game. LoadStream
 * marks a type as loaded and ShowVideo uses the mark up, so each showing needs a load before it.
 */
#include "pluginmanager/partners/SimulatedVideoPlayer.h"

#include "engine/scene/Scene.h"

namespace partners {

using namespace engine;

namespace {

void TellOwner(const std::string& type, const std::string& outcome) {
    if (type == "interstitial")
        Send("CrossPromoInterstitialVideoAdsManager", "InterstitialVideo" + outcome);
    else
        Send("CrossPromoAdsManager", "Video" + outcome);
}

} // namespace

VideoPlayer& VideoPlayer::StandIn() {
    return SimulatedVideoPlayer::Get();
}

SimulatedVideoPlayer& SimulatedVideoPlayer::Get() {
    static SimulatedVideoPlayer& player = *new SimulatedVideoPlayer;
    return player;
}

void SimulatedVideoPlayer::LoadStream(std::string source, std::string duration, std::string exitTime,
                                      std::string loop, std::string type) {
    Note("LoadStream", source, duration, exitTime, loop, type);
    loaded.insert(type);
}

void SimulatedVideoPlayer::ShowVideo(std::string type) {
    Note("ShowVideo", type);
    Advert advert;
    advert.videoSeconds = videoSeconds;
    advert.opensStore = false;
    // Shared, because both callbacks hold copies of the pointer. After a click, closing sends no
    // second result.
    auto wasClicked = std::make_shared<bool>(false);
    advert.clicked = [type, wasClicked] {
        *wasClicked = true;
        TellOwner(type, "Clicked");
    };
    advert.closed = [type, wasClicked](bool wasSeen) {
        if (!*wasClicked) TellOwner(type, wasSeen ? "Success" : "Canceled");
    };
    // erase gives 1 if the type was loaded, else 0, which leads to "Fail". Two loads of a type
    // still allow one showing.
    Show(std::move(advert), loaded.erase(type) > 0, [type](const std::string&) { TellOwner(type, "Fail"); });
}

} // namespace partners
