/*
 * Stands in for AdBuddiz by running its loads and shows through SimulatedNetwork, and reports
 * nothing back but a failed load.
 */
#include "pluginmanager/partners/SimulatedAdBuddiz.h"

#include "engine/base/Log.h"

namespace partners {

using namespace engine;

AdBuddiz& AdBuddiz::StandIn() {
    return SimulatedAdBuddiz::Get();
}

SimulatedAdBuddiz& SimulatedAdBuddiz::Get() {
    static SimulatedAdBuddiz& adBuddiz = *new SimulatedAdBuddiz;
    return adBuddiz;
}

void SimulatedAdBuddiz::CacheAds() {
    Note("CacheAds");
    Load([] {}, [this](const std::string& why) { loadFailed.Raise(why); });
}

void SimulatedAdBuddiz::ShowAd() {
    Note("ShowAd");
    Advert advert;
    advert.pausesGame = false;
    // The advert counts as ready even when CacheAds was never called, and a failure to show is
    // dropped.
    Show(std::move(advert), true, [](const std::string&) {});
}

void SimulatedAdBuddiz::ShowToast(std::string text) {
    Note("ShowToast", text);
    LogInfo("On a phone this line would appear now: " + text);
}

} // namespace partners
