#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Animator;
}
namespace Kordyn {
class BrakeLights;
class CarBlinkers;
} // namespace Kordyn
namespace Lotmark {
class PlayerTransparency;
class SirenLights;
} // namespace Lotmark
namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Lotmark::Multiplayer {

class MultiplayerCarController;
class ViewGroupController;

// Shows and sounds what the owner of another player's car has told: lamps, horn and siren, with an engine
// that follows its speed, and wipers that follow the rain. A hidden car is dark and silent.
class RemoteCarEffects final : public engine::Component {
    DESCRIBED(RemoteCarEffects)

public:
    using Source = engine::Ref<Nembrio::Audio::ICoreAudioSource>;

    std::string audioProfile;
    float engineRange = 50;  // metres
    float highestSpeed = 35; // m/s at which the engine's pitch ends

    const Source& Engine() const { return engineSource; } // each may be none
    const Source& Horn() const { return carHornSource; }
    const Source& Siren() const { return carSirenSource; }

    void OnStarted() override;
    void OnFrame() override;

private:
    Source CreateLoop(const std::string& key, float volume);
    void ShowLamps(bool isShown);
    void Wipe(bool isShown);
    void PlaySounds(bool isShown);

    engine::Handle<MultiplayerCarController> car;
    engine::Handle<PlayerTransparency> looks;
    engine::Handle<ViewGroupController> viewGroup;
    engine::Handle<Kordyn::CarBlinkers> blinkers;
    std::vector<engine::Handle<Kordyn::BrakeLights>> brakeLights; // a trailer's too
    engine::Handle<SirenLights> sirenLights;
    engine::Handle<engine::Animator> wipers; // a motorbike has none
    Source engineSource, carHornSource, carSirenSource;
    float engineVolume = 0;
    float load = 0; // 0 to 1, by the speed
};

} // namespace Lotmark::Multiplayer
