#pragma once

#include "engine/scene/Component.h"
#include "game/vehicles/physics/wheels/ISkidParticles.h"

namespace engine {
class ParticleSystem;
}

namespace Kordyn {

class Wheel;

// Raises smoke or dust where the wheel above it slides. The wheel tells it when.
class SkidParticles final : public engine::Component, public ISkidParticles {
    DESCRIBED(SkidParticles)

public:
    std::vector<engine::Handle<engine::ParticleSystem>> allParticles; // by the ground's skidmarksIndex
    float velocityThreashold = 1; // km/h; the further the car is below it, the more rises on the spot

    void Play(int index) override;
    void Stop() override;
    // Both only while it plays.
    void Emit(int amount);
    void Emit(int amount, float kmh) override;

    void OnStarted() override;

private:
    engine::Handle<Wheel> wheel;
    engine::Handle<engine::ParticleSystem> currParticles;
    bool isPlaying = false;
};

} // namespace Kordyn
