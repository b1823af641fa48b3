/*
 * Plays leaves and a rustling sound when something touches or pushes through the object. A solid
 * contact gives one burst and one unlooped sound, while a fast body inside the trigger keeps both
 * going until it slows down, leaves or the component is disabled. The audio source is shared by
 * all instances, and isPlaying marks the one that set it looping.
 */
#include "game/world/props/PlayParticleOnCollision.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Layers.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/common/config/MiscConfigNode.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayParticleOnCollision) {
    c.Base<Component>().FIELD(particle).FIELD(moveParticlesToCollision).FIELD(moveOffset).FIELD(audioToPlay);
    c.FIELD(minSpeedToTrigger);
}

Ref<Nembrio::Audio::ICoreAudioSource> PlayParticleOnCollision::audioSource;

bool PlayParticleOnCollision::IsSoundPlaying() {
    return audioSource && audioSource->IsPlaying();
}

void PlayParticleOnCollision::OnStarted() {
    if (!particle) particle = GetBelow<ParticleSystem>();
    // A negative result means that no such layer exists, and the object keeps its own.
    if (int layer = Layers::Find(MiscConfigNode::Config()->hedgesLayer); layer >= 0) Object().SetLayer(layer);
}

void PlayParticleOnCollision::OnContactEnter(const Contact& contact) {
    if (particle && !particle->IsPlaying() && !contact.points.empty()) Shed(contact.points.front().position);
    Rustle(false);
}

void PlayParticleOnCollision::OnTriggerStay(Handle<Collider> other) {
    Handle<RigidBody> vehicle = other ? other->Body() : nullptr;
    if (vehicle && vehicle->Velocity().Length() > minSpeedToTrigger) {
        // Leaves fall at the point of this collider that is nearest to the one inside.
        Shed(Get<Collider>()->ClosestPoint(other->Transform().Position()));
        isPlaying = true;
        return Rustle(true);
    }
    // Has to come before Calm, which clears isPlaying. Slowing down inside silences the sound at
    // once, whereas leaving only ends the loop and lets it run out.
    if (isPlaying && audioSource) audioSource->Pause();
    Calm();
}

void PlayParticleOnCollision::Shed(const Vector3& place) {
    if (!particle) return;
    if (moveParticlesToCollision) particle->Transform().SetPosition(place + moveOffset);
    particle->Play();
}

void PlayParticleOnCollision::Rustle(bool loops) {
    if (audioToPlay.empty()) return;
    // A source loses its clip when the services start anew.
    if (!audioSource || !audioSource->Clip()) audioSource = Core::Audio()->GetAudioSource(audioToPlay);
    if (!audioSource) return;
    audioSource->SetLoop(loops);
    if (!audioSource->IsPlaying()) audioSource->Play();
}

void PlayParticleOnCollision::Calm() {
    // An instance that wasn't rustling stops here, so it can't cut off the shared sound while
    // another uses it.
    if (!std::exchange(isPlaying, false)) return;
    if (audioSource) audioSource->SetLoop(false);
    if (particle) particle->Stop();
}

} // namespace Lotmark
