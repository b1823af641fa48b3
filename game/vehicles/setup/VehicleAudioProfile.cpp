/*
 * Gives reflection the names of a sound profile's fields, so that code which knows only the
 * description can reach them. It holds no logic: the defaults are in the header. A field added to
 * the class has to be added here as well, or the description will lack it.
 */
#include "game/vehicles/setup/VehicleAudioProfile.h"

namespace Kordyn {

DESCRIBE(VehicleAudioProfile) {
    c.FIELD(id).FIELD(displayName);
    c.FIELD(engineIdle).FIELD(engineThrottleLow).FIELD(engineThrottleHigh).FIELD(engineNoThrottleLow);
    c.FIELD(engineNoThrottleHigh).FIELD(turboPressure).FIELD(turboBlowOff).FIELD(startEngine);
    c.FIELD(engineStart).FIELD(engineStop).FIELD(pressure).FIELD(brakeNoise).FIELD(skid).FIELD(crashHiSpeed);
    c.FIELD(crashLowSpeed).FIELD(scrapeNoise).FIELD(shiftTrigger).FIELD(reverseSound).FIELD(carHorn);
    c.FIELD(carSiren).FIELD(blinkers);

    // From here on the fields are numbers and one switch, where those above are strings.
    c.FIELD(engineThrottleVolume).FIELD(engineNoThrottleVolume).FIELD(startEngineVolume);
    c.FIELD(turboPressureVolume).FIELD(turboBlowOffVolume).FIELD(brakeNoiseVolume).FIELD(stopPressureVolume);
    c.FIELD(skidVolume).FIELD(crashHighVolume).FIELD(crashLowVolume).FIELD(scrapeNoiseVolume);
    c.FIELD(shiftTriggerVolume).FIELD(hornVolume).FIELD(sirenVolume).FIELD(turboPressurePitchFactor);
    c.FIELD(skidPitchFactor).FIELD(enginePitchFactor).FIELD(startEnginePitch).FIELD(engineBlendingPosition);
    c.FIELD(engineBlendingWidth).FIELD(engineStartPitchIdle).FIELD(engineStartPitchLow);
    c.FIELD(engineStartPitchHigh).FIELD(enableTurbo).FIELD(firesPerTurn);
}

} // namespace Kordyn
