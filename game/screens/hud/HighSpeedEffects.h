#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/scene/Component.h"

namespace Lotmark {

class Car;

// Lets the air stream past a fast car.
class HighSpeedEffects final : public engine::Component {
    DESCRIBED(HighSpeedEffects)

public:
    engine::Handle<engine::ParticleSystem> particles;
    float highSpeedThreshold = 27.8f; // metres per second

    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Handle<Car> car;
    bool isFast = false;
};

} // namespace Lotmark
