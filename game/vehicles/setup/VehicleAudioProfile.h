#pragma once

#include "engine/reflect/Describe.h"

namespace Kordyn {

// The sounds of one model of vehicle: keys of the audio configuration, empty for none, and how loud and high
// they play. SoundController tells what the numbers do.
class VehicleAudioProfile final : public engine::Described {
    DESCRIBED(VehicleAudioProfile)

public:
    std::string id;
    std::string displayName; // a text's key

    std::string engineIdle;
    std::string engineThrottleLow;
    std::string engineThrottleHigh;
    std::string engineNoThrottleLow;
    std::string engineNoThrottleHigh;
    std::string turboPressure;
    std::string turboBlowOff;
    std::string startEngine; // is never played; the starter is engineStart
    std::string engineStart;
    std::string engineStop;
    std::string pressure;
    std::string brakeNoise;
    std::string skid;
    std::string crashHiSpeed;
    std::string crashLowSpeed;
    std::string scrapeNoise;
    std::string shiftTrigger;
    std::string reverseSound;
    std::string carHorn;
    std::string carSiren;
    std::string blinkers;

    float engineThrottleVolume = 0.35f;
    float engineNoThrottleVolume = 0.35f;
    float startEngineVolume = 1;
    float turboPressureVolume = 0.1f;
    float turboBlowOffVolume = 0.1f;
    float brakeNoiseVolume = 0.2f;
    float stopPressureVolume = 0;
    float skidVolume = 1;
    float crashHighVolume = 0.75f;
    float crashLowVolume = 0.7f;
    float scrapeNoiseVolume = 1;
    float shiftTriggerVolume = 1;
    float hornVolume = 1;
    float sirenVolume = 1;

    float turboPressurePitchFactor = 2;
    float skidPitchFactor = 1;
    float enginePitchFactor = 1;
    float startEnginePitch = 1;
    float engineBlendingPosition = 0.6f;
    float engineBlendingWidth = 0.5f;
    float engineStartPitchIdle = 0.5f;
    float engineStartPitchLow = 0;
    float engineStartPitchHigh = 0;
    float firesPerTurn = 2; // of the crankshaft: half of its cylinders
    bool enableTurbo = false;

    const std::string& ID() const { return id; }
    const std::string& DisplayNameKey() const { return displayName; }
};

} // namespace Kordyn
