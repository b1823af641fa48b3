/*
 * Plays one particle system at a time, chosen by index, at the point where the wheel touches the
 * ground. Play selects, places and starts it, Emit adds particles while it runs, and Stop ends it.
 * The position is set in Play alone, so the effect follows the wheel only as often as Play is
 * called.
 */
#include "game/vehicles/effects/SkidParticles.h"

#include "engine/render/ParticleSystem.h"
#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(SkidParticles) {
    c.Base<Component, ISkidParticles>().FIELD(allParticles).FIELD(velocityThreashold);
    c.FIELD(overrideSettings).FIELD(skidMarkThreshold).FIELD(skidSmokeThreshold).FIELD(skidMarkColor);
}

void SkidParticles::OnStarted() {
    wheel = GetAbove<Wheel>();
    if (!wheel) Nembrio::Log::Error("No Wheel attached to parent!");
    Transform().SetLocalAngles({});
}

void SkidParticles::Play(int index) {
    constexpr float aboveGround = 0.05f; // metres
    if (index < 0 || index >= std::ssize(allParticles))
        return Nembrio::Log::ErrorFormat("Index of {0} exceedes list of particles size!", index);
    if (const Handle<ParticleSystem>& wanted = allParticles[std::size_t(index)]; wanted != currParticles) {
        // Has to come before the assignment, because Stop acts on currParticles and would
        // otherwise leave the old system running.
        Stop();
        currParticles = wanted;
    }
    if (wheel) {
        // From the wheel, so that leaning and rolling cannot add up and carry it away.
        Vector3 hub = wheel->Transform().Position();
        Transform().SetPosition({hub.x, wheel->hitDown.point.y + aboveGround, hub.z});
    }
    currParticles->Play();
    isPlaying = true;
}

void SkidParticles::Stop() {
    // The flag also protects the first call: until Play has run, currParticles is none.
    if (std::exchange(isPlaying, false)) currParticles->Stop();
}

void SkidParticles::Emit(int amount) {
    if (isPlaying) currParticles->Emit(amount);
}

void SkidParticles::Emit(int amount, float kmh) {
    constexpr float highestRate = 100; // particles a second
    if (!isPlaying) return;
    // With a threshold of 1 km/h, 0.5 km/h gives a rate of 1, 0.1 gives 9, and anything from 1
    // km/h up gives 0. Standing still takes the highest rate directly, which avoids dividing by
    // zero.
    currParticles->rate =
        kmh > 0 ? std::clamp((velocityThreashold - kmh) / kmh, 0.0f, highestRate) : highestRate;
    Emit(amount);
}

} // namespace Kordyn
