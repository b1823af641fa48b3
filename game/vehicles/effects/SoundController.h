#pragma once

#include "engine/base/Curve.h"
#include "engine/physics/RigidBody.h"
#include "game/vehicles/physics/controllers/IControllerUser.h"

#include <array>

namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Kordyn {

class Axles;
class CarDynamics;
class Drivetrain;
class Wheel;

// Makes the sounds of the vehicle on its object. SoundController.cpp keeps the sources, SoundMix.cpp lets
// them follow the engine, the wheels and what the body hits.
class SoundController : public engine::Component, public IControllerUser {
    DESCRIBED(SoundController)

public:
    using Source = engine::Ref<Nembrio::Audio::ICoreAudioSource>;

    // Keys of the audio configuration. An empty one leaves its sound out.
    std::string engineIdleKey;
    std::string engineThrottleLowKey;
    std::string engineThrottleHighKey;
    std::string engineNoThrottleLowKey;
    std::string engineNoThrottleHighKey;
    std::string engineStartKey;    // once when the car appears, and on and on while the starter cranks
    std::string engineStartEndKey; // is never played
    std::string engineStopKey;
    std::string turboPressureKey;
    std::string turboBlowOffKey;
    std::string reverseKey;
    std::string pressureKey; // the hiss of an air brake
    std::string brakeNoiseKey;
    std::string skidKey;
    std::string crashHiSpeedKey;
    std::string crashLowSpeedKey;
    std::string scrapeNoiseKey;
    std::string shiftTriggerKey;
    std::string carHornKey;
    std::string carSirenKey;
    std::string blinkers; // the HUD plays this one

    // The engine. Its speed counts as a share of the highest, and a loop's pitch is that share times the
    // factor, plus the loop's start pitch.
    engine::Handle<engine::SceneObject> enginePosition; // a child; without one it sounds from the origin
    float engineThrottleVolume = 1;
    float engineNoThrottleVolume = 0.5f;
    float enginePitchFactor = 1;
    float engineStartPitchIdle = 0.5f;
    float engineStartPitchLow = 0;
    float engineStartPitchHigh = 0;
    float engineBlendingPosition = 0.6f; // where low and high loops are equally loud
    float engineBlendingWidth = 0.5f;
    bool usePitchCurve = false; // in the factor's place
    engine::Curve pitchCurve;
    bool enableTurbo = false;
    float turboPressureVolume = 1;
    float turboPressurePitchFactor = 1;
    float turboBlowOffVolume = 1;

    float startEngineVolume = 1;
    float startEnginePitch = 1;
    float brakeNoiseVolume = 0.2f;
    float stopPressureVolume = 0;
    float skidVolume = 1; // at most
    float skidPitchFactor = 1;
    float crashHighVolume = 0.75f;
    float crashLowVolume = 0.7f;
    float scrapeNoiseVolume = 1;
    float shiftTriggerVolume = 1;
    float hornVolume = 1;
    float sirenVolume = 1;

    // For tuning by ear: the engine sounds as at this speed and load, whatever the car does.
    bool debugSoundInGame = false;
    float debugThrottle = 1;
    float debugRpmNormalized = 0.5f;

    // Set by the game.
    bool limitedSound = false; // no skids and no scraping rims
    bool canDrive = false;     // without it brakes, starter and reverse beep stay as they are
    bool allowReverseSound = true;
    engine::Handle<CarController> carController;

    // None before the start, and where the key is empty.
    Source StartEngineSource;
    Source CarHornSource;
    Source CarSirenSource;
    const std::vector<Source>& Sources() const { return sources; }

    // On a child of its own. A loop begins at volume 0.
    Source CreateAudioSource(const std::string& audioKey, bool loop, bool playImmediately,
                             const engine::Vector3& localPosition = {});
    void AddSoundSourcesToWheels();
    float AverageWheelVelo() const; // m/s of the treads
    // Loudest for a glancing contact, and full from `factor` metres per second on.
    float SetScrapeNoiseVolume(const engine::Contact& contact, float factor) const;

    void StopAll();
    void ClearAudio(); // of what a rewind has undone
    void Finish();     // the engine is heard to stop, and nothing after that
    void Resume();     // undoes Finish
    bool IsFinished() const { return isFinished; }
    // 0 while a rewind only shows the car, else 1, with a short fade between them.
    float Presence() const { return presence; }
    engine::Routine WaitForEngineStart(float seconds); // then the engine's loops play

    void HandlePerformanceClassChanged();
    void HandleEndGameAnimationStarted() { Finish(); }

    void SetCarController(engine::Handle<CarController> controller) override { carController = controller; }

    void OnStarted() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnContactStay(const engine::Contact& contact) override;
    void OnContactExit(const engine::Contact& contact) override;

private:
    void CreateSources();
    Source CreateAtVolume(const std::string& key, bool loop, float volume, const engine::Vector3& place = {});
    void PlayLoops();
    std::array<Source, 5> EngineLoops() const;
    bool IsSilenced() const;

    void SoundStopPressure();
    void SoundStarter();
    void SoundReverse();
    void SoundShift();
    void MixEngine(float speed, float load);
    void MixTurbo(float load);
    void MixEngineLoop(const Source& loop, float volume, float pitch) const;
    void MixWheels();
    void ScrapeRim(const Wheel& wheel);

    engine::Handle<Drivetrain> drivetrain;
    engine::Handle<Axles> axles;
    engine::Handle<CarDynamics> dynamics;

    std::vector<Source> sources;    // all, in the order in which they were made
    std::vector<Source> skidSource; // one for each wheel
    Source engineIdleSource;
    Source engineThrottleLowSource;
    Source engineThrottleHighSource;
    Source engineNoThrottleLowSource;
    Source engineNoThrottleHighSource;
    Source engineStartEndSource;
    Source turbochargerPressureSource;
    Source turbochargerBlowOffSource;
    Source reverseSource;
    Source brakeNoiseSource;
    Source pressureSource;
    Source crashHiSpeedSource;
    Source crashLowSpeedSource;
    Source scrapeNoiseSource;
    Source shiftTriggerSource;

    bool isFinished = false;
    bool rimScraping = false;
    float pull = 0; // 0..1, how far the engine has answered the pedal
    float presence = 1;
    float wastegate_pressure = 0; // 0..1, what the turbo has to blow off
};

} // namespace Kordyn
