#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Gameplay {

// Shows an advert in the open world whenever the InterstitialTimer runs out, and counts down to it.
class InterstitialTimerDisplay final : public engine::Component {
    DESCRIBED(InterstitialTimerDisplay)

public:
    engine::Handle<engine::SceneObject> alertPanel;
    engine::Handle<Nembrio::UI::Label> timeLeft; // else the first one below
    std::string interstitialKey;                 // empty: no timer and no advert
    float updateInterval = 1;                    // game seconds

    void StartTimer(); // goes on with one that runs
    void Reset();      // a whole interval
    void ShowInterstitialPopup();
    void HideInterstitialPopup(); // and stops counting

    void OnCreated() override;

private:
    void HandleLevelLoaded();
    void UpdateTimer();
    void Tick();

    float currentTime = 0; // since the last tick
    bool isRestarting = false;
    bool comesFromMission = false;
    engine::Subscription ticking;
};

} // namespace Lotmark::Gameplay
