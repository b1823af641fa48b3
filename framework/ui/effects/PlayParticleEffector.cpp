#include "framework/ui/effects/PlayParticleEffector.h"

#include "engine/render/ParticleSystem.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/effects/EffectorKinds.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(PlayParticleEffector) {
    c.Base<OneShotEffector>();
}

bool PlayParticleEffector::Fire() {
    Handle<SceneObject> emitter = DataAs<PlayParticleEffectorData>().ParticleSystemPivRel();
    particleSystem = emitter ? emitter->Get<ParticleSystem>() : nullptr;
    if (!particleSystem) {
        Log::Error(emitter ? "Particle system not found in object" : "Particle system object is null", this);
        return false;
    }
    particleSystem->Play();
    return true;
}

void PlayParticleEffector::Silence() {
    if (!particleSystem) return;
    particleSystem->Stop();
    particleSystem->Clear();
}

} // namespace Nembrio::Effects
