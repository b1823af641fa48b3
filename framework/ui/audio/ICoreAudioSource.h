#pragma once

#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/SoundType.h"

namespace engine {
class AudioClip;
}

namespace Nembrio::Audio {

// One sound of the audio service, or several that play one after the other. Once its source in the engine is
// gone it reads 0 and false, and writes do nothing.
class ICoreAudioSource {
public:
    virtual ~ICoreAudioSource() = default;

    engine::Event<> SoundPlaybackStopped; // after the last of its sounds, in a later frame than a Stop
    engine::Event<> ClipLoaded;           // only for clips that come from the streaming folder

    virtual const std::string& Key() const = 0;
    virtual const std::string& Tag() const = 0;
    virtual void SetTag(std::string tag) = 0;
    virtual engine::Handle<engine::SceneObject> PivRel() const = 0; // the object that holds the sound
    virtual engine::Ref<engine::AudioClip> Clip() const = 0;

    virtual bool IsPlaying() const = 0;
    virtual bool IsPaused() const = 0;
    virtual float Volume() const = 0; // its own, 0 to 1; settings and fades come on top
    virtual void SetVolume(float volume) = 0;
    virtual float Time() const = 0; // seconds into the clip
    virtual void SetTime(float seconds) = 0;
    virtual float Pitch() const = 0;
    virtual void SetPitch(float pitch) = 0;
    virtual bool Loop() const = 0;
    virtual void SetLoop(bool loop) = 0;
    virtual bool Mute() const = 0;
    virtual void SetMute(bool mute) = 0;
    virtual float SpatialBlend() const = 0;
    virtual void SetSpatialBlend(float blend) = 0;
    virtual bool Spatialize() const = 0;
    virtual void SetSpatialize(bool spatialize) = 0;
    virtual bool IgnoreListenerPause() const = 0;
    virtual void SetIgnoreListenerPause(bool ignore) = 0;

    // Starts as soon as the clip is there; resumes when paused. An effect that does not loop is dropped,
    // with its callback, while effects are muted.
    virtual void Play(engine::Delegate<void()> playbackEnded = {}, float time = 0) = 0;
    void Play(float time) { Play({}, time); }
    virtual void FadeIn(float fadeTime, engine::Delegate<void()> playbackEnded = {}) = 0;
    virtual void FadeOut(float fadeTime) = 0; // and stops
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Stop() = 0;

    virtual void SetAudioMixerGroup(engine::Ref<engine::AudioGroup> mixerGroup) = 0;
    virtual void ResetAudioMixerGroup() = 0; // back to the global one
};

} // namespace Nembrio::Audio
