#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

namespace Lotmark {

class Vehicle;

// Sparks where a vehicle hits something.
class VehicleHitSparks final : public engine::Component {
    DESCRIBED(VehicleHitSparks)

public:
    engine::Handle<Vehicle> vehicle;                  // none: that of its object
    engine::Handle<engine::ParticleSystem> particles; // none: the first below it

    void OnCreated() override;

private:
    void Spark(const engine::Contact& contact);
};

} // namespace Lotmark
