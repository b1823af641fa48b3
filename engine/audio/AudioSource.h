#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioGroup.h"
#include "engine/audio/Motion.h"
#include "engine/scene/Component.h"

namespace engine {

class Voice;

// How a sound gets softer between its smallest and its largest distance. Custom counts as Logarithmic.
enum class RollOff { Logarithmic, Linear, Custom };

// Plays one clip, plain or from where its object stands. It keeps its own time, in real time, whether or not
// anybody can hear it; it stops when it is switched off.
class AudioSource final : public Component {
    DESCRIBED(AudioSource)

public:
    const Ref<AudioClip>& Clip() const { return clip; }
    void SetClip(Ref<AudioClip> newClip); // another one stops the source

    void Play(); // goes on from the present position; needs a clip and an active component
    void Stop(); // back to the start, which for a negative pitch is the last sample
    void Pause();
    void Resume();
    // Until the end or a stop, also while the listener or the application is paused; not during its own
    // pause.
    bool IsPlaying() const { return state == State::Playing; }

    float Time() const; // seconds into the clip
    void SetTime(float seconds);
    int TimeInSamples() const;
    void SetTimeInSamples(int sample);

    float Volume() const { return volume; }
    void SetVolume(float newVolume) { volume = Clamp01(newVolume); }
    // The speed: 0 holds the sound where it is, a negative one plays it backwards.
    float Pitch() const { return pitch; }
    void SetPitch(float newPitch) { pitch = std::isfinite(newPitch) ? newPitch : 0; }
    bool Loop() const { return loop; }
    void SetLoop(bool loops) { loop = loops; }

    bool mute = false;
    int priority = 128;     // 0 to 256; when voices are short, 0 goes first
    float stereoPan = 0;    // of plain sounds, from -1 (left) to 1
    float spatialBlend = 0; // 0 is plain, anything above is positional
    float minDistance = 1;  // metres; nearer than this it gets no louder
    float maxDistance = 500;
    RollOff rollOff = RollOff::Logarithmic;
    float dopplerLevel = 1;
    bool ignoresListenerPause = false;
    bool playsWhenActivated = false;
    Ref<AudioGroup> group;
    float release = 0; // seconds that it still sounds, ever softer, after a stop

    // Kept for those who set them; they change nothing that is heard.
    bool spatialize = false;
    float spread = 0;
    float reverbZoneMix = 1;
    bool bypassEffects = false;
    bool bypassListenerEffects = false;
    bool bypassReverbZones = false;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class AudioMixer;
    enum class State { Stopped, Playing, Paused };

    double Position() const;
    void Advance(double samples); // stops at the end

    Ref<AudioClip> clip;
    float volume = 1;
    float pitch = 1;
    bool loop = false;
    State state = State::Stopped;
    std::optional<double> position; // in samples; none at the start, whichever end that is

    // The mixer's notes.
    bool isListed = false;
    Voice* voice = nullptr;
    Motion motion;
};

} // namespace engine
