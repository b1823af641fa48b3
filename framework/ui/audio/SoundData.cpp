/*
 * Describes the values and fields of the sound data to the engine and copies playback settings
 * onto an audio source. Where a type or field has had another name, Formerly states it beside the
 * present one. ApplyTo works in two stages: first what concerns every sound, then what matters
 * only for sounds placed in space.
 */
#include "framework/ui/audio/SoundData.h"

namespace Nembrio::Audio {

DESCRIBE(SequenceOfPlay) {
    c.VALUE(PlayOneRandomSound).VALUE(PlayAllSoundsRandomlyOneByOne);
    c.VALUE(PlayOneSound).VALUE(PlayAllSoundsOneByOne);
}
DESCRIBE(SoundPlaybackData) {
    c.Formerly("Nembrio.Audio.AudioAdditionalData");
    c.FIELD(bypassEffects).FIELD(bypassListenerEffects).FIELD(bypassReverbZones);
    c.FIELD(defaultPitch).FIELD(defaultVolume).FIELD(dopplerLevel).FIELD(loop);
    c.FIELD(maxDistance).FIELD(minDistance).FIELD(priority).FIELD(reverbZoneMix).FIELD(roloffMode);
    c.FIELD(spatialBlend).FIELD(spread).FIELD(stereoPan);
}
DESCRIBE(SoundData) {
    c.Formerly("Nembrio.Audio.AudioData");
    c.FIELD(key).FIELD(pathToAudioFile).FIELD(sequenceOfPlay);
    c.FIELD(soundPlaybackData).Formerly("additionalData");
    c.FIELD(soundSource).FIELD(tag).FIELD(type);
}
DESCRIBE(SoundGroupSoundsKeys) {
    c.Formerly("Nembrio.Audio.AudioGroupKeys");
    c.FIELD(keys).Formerly("audioKeys");
}
DESCRIBE(SoundGroupData) {
    c.Formerly("Nembrio.Audio.AudioGroupKeysData");
    c.FIELD(groupKey);
    c.FIELD(overridePlaybackDataForSounds).Formerly("overrideAudioSettings");
    c.FIELD(sequenceOfPlay);
    c.FIELD(soundPlaybackData).Formerly("additionalData");
    c.FIELD(soundsKeys).Formerly("audioGroupKeys");
}

void SoundPlaybackData::ApplyTo(engine::AudioSource& source) const {
    source.SetLoop(loop);
    source.SetPitch(defaultPitch);
    source.bypassEffects = bypassEffects;
    source.bypassListenerEffects = bypassListenerEffects;
    source.bypassReverbZones = bypassReverbZones;
    source.priority = priority;
    source.stereoPan = stereoPan;
    source.spatialBlend = spatialBlend;
    // A sound without a spatial part ends here, and the source keeps whatever reverb mix, Doppler,
    // spread, roll-off and distances it had before. With a spatialBlend of 0.1 all of these are
    // written.
    if (spatialBlend <= 0) return;
    source.reverbZoneMix = reverbZoneMix;
    source.dopplerLevel = dopplerLevel;
    // The data holds this and the two distances as whole numbers, while the source takes floats.
    source.spread = float(spread);
    source.rollOff = roloffMode;
    source.minDistance = float(minDistance);
    source.maxDistance = float(maxDistance);
}

} // namespace Nembrio::Audio
