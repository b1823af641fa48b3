#pragma once

#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/audio/SoundData.h"

namespace Nembrio::Audio {

class AudioService;
class SoundChannel;

// Plays the sounds of one request on a source of the engine. A managed one borrows that from a pool until its
// last sound has ended; any other keeps its own until it is destroyed.
class CoreAudioSource final : public engine::Described, public ICoreAudioSource {
    DESCRIBED(CoreAudioSource)

public:
    CoreAudioSource(engine::Handle<AudioService> audioService, std::vector<SoundData> playList,
                    bool isManaged, const SoundOptions& options);

    const std::string& Key() const override { return soundData.key; }
    const std::string& Tag() const override { return soundData.tag; }
    void SetTag(std::string tag) override;
    engine::Handle<engine::SceneObject> PivRel() const override { return pivRel; }
    engine::Ref<engine::AudioClip> Clip() const override {
        return audioSource ? audioSource->Clip() : nullptr;
    }

    bool IsPlaying() const override { return audioSource && audioSource->IsPlaying(); }
    bool IsPaused() const override { return isPaused; }
    float Volume() const override { return volume; }
    void SetVolume(float newVolume) override;
    float Time() const override { return audioSource ? audioSource->Time() : 0; }
    void SetTime(float seconds) override;
    float Pitch() const override { return audioSource ? audioSource->Pitch() : 0; }
    void SetPitch(float pitch) override;
    bool Loop() const override { return audioSource && audioSource->Loop(); }
    void SetLoop(bool loop) override;
    bool Mute() const override { return audioSource && audioSource->mute; }
    void SetMute(bool mute) override;
    float SpatialBlend() const override { return audioSource ? audioSource->spatialBlend : 0; }
    void SetSpatialBlend(float blend) override;
    bool Spatialize() const override { return audioSource && audioSource->spatialize; }
    void SetSpatialize(bool spatialize) override;
    bool IgnoreListenerPause() const override { return audioSource && audioSource->ignoresListenerPause; }
    void SetIgnoreListenerPause(bool ignore) override;

    using ICoreAudioSource::Play;
    void Play(engine::Delegate<void()> playbackEnded = {}, float time = 0) override;
    void FadeIn(float fadeTime, engine::Delegate<void()> playbackEnded = {}) override;
    void FadeOut(float fadeTime) override;
    void Pause() override;
    void Resume() override;
    void Stop() override;

    void SetAudioMixerGroup(engine::Ref<engine::AudioGroup> mixerGroup) override;
    void ResetAudioMixerGroup() override;

    // For the service.
    void Open();
    void UpdateVolume(); // the player's settings have changed
    void UpdateMixerGroup();
    bool IsManaged() const { return isManaged; }
    void Destroy(); // gives up its source of the engine; from then on it does nothing
    bool IsDone() const { return !audioSource && !isWatched && !isLoading; }

private:
    struct WaitingPlay {
        engine::Delegate<void()> playbackEnded;
        float time;
    };

    void AcquireAudioSource();
    void ReturnAudioSource();
    void PrepareNextSound();
    void LoadSound();
    void OnStreamed(const engine::Answer<engine::Ref<engine::AudioClip>>& answer);
    void OnAudioClipLoaded(const engine::Ref<engine::AudioClip>& clip);

    void Watch();
    bool HasStopped() const { return !audioSource || !(audioSource->IsPlaying() || isPaused); }
    void OnStopped();
    void EndSound();

    engine::Routine FadeTo(float target, float fadeTime);
    void EndFade(float level);
    void ApplyVolume();

    engine::Handle<AudioService> audioService;
    bool isManaged;
    engine::Handle<engine::SceneObject> referencePivRel; // what the caller tied it to
    engine::Handle<engine::SceneObject> pivRel;
    engine::Handle<engine::AudioSource> audioSource;
    std::optional<engine::Ref<engine::AudioGroup>> audioMixerGroup; // instead of the global one

    SoundData soundData;
    std::vector<SoundData> clipsToPlay; // after this one
    engine::Handle<SoundChannel> tagChannel;

    // The engine gets their product.
    float volume = 1;
    float fadeLevel = 1;
    float settingsFactor = 1;

    engine::RunningRoutine fade;
    engine::Delegate<void()> playCallback;
    std::optional<WaitingPlay> waitingPlay; // for the clip
    bool isLoading = false;
    bool isPaused = false;
    bool isWatched = false;
    bool isDestroyed = false;
};

} // namespace Nembrio::Audio
