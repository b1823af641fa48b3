/*
 * Keeps a source's state and its place in the clip, and tells the mixer when it begins, pauses or
 * stops. The place is counted in samples and may lie between two; when there is none, the pitch
 * decides at the time of asking which end is the start. Setting the place takes the voice away
 * first, or the mixer would write the old voice's position over it.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/AudioMixer.h"

namespace engine {

DESCRIBE(RollOff) {
    c.VALUE(Logarithmic).VALUE(Linear).VALUE(Custom);
}
DESCRIBE(AudioSource) {
    c.Name("AudioSource").Base<Component>();
    c.FIELD(clip).FIELD(volume).FIELD(pitch).FIELD(loop).FIELD(mute).FIELD(priority).FIELD(stereoPan);
    c.FIELD(spatialBlend).FIELD(minDistance).FIELD(maxDistance).FIELD(rollOff).FIELD(dopplerLevel);
    c.FIELD(ignoresListenerPause).FIELD(playsWhenActivated).FIELD(group).FIELD(release);
    c.FIELD(spatialize).FIELD(spread).FIELD(reverbZoneMix);
    c.FIELD(bypassEffects).FIELD(bypassListenerEffects).FIELD(bypassReverbZones);
    c.METHOD(Play).METHOD(Stop).METHOD(Pause).METHOD(Resume);
}

void AudioSource::SetClip(Ref<AudioClip> newClip) {
    if (newClip == clip) return;
    // Comes before the exchange, as the position counts samples of the old clip.
    Stop();
    clip = std::move(newClip);
}

void AudioSource::Play() {
    // A paused source passes this test, and Resume relies on that to go on from the kept position.
    if (IsPlaying() || !clip || !IsActive()) return;
    state = State::Playing;
    AudioMixer::Get().Add(*this);
}

void AudioSource::Stop() {
    AudioMixer::Get().TakeVoice(*this, release);
    state = State::Stopped;
    position.reset();
}

void AudioSource::Pause() {
    if (!IsPlaying()) return;
    AudioMixer::Get().TakeVoice(*this);
    state = State::Paused;
}

void AudioSource::Resume() {
    if (state == State::Paused) Play();
}

float AudioSource::Time() const {
    return clip ? float(Position() / clip->Format().rate) : 0;
}

void AudioSource::SetTime(float seconds) {
    // For 1 s of a 4 s clip with 176400 samples the share is 0.25, which gives sample 44100.
    if (clip) SetTimeInSamples(int(std::lround(double(Clamp01(seconds / clip->Length())) * clip->Samples())));
}

int AudioSource::TimeInSamples() const {
    // A looping source may stand at 999.7 of 1000, which would round to a sample past the end.
    return clip ? std::min(int(Position() + 0.5), clip->Samples() - 1) : 0;
}

void AudioSource::SetTimeInSamples(int sample) {
    if (!clip) return;
    AudioMixer::Get().TakeVoice(*this);
    position = std::clamp(sample, 0, clip->Samples() - 1);
}

void AudioSource::OnEnabled() {
    if (playsWhenActivated) Play();
}

void AudioSource::OnDisabled() {
    Stop();
}

double AudioSource::Position() const {
    return position.value_or(pitch < 0 ? clip->Samples() - 1 : 0);
}

void AudioSource::Advance(double samples) {
    double length = clip->Samples();
    double reached = Position() + samples;
    if (!std::isfinite(reached)) return;
    if (loop) {
        // Wraps both ways: with 1000 samples, 1030 becomes 30 and -20 becomes 980.
        position = reached - std::floor(reached / length) * length;
    } else if (reached > -0.5 && reached < length - 0.5) { // sums of frames miss the end by a little
        position = std::max(reached, 0.0);
    } else {
        Stop();
    }
}

} // namespace engine
