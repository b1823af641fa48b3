/*
 * Creates, starts, stops and removes the vehicle's audio sources. OnStarted looks up the car's
 * parts and builds the sources from the key fields, so keys must be set by then. Each source made
 * goes into one list, which StopAll walks through, and most also into a member that is none if its
 * key gave nothing. Finish and Resume switch isFinished, which the mixing methods check through
 * IsSilenced before they touch a volume.
 */
#include "game/vehicles/effects/SoundController.h"

#include "engine/audio/AudioListener.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(SoundController) {
    c.Base<Component, IControllerUser>();
    c.FIELD(engineIdleKey).FIELD(engineThrottleLowKey).FIELD(engineThrottleHighKey);
    c.FIELD(engineNoThrottleLowKey).FIELD(engineNoThrottleHighKey);
    c.FIELD(engineStartKey).FIELD(engineStartEndKey).FIELD(engineStopKey);
    c.FIELD(turboPressureKey).FIELD(turboBlowOffKey).FIELD(reverseKey).FIELD(pressureKey);
    c.FIELD(brakeNoiseKey).FIELD(skidKey).FIELD(crashHiSpeedKey).FIELD(crashLowSpeedKey);
    c.FIELD(scrapeNoiseKey).FIELD(shiftTriggerKey).FIELD(carHornKey).FIELD(carSirenKey).FIELD(blinkers);

    c.FIELD(enginePosition).FIELD(engineThrottleVolume).FIELD(engineNoThrottleVolume);
    c.FIELD(enginePitchFactor).FIELD(usePitchCurve).FIELD(pitchCurve);
    c.FIELD(engineStartPitchIdle).FIELD(engineStartPitchLow).FIELD(engineStartPitchHigh);
    c.FIELD(engineBlendingPosition).FIELD(engineBlendingWidth);
    c.FIELD(enableTurbo).FIELD(turboPressureVolume).FIELD(turboPressurePitchFactor).FIELD(turboBlowOffVolume);
    c.FIELD(startEngineVolume).FIELD(startEnginePitch).FIELD(brakeNoiseVolume).FIELD(stopPressureVolume);
    c.FIELD(skidVolume).FIELD(skidPitchFactor).FIELD(crashHighVolume).FIELD(crashLowVolume);
    c.FIELD(scrapeNoiseVolume).FIELD(shiftTriggerVolume).FIELD(hornVolume).FIELD(sirenVolume);
    c.FIELD(debugSoundInGame).FIELD(debugThrottle).FIELD(debugRpmNormalized);
}

namespace {

// A source whose key was empty or unknown is none.
void PlayIfThere(const SoundController::Source& source) {
    if (source) source->Play();
}

} // namespace

void SoundController::OnStarted() {
    // A controller handed over through SetCarController before the start is kept.
    if (!carController) carController = Get<CarController>();
    drivetrain = Get<Drivetrain>();
    axles = Get<Axles>();
    dynamics = Get<CarDynamics>();
    CreateSources();
    if (!limitedSound) AddSoundSourcesToWheels();
    // Finish may have been called before there was anything to stop. CreateSources has just
    // started several sources, so they are silenced here.
    if (isFinished) StopAll();
}

// The sources stop while the vehicle is inactive.
void SoundController::OnEnabled() {
    if (!isFinished) PlayLoops();
}

void SoundController::CreateSources() {
    constexpr bool loop = true, once = false, atOnce = true, later = false;
    // The position is relative to enginePosition's parent, while the sources are placed relative
    // to this object. The two agree only if enginePosition is a direct child.
    Vector3 engine = enginePosition ? enginePosition->Transform().LocalPosition() : Vector3{};

    reverseSource = CreateAudioSource(reverseKey, loop, later);
    // Shares its key with StartEngineSource but is a source of its own. This one plays once now
    // and again in Resume, the other loops while SoundStarter lets it.
    engineStartEndSource = CreateAudioSource(engineStartKey, once, atOnce);
    // The mixing does not touch horn and siren, so their volume is fixed here and whoever uses
    // them only has to play and stop them.
    CarHornSource = CreateAtVolume(carHornKey, loop, hornVolume);
    CarSirenSource = CreateAtVolume(carSirenKey, loop, sirenVolume);
    // The engine loops run from the start but are silent, since CreateAudioSource sets a loop to
    // volume 0. MixEngine raises them.
    engineIdleSource = CreateAudioSource(engineIdleKey, loop, atOnce, engine);
    engineThrottleLowSource = CreateAudioSource(engineThrottleLowKey, loop, atOnce, engine);
    engineThrottleHighSource = CreateAudioSource(engineThrottleHighKey, loop, atOnce, engine);
    engineNoThrottleLowSource = CreateAudioSource(engineNoThrottleLowKey, loop, atOnce, engine);
    engineNoThrottleHighSource = CreateAudioSource(engineNoThrottleHighKey, loop, atOnce, engine);
    turbochargerPressureSource = CreateAudioSource(turboPressureKey, loop, atOnce, engine);
    turbochargerBlowOffSource = CreateAudioSource(turboBlowOffKey, once, later, engine);
    brakeNoiseSource = CreateAudioSource(brakeNoiseKey, loop, atOnce);
    StartEngineSource = CreateAtVolume(engineStartKey, loop, startEngineVolume, engine);
    if (StartEngineSource) StartEngineSource->SetPitch(startEnginePitch);
    pressureSource = CreateAtVolume(pressureKey, once, stopPressureVolume, engine);
    if (pressureSource) pressureSource->SetPitch(1);
    crashHiSpeedSource = CreateAudioSource(crashHiSpeedKey, once, later);
    crashLowSpeedSource = CreateAudioSource(crashLowSpeedKey, once, later);
    scrapeNoiseSource = CreateAudioSource(scrapeNoiseKey, once, later);
    shiftTriggerSource = CreateAtVolume(shiftTriggerKey, once, shiftTriggerVolume);
}

SoundController::Source SoundController::CreateAudioSource(const std::string& audioKey, bool loop,
                                                           bool playImmediately,
                                                           const Vector3& localPosition) {
    // An empty key is a choice and passes quietly, while an unknown one is logged below.
    if (audioKey.empty()) return nullptr;
    Handle<SceneObject> holder = Object().CreateChild("audio");
    holder->Transform().SetLocalPosition(localPosition);
    Source source = Core::Audio()->GetAudioSource(audioKey, holder);
    if (!source) {
        Nembrio::Log::WarningFormat("Can't create core audio source with key {0}", audioKey);
        // Otherwise each unknown key would leave an empty child on the vehicle.
        holder->Destroy();
        return nullptr;
    }
    source->SetLoop(loop);
    // Before Play, so that a loop cannot be heard at full volume until the first mixing step.
    if (loop) source->SetVolume(0);
    if (playImmediately) source->Play();
    // Only sources that exist get this far, which is why StopAll can do without a check.
    sources.push_back(source);
    return source;
}

SoundController::Source SoundController::CreateAtVolume(const std::string& key, bool loop, float volume,
                                                        const Vector3& place) {
    Source source = CreateAudioSource(key, loop, false, place);
    // Must follow the creation, which has just set a loop's volume to 0.
    if (source) source->SetVolume(volume);
    return source;
}

void SoundController::AddSoundSourcesToWheels() {
    if (!axles) return;
    // Entry i belongs to allWheels[i], and MixWheels relies on that order. Entries left as none
    // after the early return are skipped wherever they are used.
    skidSource.resize(axles->allWheels.size());
    for (std::size_t i = 0; i < skidSource.size(); ++i) {
        skidSource[i] =
            CreateAudioSource(skidKey, true, true, axles->allWheels[i]->Transform().LocalPosition());
        if (!skidSource[i]) return; // one warning is enough
    }
}

// Takes the skid sounds away once limitedSound is on, so the flag has to be set before the call.
// MixWheels does not run in that mode.
void SoundController::HandlePerformanceClassChanged() {
    if (!limitedSound) return;
    for (Source& skid : skidSource) {
        if (!skid) continue;
        // Taken off the list first, or StopAll would still call a source that has been deleted.
        std::erase(sources, skid);
        // Fetched while the source still exists, because the holder is needed after the deletion.
        Handle<SceneObject> holder = skid->PivRel();
        Core::Audio()->DeleteCoreAudioSource(skid);
        if (holder) holder->Destroy();
    }
}

std::array<SoundController::Source, 5> SoundController::EngineLoops() const {
    return {engineIdleSource, engineThrottleLowSource, engineThrottleHighSource, engineNoThrottleLowSource,
            engineNoThrottleHighSource};
}

// Restarts the loops that run all the time and are governed by volume alone. Horn, siren, starter,
// reverse beep and scraping are left out, because an event has to start them.
void SoundController::PlayLoops() {
    std::ranges::for_each(EngineLoops(), PlayIfThere);
    std::ranges::for_each(skidSource, PlayIfThere);
    PlayIfThere(turbochargerPressureSource);
    PlayIfThere(brakeNoiseSource);
}

Routine SoundController::WaitForEngineStart(float seconds) {
    co_await Seconds(seconds);
    std::ranges::for_each(EngineLoops(), PlayIfThere);
}

// While this holds, OnFrame, OnPhysicsStep and the contact methods return at once, so volumes stay
// as they were last set.
bool SoundController::IsSilenced() const {
    return isFinished || AudioListener::IsPaused();
}

void SoundController::StopAll() {
    for (const Source& source : sources) source->Stop();
}

// Crash sounds are cut off, as they would ring on to their end. The engine loops keep playing at
// volume 0, and the next MixEngine sets them anew.
void SoundController::ClearAudio() {
    if (crashHiSpeedSource) crashHiSpeedSource->Stop();
    if (crashLowSpeedSource) crashLowSpeedSource->Stop();
    if (scrapeNoiseSource) scrapeNoiseSource->SetVolume(0);
    for (const Source& source : EngineLoops()) {
        if (source) source->SetVolume(0);
    }
}

void SoundController::Finish() {
    // A second call returns here, so the stop sound is heard once for each Finish.
    if (std::exchange(isFinished, true)) return;
    StopAll();
    // Played by the audio core and not through a source on the list, and only after StopAll, so it
    // is not cut off with the rest.
    if (!engineStopKey.empty()) Core::Audio()->Play(engineStopKey, &Object());
}

void SoundController::Resume() {
    if (!std::exchange(isFinished, false)) return;
    // Mutes the engine loops before they play again. Otherwise they would come back at the volume
    // they had when Finish was called.
    ClearAudio();
    PlayIfThere(engineStartEndSource);
    PlayLoops();
}

} // namespace Kordyn
