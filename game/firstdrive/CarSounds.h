#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/audio/ICoreAudioSource.h"

namespace Kordyn {
class Axles;
class Drivetrain;
} // namespace Kordyn

namespace Lotmark::FirstDrive {

// Plays the engine, the tyres and the crashes of the car on its object.
class CarSounds final : public engine::Component {
    DESCRIBED(CarSounds)

public:
    void OnCreated() override;
    void OnFrame() override;
    void OnContactEnter(const engine::Contact& contact) override;

private:
    using Source = engine::Ref<Nembrio::Audio::ICoreAudioSource>;

    Source Loop(std::string_view key);
    void PlayEngine();
    void PlayTyres();

    engine::Handle<Kordyn::Drivetrain> drivetrain;
    engine::Handle<Kordyn::Axles> axles;
    Source idle, pullingLow, pullingHigh, coastingLow, coastingHigh;
    Source rolling, gravel, skid;
    float load = 0;       // follows the throttle
    double nextCrash = 0; // game time before which no further crash is heard
};

} // namespace Lotmark::FirstDrive
