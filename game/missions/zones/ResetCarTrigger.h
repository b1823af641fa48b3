#pragma once

#include "game/missions/zones/EndGameTrigger.h"

namespace engine {
class ParticleSystem;
}

namespace Lotmark {

// Water, a cliff or the edge of a course: it puts the player's car back onto the nearest road.
class ResetCarTrigger final : public EndGameTrigger {
    DESCRIBED(ResetCarTrigger)

public:
    engine::Handle<engine::SceneObject> restartPoint; // where no road is near
    // By default those of its object; without any it is silent too.
    engine::Handle<engine::ParticleSystem> particles;
    std::string audioKey;
    bool moveParticlesToCollision = false;

    void OnCreated() override;
    void OnDisabled() override;

private:
    void HandleTriggerEnter(engine::Handle<engine::Collider> other) override;
    static engine::Vector3 WayOn();
    engine::Routine ResettingCar();

    engine::RunningRoutine resetting;
};

} // namespace Lotmark
