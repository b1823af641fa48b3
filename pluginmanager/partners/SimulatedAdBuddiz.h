#pragma once

#include "pluginmanager/partners/AdBuddiz.h"
#include "pluginmanager/partners/SimulatedNetwork.h"

namespace partners {

// Shows an advert inside the game at each call, and tells nothing about it.
class SimulatedAdBuddiz : public AdBuddiz, public SimulatedNetwork {
public:
    static SimulatedAdBuddiz& Get();

    void CacheAds() override;
    void ShowAd() override;
    void ShowToast(std::string text) override;

private:
    SimulatedAdBuddiz() : SimulatedNetwork("AdBuddiz") {}
};

} // namespace partners
