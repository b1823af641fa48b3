#pragma once

#include "framework/ui/effects/OneShotEffector.h"

namespace engine {
class ParticleSystem;
}

namespace Nembrio::Effects {

// Starts a particle system.
class PlayParticleEffector final : public OneShotEffector {
    DESCRIBED(PlayParticleEffector)

private:
    bool Fire() override;
    void Silence() override;

    engine::Handle<engine::ParticleSystem> particleSystem;
};

} // namespace Nembrio::Effects
