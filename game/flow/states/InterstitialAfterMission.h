#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Gameplay {

// Shows one advert as soon as the player sees the level after a mission.
class InterstitialAfterMission final : public engine::Component {
    DESCRIBED(InterstitialAfterMission)

public:
    std::string interstitialKey;       // empty: the one that the configuration names, if any
    inline static bool skipAd = false; // spares the player the next one

    void TryShowAfterLevelLoaded();
    void Show();

private:
    std::string Key() const;

    engine::Subscription armed;
};

} // namespace Lotmark::Gameplay
