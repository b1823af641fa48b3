#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Weather {

// In a level's scene: the level begins at this hour, under a storm that holds.
class LevelWeather final : public engine::Component {
    DESCRIBED(LevelWeather)

public:
    static engine::Handle<LevelWeather> Current(); // none in most levels

    float time = 0.6f;    // 0 is sunrise, 0.5 sunset
    float stormPower = 1; // 0 keeps the level dry

    void OnEnabled() override { newest = this; }

private:
    inline static engine::Handle<LevelWeather> newest;
};

} // namespace Lotmark::Weather
