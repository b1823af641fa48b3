/*
 * Sets volume and pitch of the sources that SoundController.cpp creates. OnFrame handles brakes,
 * air brake, starter and reverse beep. OnPhysicsStep first smooths presence and pull, then derives
 * engine speed and load from them and the drivetrain, and passes these to the engine and turbo
 * mixing before it turns to the wheels. The contact methods answer what the body hits. Scraping
 * rims and scraping bodywork share one source, and rimScraping tells OnContactExit when a rim is
 * using it.
 */
#include "engine/base/Random.h"
#include "engine/physics/Contact.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

namespace {

constexpr float idleFadeEnd = 0.35f;          // share of the highest engine speed
constexpr float skidVolumePerSlip = 0.00875f; // for each m/s
// Reached at a slip of about 1.14 m/s (0.01 / 0.00875); up to there a wheel stays silent.
constexpr float faintestSkid = 0.01f;
constexpr float hardCrash = 0.9f; // strength from which the heavy sound joins in
constexpr float heavyThing = 100; // kilograms; nothing lighter crashes like a wall

constexpr float faintestLoop = 0.001f; // keeps its place beside the others, which silence would not
constexpr float pedalSeconds = 0.08f;  // until the engine has answered it whole
constexpr float presenceSeconds = 0.2f;

void SetVolumeAndPitch(const SoundController::Source& source, float volume, float pitch) {
    if (!source) return;
    source->SetVolume(volume);
    source->SetPitch(pitch);
}

// One that plays already is left alone.
void BeginAtVolume(const SoundController::Source& source, float volume) {
    if (!source || source->IsPlaying()) return;
    source->SetVolume(volume);
    source->Play();
}

// 1 head-on, 0 along the surface.
float SquarenessOf(const Contact& contact) {
    // Needs at least one contact point, which both callers check first. The sign is dropped
    // because the normal may face either way.
    return std::abs(Dot(contact.relativeVelocity.Normalized(), contact.points.front().normal));
}

// The lighter a thing, the higher it sounds.
float PitchOfHit(const Handle<RigidBody>& other) {
    // A thing of 10 kg gives 1.8, one of 20 kg 1.6, and from 40 to 100 kg it stays at 1.2. Heavier
    // bodies, and contacts without a body, give 1.
    float pitch = other && other->Mass() <= heavyThing ? Lerp(2, 1.2f, Clamp01(other->Mass() / 40)) : 1;
    return pitch * Random::Shared().Range(0.9f, 1.1f); // no two alike
}

} // namespace

void SoundController::OnFrame() {
    if (IsSilenced() || !canDrive) return;
    if (carController && brakeNoiseSource) {
        // At full brake this reaches 1 from 10 m/s on. Half the brake at 10 m/s gives 0.5, which
        // the default volume of 0.2 turns into 0.1.
        float rubbing = Clamp01(carController->brake * std::abs(AverageWheelVelo()) * 0.1f);
        brakeNoiseSource->SetVolume(rubbing * brakeNoiseVolume * Clock::TimeScale());
    }
    if (!drivetrain) return;
    SoundStopPressure();
    SoundStarter();
    SoundReverse();
}

float SoundController::AverageWheelVelo() const {
    if (!axles || axles->allWheels.empty()) return 0;
    float sum = 0;
    for (const Handle<Wheel>& wheel : axles->allWheels) sum += wheel->wheelTireVelo;
    return sum / float(axles->allWheels.size());
}

// With automatic reverse the key stops being the brake's at just this speed, so the pedal counts as well.
void SoundController::SoundStopPressure() {
    if (!pressureSource || !carController) return;
    bool isBraking = carController->brakeKey || carController->brake > 0;
    // The lower limit keeps a car that is held on its brake from hissing while it stands.
    bool isAboutToStand = drivetrain->velo > 0.05f && drivetrain->velo <= 0.5f;
    if (isBraking && isAboutToStand) pressureSource->Play();
}

void SoundController::SoundStarter() {
    if (!StartEngineSource) return;
    // The starter is heard until the engine reaches minRPM or startEngine is withdrawn, whichever
    // comes first.
    if (drivetrain->startEngine && drivetrain->rpm < drivetrain->minRPM)
        StartEngineSource->Play();
    else if (StartEngineSource->IsPlaying())
        StartEngineSource->Stop();
}

void SoundController::SoundReverse() {
    if (!reverseSource) return;
    bool isBacking = drivetrain->gear < drivetrain->neutral && drivetrain->rpm > drivetrain->engageRPM;
    // Clearing allowReverseSound only prevents a new beep. One that is sounding ends when the car
    // no longer backs.
    if (isBacking && allowReverseSound)
        BeginAtVolume(reverseSource, 1);
    else if (!isBacking && reverseSource->IsPlaying())
        reverseSource->Stop();
}

void SoundController::OnPhysicsStep() {
    if (IsSilenced()) return;
    if (drivetrain) {
        // With a FrameTime of 0.02 s the step is 0.1, so a full fade takes ten steps. The pull
        // below moves by 0.25 and needs four.
        presence = MoveTowards(presence, drivetrain->IsEnabled() ? 1 : 0, FrameTime() / presenceSeconds);
        pull = MoveTowards(pull, drivetrain->throttle, FrameTime() / pedalSeconds);
        // Slow motion lowers the speed value, and with it the pitch of the engine.
        float speed = drivetrain->rpm / drivetrain->maxRPM * Clock::TimeScale();
        // With pull at 1, 4000 rpm, engageRPM 1000 and maxRPM 6000, the load is 0.5. Below
        // engageRPM it turns negative, and MixEngineLoop lifts the resulting volumes to its floor.
        float load = pull * (drivetrain->rpm - drivetrain->engageRPM) / drivetrain->maxRPM;
        if (debugSoundInGame) {
            speed = debugRpmNormalized;
            load = debugThrottle;
        }
        SoundShift();
        MixEngine(speed, load);
        if (enableTurbo) MixTurbo(load);
    }
    if (axles && !limitedSound) MixWheels();
}

void SoundController::SoundShift() {
    // Clears the drivetrain's flag while reading it, so one shift sounds once. soundPlayed is
    // reported even when there is no source to play.
    if (!std::exchange(drivetrain->shiftTriggered, false)) return;
    if (shiftTriggerSource) shiftTriggerSource->Play();
    drivetrain->soundPlayed = true;
}

void SoundController::MixEngine(float speed, float load) {
    float idle = 1 - Clamp01(speed / idleFadeEnd);
    // With the default position 0.6 and width 0.5, the change from low to high runs from a speed
    // of 0.35 to 0.85. At 0.5, high is 0.3 and low 0.7.
    float high = Clamp01((speed - engineBlendingPosition) / engineBlendingWidth + 0.5f);
    float low = 1 - high;
    float pitch = usePitchCurve ? pitchCurve.Evaluate(speed) : speed * enginePitchFactor;

    MixEngineLoop(engineIdleSource, idle * 0.8f * engineNoThrottleVolume, pitch + engineStartPitchIdle);
    // Each pair is mixed only if both halves exist. A single one keeps the volume 0 it was created
    // with.
    if (engineThrottleLowSource && engineThrottleHighSource) {
        // At load 0.5 and the default volumes, pulling is 1 and coasting 0.5. With low at 0.7, the
        // two low loops get 0.7 and 0.35 once idle has faded out.
        float pulling = load * engineThrottleVolume * 2;
        MixEngineLoop(engineThrottleLowSource, pulling * low, pitch + engineStartPitchLow);
        MixEngineLoop(engineThrottleHighSource, pulling * high, pitch + engineStartPitchHigh);
    }
    if (engineNoThrottleLowSource && engineNoThrottleHighSource) {
        float coasting = (1 - load) * engineNoThrottleVolume * 2;
        // The idle loop already fills the lowest speeds, so its share is taken off here. At a
        // speed of 0.14 idle is 0.6, which leaves 0.4.
        MixEngineLoop(engineNoThrottleLowSource, coasting * (low - idle), pitch + engineStartPitchLow);
        MixEngineLoop(engineNoThrottleHighSource, coasting * high, pitch + engineStartPitchHigh);
    }
}

void SoundController::MixEngineLoop(const Source& loop, float volume, float pitch) const {
    // The lower bound also catches negative volumes from the mixing. Only the player's car keeps
    // its loops faintly alive; for others the bound is 0.
    SetVolumeAndPitch(loop, std::max(volume * presence, dynamics && dynamics->isPlayers ? faintestLoop : 0),
                      pitch);
}

void SoundController::MixTurbo(float load) {
    float spin = drivetrain->turbo_rpm / drivetrain->maxRPM;
    SetVolumeAndPitch(turbochargerPressureSource, drivetrain->turbo_pressure * turboPressureVolume * presence,
                      spin * turboPressurePitchFactor + 0.5f);
    if (!turbochargerBlowOffSource) return;
    // At a spin of 1 and full throttle it takes one second to fill the store. It goes on filling
    // while an earlier blow-off is still heard.
    wastegate_pressure = std::min(wastegate_pressure + spin * FrameTime() * drivetrain->throttle, 1.0f);
    if (load >= 1 || wastegate_pressure <= 0 || turbochargerBlowOffSource->IsPlaying()) return;
    // The stored amount becomes the volume and is emptied in the same step, so the next blow-off
    // starts from nothing.
    SetVolumeAndPitch(turbochargerBlowOffSource, std::exchange(wastegate_pressure, 0) * turboBlowOffVolume,
                      1);
    turbochargerBlowOffSource->Play();
}

void SoundController::MixWheels() {
    // Cleared once per step and then collected wheel by wheel. A sound wheel that follows a
    // scraping one therefore does not switch the loop off.
    rimScraping = false;
    for (std::size_t i = 0; i < axles->allWheels.size(); ++i) {
        const Wheel& wheel = *axles->allWheels[i];
        ScrapeRim(wheel);
        // No skid sources are made when the car starts with limited sound, but its rims can still
        // scrape once that is lifted.
        if (i >= skidSource.size()) continue;
        float volume = std::min(std::abs(wheel.slipVelo) * skidVolumePerSlip, skidVolume);
        SetVolumeAndPitch(skidSource[i], volume > faintestSkid ? volume : 0,
                          skidPitchFactor * Clock::TimeScale());
    }
}

void SoundController::ScrapeRim(const Wheel& wheel) {
    rimScraping |= wheel.rimScraping;
    if (!scrapeNoiseSource) return;
    scrapeNoiseSource->SetLoop(rimScraping);
    if (!wheel.rimScraping) return;
    // An angular velocity of 30 and a slip of 10 give 0.3 + 0.35 = 0.65. If several rims scrape,
    // the last one in the list decides.
    float grinding = Clamp01(std::abs(wheel.angularVelocity) * 0.01f + std::abs(wheel.slipVelo) * 0.035f);
    SetVolumeAndPitch(scrapeNoiseSource, grinding * scrapeNoiseVolume, Clock::TimeScale());
    scrapeNoiseSource->Play();
}

void SoundController::OnContactEnter(const Contact& contact) {
    if (IsSilenced() || contact.points.empty()) return;
    if (contact.ownCollider && contact.ownCollider->Object().Layer() == Layers::Find("Wheel")) return;
    // At 10 m/s a head-on hit has strength 1, and one with squareness 0.2 has 0.5. The added 0.3
    // keeps a grazing hit audible.
    float strength =
        Clamp01(contact.relativeVelocity.Length() * 0.1f) * Clamp01(SquarenessOf(contact) + 0.3f);
    bool isHeavy = !contact.body || contact.body->Mass() > heavyThing;
    // Both factors of the strength are at most 1, so the heavy sound needs more than 9 m/s and a
    // squareness above 0.6.
    if (isHeavy && strength > hardCrash) BeginAtVolume(crashHiSpeedSource, strength * crashHighVolume);
    // BeginAtVolume leaves a sound that is playing alone, so its pitch must not be changed under
    // it either.
    if (crashLowSpeedSource && !crashLowSpeedSource->IsPlaying())
        crashLowSpeedSource->SetPitch(PitchOfHit(contact.body));
    BeginAtVolume(crashLowSpeedSource, strength * crashLowVolume);
    if (!scrapeNoiseSource || scrapeNoiseSource->IsPlaying()) return;
    // A first touch scrapes once. If the contact lasts, OnContactStay turns it into a loop.
    scrapeNoiseSource->SetLoop(false);
    BeginAtVolume(scrapeNoiseSource, SetScrapeNoiseVolume(contact, 1));
}

void SoundController::OnContactStay(const Contact& contact) {
    if (IsSilenced() || !scrapeNoiseSource) return;
    // At 5 m/s and squareness 0.2 this gives 0.5 * 0.8 = 0.4, while the factor of 1 used on entry
    // would already give full volume.
    scrapeNoiseSource->SetVolume(SetScrapeNoiseVolume(contact, 10));
    scrapeNoiseSource->SetLoop(true);
    scrapeNoiseSource->Play();
}

void SoundController::OnContactExit(const Contact&) {
    // A rim that scrapes needs the same source, so the end of a body contact must not mute it.
    if (IsSilenced() || rimScraping || !scrapeNoiseSource) return;
    scrapeNoiseSource->SetVolume(0);
    scrapeNoiseSource->SetLoop(false);
}

// Only works out the volume and changes nothing; the callers apply it.
float SoundController::SetScrapeNoiseVolume(const Contact& contact, float factor) const {
    if (contact.points.empty()) return 0;
    return Clamp01(contact.relativeVelocity.Length() / factor * (1 - SquarenessOf(contact)) *
                   scrapeNoiseVolume);
}

} // namespace Kordyn
