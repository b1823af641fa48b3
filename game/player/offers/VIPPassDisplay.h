#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace Lotmark::Gameplay {

// Shows how much is left of the VIP pass, and saves it on the way.
class VIPPassDisplay : public engine::Component {
    DESCRIBED(VIPPassDisplay)

public:
    // Filled by what is left; either may be none.
    engine::Handle<engine::Image> missionDisplay;
    engine::Handle<engine::Image> lobbyDisplay;
    engine::Handle<engine::SceneObject> frame; // all that is seen only while the pass runs
    int updateTime = 10;                       // seconds

    void ShowDisplay();
    void HideDisplay();

    void OnStarted() override;

private:
    void Refresh();
    void OnUpdate();
    void SetFill(float share);

    engine::Subscription updates;
    float currentTime = 0; // seconds since the last refresh
};

} // namespace Lotmark::Gameplay
