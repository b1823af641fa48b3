#pragma once

#include "pluginmanager/partners/AdvertStrip.h"
#include "pluginmanager/partners/MdotM.h"
#include "pluginmanager/partners/SimulatedNetwork.h"

namespace partners {

// Shows an interstitial when told to, and takes its strip away once it was pressed.
class SimulatedMdotM : public MdotM, public SimulatedNetwork {
public:
    static SimulatedMdotM& Get();

    void Start(std::string appKey, int adRefreshSeconds, bool testMode, bool enableCaching) override;
    void RequestInterstitial() override;
    void ShowInterstitial() override;
    void CreateStrip(StripSize size, StripPlace place) override;
    void DestroyStrip() override;

private:
    SimulatedMdotM() : SimulatedNetwork("MdotM") {}

    AdvertStrip strip;
    int strips = 0; // that were created
};

} // namespace partners
