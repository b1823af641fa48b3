/*
 * Plays the part of a network without showing anything: adverts and banners succeed, and more
 * games are refused. Their ends are still told through the usual events, so callers go through the
 * same steps.
 */
#include "pluginmanager/ads/EmptyAdProvider.h"

#include "engine/scene/Routine.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(EmptyAdProvider) {
    c.Base<IProvider>();
}

void EmptyAdProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

bool EmptyAdProvider::ShowAd(const std::string&) {
    PMLogger::Info("SHOW EMPTY AD HELL YEAH");
    Start(EndAd());
    return true;
}

Routine EmptyAdProvider::EndAd() {
    // Waiting for the frame's end lets ShowAd return true before listeners hear that the advert is
    // over.
    co_await EndOfFrame();
    EndOfAdEvent.Raise();
}

bool EmptyAdProvider::ShowMoreGames(const std::string&) {
    return false;
}

bool EmptyAdProvider::ShowBanner(BannerPosition) {
    isBannerShowed = true;
    return true;
}

bool EmptyAdProvider::HideBanner() {
    isBannerShowed = false;
    Start(EndBanner());
    return true;
}

Routine EmptyAdProvider::EndBanner() {
    co_await EndOfFrame();
    BannerHideEvent.Raise();
}

} // namespace PM
