/*
 * Restarts the audio source when something on the chosen layers enters the trigger box, louder and
 * higher the faster and closer the two pass. OnStarted finds the player's body, and without one
 * the trigger does nothing.
 */
#include "game/vehicles/effects/CarPassingEffect.h"

#include "engine/audio/AudioSource.h"
#include "engine/physics/BoxCollider.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/SoundType.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/physics/CarMaths.h"

namespace Kordyn {

using namespace engine;
using Nembrio::Audio::SoundType;

DESCRIBE(CarPassingEffect) {
    c.Base<Component>().FIELD(layerMaskObjects).FIELD(speedThreshold);
    c.FIELD(volumeMultiplier).FIELD(pitchMultiplier);
}

Handle<AudioSource> CarPassingEffect::Source() const {
    return Get<AudioSource>();
}

void CarPassingEffect::OnStarted() {
    Handle<Lotmark::PoweredVehicle> vehicle = GetAbove<Lotmark::PoweredVehicle>();
    if (vehicle && !vehicle->IsPlayers()) return;
    playerBody = GetAbove<RigidBody>();
    box = Get<BoxCollider>();
    Source()->group = Core::Audio()->GroupOf(SoundType::Sfx);
}

void CarPassingEffect::OnTriggerEnter(Handle<Collider> other) {
    constexpr float lowestPitch = 0.2f;
    if (!playerBody || !layerMaskObjects.Contains(other->Object().Layer())) return;
    Handle<RigidBody> body = other->Body();
    // A body with several colliders is heard once, and again only after another body has come
    // between. Things without a body skip this test.
    if (body && std::exchange(lastBody, body) == body) return;

    // Sideways distance in the box's own space: with a box 3 wide, an offset of 2.4 gives 0.6, and
    // up to 2 gives the full 1.
    float closeness = Clamp01(box->Size().x - std::abs(Transform().ToLocal(other->Transform().Position()).x));
    float volume =
        Core::Audio()->IsMuted(SoundType::Sfx) ? 0 : volumeMultiplier * SpeedFactor(body) * closeness;
    AudioSource& source = *Source();
    source.Stop();
    source.SetVolume(volume);
    // With the default multipliers the loudest pass has volume 0.5 and so pitch 0.45.
    source.SetPitch(volume * pitchMultiplier + lowestPitch);
    source.Play();
}

// An oncoming car adds its speed, and one that goes the same way takes it off. What is fixed counts half.
float CarPassingEffect::SpeedFactor(const Handle<RigidBody>& other) const {
    float own = playerBody->Velocity().Length() * kmhPerMetreASecond;
    if (!other) return 0.5f * Clamp01(own / speedThreshold);
    float sameWay = Dot(playerBody->Transform().Forward(), other->Transform().Forward());
    // At 80 km/h against an oncoming 60 the difference is 140, clamped to 1 at a threshold of 100;
    // going the same way it is 20, which gives 0.2.
    return Clamp01(std::abs(own - sameWay * other->Velocity().Length() * kmhPerMetreASecond) /
                   speedThreshold);
}

} // namespace Kordyn
