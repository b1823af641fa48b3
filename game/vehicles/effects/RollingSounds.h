#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Kordyn {

class Axles;
class CarDynamics;
class SoundController;

// The hum of the tyres on a road, their crunch beside it, and the wind around the body. The sound controller
// on its object keeps the sources, so they end when its own do.
class RollingSounds final : public engine::Component {
    DESCRIBED(RollingSounds)

public:
    std::string roadKey = "rolling"; // of the audio configuration
    std::string offRoadKey = "gravel";
    std::string windKey = "wind";
    float roadVolume = 0.66f;
    float offRoadVolume = 0.7f;
    float windVolume = 0.3f;
    float loudestAt = 30; // m/s

    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    engine::Handle<SoundController> sounds;
    engine::Handle<CarDynamics> dynamics;
    engine::Handle<Axles> axles;
    engine::Ref<Nembrio::Audio::ICoreAudioSource> road;
    engine::Ref<Nembrio::Audio::ICoreAudioSource> offRoad;
    engine::Ref<Nembrio::Audio::ICoreAudioSource> wind;
};

} // namespace Kordyn
