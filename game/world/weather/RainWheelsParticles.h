#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Template;
}

namespace Lotmark::Weather {

// The spray behind each wheel of the player's car and trailers.
class RainWheelsParticles final : public engine::Component {
    DESCRIBED(RainWheelsParticles)

public:
    engine::Ref<engine::Template> particleTemplate;

    void Initialize(); // for the car that he has now
    void StartParticles();
    void StopParticles();

private:
    std::vector<engine::Handle<engine::SceneObject>> emitters;
};

} // namespace Lotmark::Weather
