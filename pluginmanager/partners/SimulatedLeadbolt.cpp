/*
 * Caches and shows modules by placement and reports each step as an event. CacheModule has to
 * succeed before LoadModule, which uses the cached entry up.
 */
#include "pluginmanager/partners/SimulatedLeadbolt.h"

namespace partners {

Leadbolt& Leadbolt::StandIn() {
    return SimulatedLeadbolt::Get();
}

SimulatedLeadbolt& SimulatedLeadbolt::Get() {
    static SimulatedLeadbolt& leadbolt = *new SimulatedLeadbolt;
    return leadbolt;
}

void SimulatedLeadbolt::CacheModule(std::string placement) {
    Note("CacheModule", placement);
    Load(
        [this, placement] {
            cached.insert(placement);
            moduleCached.Raise(placement);
        },
        [this, placement](const std::string& why) { moduleFailed.Raise(placement, why, true); });
}

void SimulatedLeadbolt::LoadModule(std::string placement) {
    Note("LoadModule", placement);
    Advert advert;
    bool isVideo = placement == "video";
    if (isVideo) advert.videoSeconds = videoSeconds;
    advert.opened = [this, placement] { moduleLoaded.Raise(placement); };
    advert.closed = [=, this](bool wasSeen) {
        // Told before the closing, and only for a video that was seen.
        if (isVideo && wasSeen) mediaFinished.Raise(true);
        moduleClosed.Raise(placement);
    };
    // erase gives 1 for a cached placement and 0 for any other, so a second LoadModule without a
    // new CacheModule fails.
    Show(std::move(advert), cached.erase(placement) > 0,
         [this, placement](const std::string& why) { moduleFailed.Raise(placement, why, false); });
}

} // namespace partners
