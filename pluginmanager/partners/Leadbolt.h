#pragma once

#include "engine/base/Event.h"

namespace partners {

// The client library of an advert network that calls its adverts modules: "inapp" is an interstitial, "video"
// a rewarded video. Each has to be cached before it can be shown.
class Leadbolt {
public:
    virtual ~Leadbolt() = default;
    static Leadbolt& StandIn();

    virtual void StartSession(std::string apiKey) = 0;
    virtual void CacheModule(std::string placement) = 0;
    virtual void LoadModule(std::string placement) = 0; // shows it

    engine::Event<const std::string&> moduleCached;
    engine::Event<const std::string&> moduleLoaded; // it is on the screen
    // Placement, why, and whether it was to be cached, not shown.
    engine::Event<const std::string&, const std::string&, bool> moduleFailed;
    engine::Event<bool> mediaFinished; // whether the video was seen to its end
    engine::Event<const std::string&> moduleClosed;
};

} // namespace partners
