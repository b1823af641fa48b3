#pragma once

#include "game/common/timers/PersistentTimer.h"

namespace Lotmark::Gameplay {

// The time until the next advert. Its entry's `timeForVideo` is the seconds of warning.
class AdvertTimer : public PersistentTimer {
    DESCRIBED(AdvertTimer)

public:
    bool CanShowPopup() const; // the warning is due
    virtual void Reset() = 0;  // a whole interval from now
    void ShowInterstitial(const std::string& interstitialKey);
};

// For the adverts of the open world.
class InterstitialTimer final : public AdvertTimer {
    DESCRIBED(InterstitialTimer)

public:
    static InterstitialTimer& Instance(); // it ends with the services, so don't keep it

    void Reset() override { ResetProlong(Settings().baseSettings.timeForCurrency); }
    void Prolong(int seconds) override; // by the remote interval instead
};

// For an advert in the pause.
class InterstitialOnPauseTimer final : public AdvertTimer {
    DESCRIBED(InterstitialOnPauseTimer)

public:
    static InterstitialOnPauseTimer& Instance();

    void Reset() override { ResetProlong(); }
    void Prolong(int seconds) override; // by the remote interval instead
};

} // namespace Lotmark::Gameplay
