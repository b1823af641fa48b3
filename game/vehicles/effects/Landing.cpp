/*
 * Times how long all wheels are off the ground, and on touching down sets off dust, sound and a
 * jolt scaled by the speed of the fall.
 */
#include "game/vehicles/effects/Landing.h"

#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/vehicles/effects/Jolt.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Landing) {
    c.Base<Component>().FIELD(soundKey).FIELD(dust);
}

void Landing::OnStarted() {
    axles = Get<Kordyn::Axles>();
    body = Get<RigidBody>();
    sound = Get<Kordyn::SoundController>()->CreateAudioSource(soundKey, false, false);
}

void Landing::OnPhysicsStep() {
    constexpr float shortestJump = 0.2f; // seconds
    constexpr float softest = 1.5f;      // m/s
    if (axles->NumberOfWheelsOnGround() == 0) {
        secondsInAir += FrameTime();
        // Noted while still in the air, because the ground has already slowed the body once a
        // wheel touches.
        fall = -body->Velocity().y;
        return;
    }
    // The time is reset in each step with ground contact, so short hops don't add up to a jump.
    if (std::exchange(secondsInAir, 0) >= shortestJump && fall >= softest) Land(fall);
}

void Landing::Land(float fall) {
    for (const Handle<Kordyn::Wheel>& wheel : axles->allWheels) {
        dust->Transform().SetPosition(wheel->Transform().Position() - Vector3::Up() * wheel->radius);
        dust->Emit(int(2 + fall));
    }
    if (sound) {
        // The softest landing, 1.5 m/s, gives 0.3, and from 5 m/s on the volume is full.
        sound->SetVolume(Clamp01(0.2f * fall));
        sound->Play();
    }
    Jolt(0.08f * fall);
}

} // namespace Lotmark
