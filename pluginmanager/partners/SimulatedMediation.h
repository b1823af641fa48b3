#pragma once

#include "pluginmanager/partners/AdvertStrip.h"
#include "pluginmanager/partners/Mediation.h"
#include "pluginmanager/partners/SimulatedNetwork.h"

#include <set>

namespace partners {

// A mediation with adverts of its own. Its interstitials lie inside the game and don't pause it.
class SimulatedMediation : public Mediation, public SimulatedNetwork {
public:
    static SimulatedMediation& Get();

    void SetConsent(bool hasConsent) override { Note("SetConsent", hasConsent); }
    void SetMetaData(std::string key, std::string value) override { Note("SetMetaData", key, value); }
    void SetSegment(std::vector<std::pair<std::string, std::string>> values) override;
    void SetUserId(std::string id) override { Note("SetUserId", id); }
    void SetAdaptersDebug(bool isOn) override { Note("SetAdaptersDebug", isOn); }
    void SetClientSideCallbacks(bool areOn) override { Note("SetClientSideCallbacks", areOn); }
    void Start(std::string appKey) override;
    void ApplicationPaused(bool isPaused) override { Note("ApplicationPaused", isPaused); }

    void LoadInterstitial() override;
    bool IsInterstitialReady() override { return hasInterstitial; }
    bool IsInterstitialCapped(std::string_view placement) override {
        return cappedPlacements.contains(placement);
    }
    void ShowInterstitial(std::string placement = "") override;

    bool IsVideoAvailable() override { return hasVideo; }
    bool IsVideoCapped(std::string_view placement) override { return cappedPlacements.contains(placement); }
    void ShowVideo(std::string placement = "") override;

    void LoadStrip(StripSize size, StripPlace place) override;
    void DisplayStrip() override;
    void HideStrip() override;
    void DestroyStrip() override;

    double rewardSeconds = 0; // from the closing of a video to its reward; below 0 the reward comes first
    double revenue = 0;       // US dollars for each advert that was displayed
    std::set<std::string, std::less<>> cappedPlacements;

private:
    SimulatedMediation();
    void LoadVideo();
    void ShowStrip();
    void TellRevenue(std::string unit);

    bool isStarted = false;
    bool hasInterstitial = false;
    bool hasVideo = false;
    AdvertStrip strip;
    StripPlace stripPlace = StripPlace::BottomCenter;
    int strips = 0; // that were loaded or destroyed
};

} // namespace partners
