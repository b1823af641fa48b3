/*
 * Fills the fields inherited from SoundController with the keys and levels of the audio profile
 * found under VehicleAudioProfileKey. The copy is made in OnCreated, and the base builds its
 * sources from those fields in OnStarted, so the copy has to come first. A key that changes later
 * makes no new source.
 */
#include "game/vehicles/effects/ProfiledSoundController.h"

#include "game/vehicles/setup/VehicleAudioProfile.h"
#include "game/vehicles/setup/VehicleAudioProfiles.h"

namespace Kordyn {

DESCRIBE(ProfiledSoundController) {
    c.Base<SoundController>().FIELD(VehicleAudioProfileKey);
}

void ProfiledSoundController::GetDataFromAudioProfile() {
    // Assigned even when nothing is found. AudioProfile() then gives none, while the keys and
    // levels keep whatever they held before, be it the component's own or an earlier profile's.
    audioProfile = VehicleAudioProfiles::GetAudioProfile(VehicleAudioProfileKey);
    if (!audioProfile) return;
    SetSoundKeys(*audioProfile);
    SetSoundProperties(*audioProfile);
}

// Copies without looking at the values, so an empty key in the profile replaces one set on the
// component and leaves that sound out.
void ProfiledSoundController::SetSoundKeys(const VehicleAudioProfile& profile) {
    engineIdleKey = profile.engineIdle;
    engineThrottleLowKey = profile.engineThrottleLow;
    engineThrottleHighKey = profile.engineThrottleHigh;
    engineNoThrottleLowKey = profile.engineNoThrottleLow;
    engineNoThrottleHighKey = profile.engineNoThrottleHigh;
    turboPressureKey = profile.turboPressure;
    turboBlowOffKey = profile.turboBlowOff;
    engineStartEndKey = profile.startEngine;
    engineStartKey = profile.engineStart;
    engineStopKey = profile.engineStop;
    pressureKey = profile.pressure;
    brakeNoiseKey = profile.brakeNoise;
    skidKey = profile.skid;
    crashHiSpeedKey = profile.crashHiSpeed;
    crashLowSpeedKey = profile.crashLowSpeed;
    scrapeNoiseKey = profile.scrapeNoise;
    shiftTriggerKey = profile.shiftTrigger;
    reverseKey = profile.reverseSound;
    carHornKey = profile.carHorn;
    carSirenKey = profile.carSiren;
    blinkers = profile.blinkers;
}

// The mixing methods read most of these on each step, so a new value is heard at once. The volumes
// of starter, air brake, shift, horn and siren and the starter's pitch are read just once, in
// CreateSources.
void ProfiledSoundController::SetSoundProperties(const VehicleAudioProfile& profile) {
    engineThrottleVolume = profile.engineThrottleVolume;
    engineNoThrottleVolume = profile.engineNoThrottleVolume;
    startEngineVolume = profile.startEngineVolume;
    turboPressureVolume = profile.turboPressureVolume;
    turboBlowOffVolume = profile.turboBlowOffVolume;
    brakeNoiseVolume = profile.brakeNoiseVolume;
    stopPressureVolume = profile.stopPressureVolume;
    skidVolume = profile.skidVolume;
    crashHighVolume = profile.crashHighVolume;
    crashLowVolume = profile.crashLowVolume;
    scrapeNoiseVolume = profile.scrapeNoiseVolume;
    shiftTriggerVolume = profile.shiftTriggerVolume;
    hornVolume = profile.hornVolume;
    sirenVolume = profile.sirenVolume;
    turboPressurePitchFactor = profile.turboPressurePitchFactor;
    skidPitchFactor = profile.skidPitchFactor;
    enginePitchFactor = profile.enginePitchFactor;
    startEnginePitch = profile.startEnginePitch;
    engineBlendingPosition = profile.engineBlendingPosition;
    // MixEngine divides by this width, so a profile must not leave it at 0.
    engineBlendingWidth = profile.engineBlendingWidth;
    engineStartPitchIdle = profile.engineStartPitchIdle;
    engineStartPitchLow = profile.engineStartPitchLow;
    engineStartPitchHigh = profile.engineStartPitchHigh;
    enableTurbo = profile.enableTurbo;
}

} // namespace Kordyn
