#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
class PhysicsMaterial;
} // namespace engine

namespace Lotmark {

// Answers what the vehicle of its object hits: loose things splinter, metal sparks, both raise dust, and the
// driver feels the blow.
class VehicleHitSparks final : public engine::Component {
    DESCRIBED(VehicleHitSparks)

public:
    engine::Handle<engine::ParticleSystem> particles; // sparks
    engine::Handle<engine::ParticleSystem> chips;
    engine::Handle<engine::ParticleSystem> dust;
    engine::Ref<engine::PhysicsMaterial> metal; // of fixed things that spark; vehicles always do

    void OnContactEnter(const engine::Contact& contact) override;

private:
    void HitLoose(const engine::Vector3& point, float pace, bool isMetal);
    void HitFixed(const engine::Vector3& point, float kick, bool isMetal);
};

} // namespace Lotmark
