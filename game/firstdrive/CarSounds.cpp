/*
 * Mixes the sound of a car from loops that are started silent and keep running, and adds single
 * crash sounds on contact. OnCreated must have fetched the drivetrain and the axles and started
 * the loops before OnFrame sets volumes and pitches from engine speed, throttle, road speed and
 * wheel slip. Crashes take their own path through OnContactEnter.
 */
#include "game/firstdrive/CarSounds.h"

#include "engine/physics/Contact.h"
#include "framework/core/Core.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(CarSounds) {
    c.Base<Component>();
}

namespace {

constexpr float RecordedRpm = 3000; // of all engine loops at pitch 1
constexpr double CrashPause = 0.2;  // seconds

// By the speed that the car loses at once, in metres per second.
const char* CrashSound(float jolt) {
    if (jolt > 10) return "crashHeavy";
    return jolt > 3 ? "crashMedium" : "crashLight";
}

} // namespace

void CarSounds::OnCreated() {
    drivetrain = Get<Kordyn::Drivetrain>();
    axles = Get<Kordyn::Axles>();
    idle = Loop("engineIdle");
    pullingLow = Loop("engineThrottleLow");
    pullingHigh = Loop("engineThrottleHigh");
    coastingLow = Loop("engineNoThrottleLow");
    coastingHigh = Loop("engineNoThrottleHigh");
    rolling = Loop("rolling");
    gravel = Loop("gravel");
    skid = Loop("skid");
}

// Sounds on one object would share its one source.
CarSounds::Source CarSounds::Loop(std::string_view key) {
    Source source = Core::Audio()->GetAudioSource(key, Object().CreateChild(std::string(key)));
    source->SetVolume(0);
    source->Play();
    return source;
}

void CarSounds::OnFrame() {
    PlayEngine();
    PlayTyres();
}

void CarSounds::PlayEngine() {
    float rpm = drivetrain->rpm;
    // Moves by at most 8 a second, so a full change of throttle fades in an eighth of a second.
    // During a gear change the target is 0, which brings in the coasting loops.
    load = MoveTowards(load, drivetrain->changingGear ? 0 : drivetrain->throttle, 8 * FrameTime());
    float revving = InverseLerp(drivetrain->minRPM, drivetrain->minRPM + 800, rpm);
    float high = InverseLerp(2500, 4500, rpm);
    auto mix = [&](const Source& source, float share, float loudness) {
        source->SetPitch(rpm / RecordedRpm);
        source->SetVolume(std::sqrt(share) * loudness); // equal power across a fade
    };
    // The five shares add up to 1. At 3500 rpm high is 0.5; with revving at 1 and load at 0.5,
    // each of the four loops below gets 0.25, whose root gives half of its loudness.
    mix(idle, 1 - revving, 0.35f);
    mix(pullingLow, revving * load * (1 - high), 0.55f);
    mix(pullingHigh, revving * load * high, 0.6f);
    mix(coastingLow, revving * (1 - load) * (1 - high), 0.35f);
    mix(coastingHigh, revving * (1 - load) * high, 0.4f);
}

void CarSounds::PlayTyres() {
    float onRoad = 0, offRoad = 0, slide = 0;
    // Each wheel on the ground adds its part to one surface: with two of four wheels on the track,
    // both sums are 0.5. Wheels in the air add nothing.
    float share = 1 / float(axles->allWheels.size());
    for (const Handle<Kordyn::Wheel>& wheel : axles->allWheels) {
        if (!wheel->onGroundDown) continue;
        bool isRoad = wheel->surfaceType == Kordyn::SurfaceType::track;
        (isRoad ? onRoad : offRoad) += share;
        // The wheel furthest above its threshold sets the skid. Below the threshold slide stays 0.
        if (isRoad) slide = std::max(slide, wheel->slipVelo - wheel->slipVeloThreshold);
    }
    float pace = InverseLerp(0, 30, drivetrain->velo);
    rolling->SetVolume(0.4f * onRoad * pace);
    rolling->SetPitch(0.7f + 0.6f * pace);
    gravel->SetVolume(0.7f * offRoad * std::sqrt(pace));
    skid->SetVolume(0.6f * InverseLerp(0, 6, slide));
}

void CarSounds::OnContactEnter(const Contact& contact) {
    if (contact.points.empty() || GameTime() < nextCrash) return;
    // Only the speed along the contact normal counts, so scraping along a wall is much weaker than
    // hitting it.
    float impact = std::abs(Dot(contact.relativeVelocity, contact.points.front().normal));
    if (impact < 1) return;
    // Set only after the test above, so that a light touch does not silence a real crash right
    // after it.
    nextCrash = GameTime() + CrashPause;
    // Impulse over mass is a change of speed: 6000 newton seconds on 1200 kilograms give 5, a
    // medium crash.
    float jolt = contact.impulse.Length() / Get<RigidBody>()->Mass();
    if (Source crash = Core::Audio()->Play(CrashSound(jolt), &Object()))
        crash->SetVolume(Lerp(0.3f, 1, impact / 15));
}

} // namespace Lotmark::FirstDrive
