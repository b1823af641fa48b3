#pragma once

#include "engine/base/Event.h"

namespace partners {

// The client library of an advert network that tells nothing about the adverts it shows.
class AdBuddiz {
public:
    virtual ~AdBuddiz() = default;
    static AdBuddiz& StandIn();

    virtual void CacheAds() = 0;
    virtual void ShowAd() = 0;
    virtual void ShowToast(std::string text) = 0; // a short line over the game

    engine::Event<const std::string&> loadFailed; // why
};

} // namespace partners
