/*
 * Gives out playable sources for sound keys and holds what those sources share: the pools, the
 * volume levels, the bundle clips and the global mixer group. Control runs both ways. The service
 * makes a CoreAudioSource, and that source comes back here to borrow and return engine objects, to
 * look up its volume factor and to ask whether effects are muted. What the sources share must
 * therefore be in place before one is opened.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/core/worker/Semaphore.h"
#include "framework/ui/audio/AssetBundleSoundLoader.h"
#include "framework/ui/audio/AudioPools.h"
#include "framework/ui/audio/CoreAudioSource.h"
#include "framework/ui/audio/SoundLevels.h"

namespace Nembrio::Audio {

// Turns keys into sources, and keeps all that live in step with the player's volumes.
class AudioService final : public AsyncCoreService, public IAudioService {
    DESCRIBED(AudioService)

public:
    using IAudioService::GetAudioSource;
    using IAudioService::Play;

    const IPredefinedSounds* PredefinedSounds() const override;
    Source Play(std::string_view key, const SoundOptions& options = {}) override;
    Source FadeIn(std::string_view key, float fadeTime, const SoundOptions& options = {}) override;
    Source GetAudioSource(std::string_view key, const SoundOptions& options = {}) override;
    void DeleteCoreAudioSource(Source& source) override;

    void SetMute(bool isMuted, float fadeTime = 0) override;
    void SetMute(bool isMuted, SoundType type, float fadeTime = 0) override;
    void SetMute(bool isMuted, const std::string& tag, float fadeTime = 0) override;
    // CoreAudioSource::Play asks this and the overload for SoundType::Sfx before it starts an
    // effect that does not loop; if either is true, the effect is dropped instead of played
    // silently.
    bool IsMuted() override;
    bool IsMuted(SoundType type) override;
    bool IsMuted(const std::string& tag) override;
    void SetVolume(float volume) override;
    void SetVolume(float volume, SoundType type) override;
    void SetVolume(float volume, const std::string& tag) override;
    float GetVolume() override;
    float GetVolume(SoundType type) override;
    float GetVolume(const std::string& tag) override;
    void SetTemporaryMute(bool mute, float fadeTime = 0) override;
    void SetGain(float gain, SoundType type) override;
    engine::Ref<engine::AudioGroup> GroupOf(SoundType type) override;

    Keys LoadAssetBundleSounds(const engine::Ref<engine::AudioBundle>& bundle) override;
    void LoadAssetBundleSoundsAsync(const engine::Ref<engine::AudioBundle>& bundle,
                                    engine::Delegate<void(const Keys&)> audioAssetsLoaded) override;
    void UnloadAssetBundleSounds(const Keys& loadedSoundsKeys) override;

    void SetGlobalAudioMixerGroup(engine::Ref<engine::AudioGroup> mixerGroup) override;
    void ResetOutputAudioMixerGroup() override;

    int SoundsPlayed() const { return soundsPlayed; } // by Play and FadeIn so far, without music

    // For its sources. The pools are made and filled on first use.
    Audio::AudioSourceObjectPool& AudioSourceObjectPool();
    // Serves managed sounds that are tied to an object of the caller; those without one borrow
    // from AudioSourceObjectPool.
    Audio::AudioPivRelObjectPool& AudioPivRelObjectPool();
    // Follows the pointer without a check, and it starts out null. Opening a source already ends
    // up here through SetTag and UpdateVolume, so levels must be set by then.
    SoundLevels& Levels() const { return *levels; }
    // Needs no such care, since the loader is made together with the service; before any bundle is
    // loaded, sources tell by its IsEmpty.
    const AssetBundleSoundLoader& BundleSounds() const { return *bundleSounds; }
    // May be null, which means no global group; a source checks for that before it touches its own
    // group.
    const engine::Ref<engine::AudioGroup>& GlobalMixerGroup() const { return audioMixerGroup; }

protected:
    void Initialize(std::function<void(bool)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

private:
    bool CheckRunning() const; // logs when it does not
    engine::Ref<CoreAudioSource> MakeSource(std::string_view key, bool isManaged,
                                            const SoundOptions& options);
    // A CoreAudioSource reads the front of its play list in the constructor, so an empty list must
    // never get that far.
    std::vector<SoundData> PlayList(std::string_view key);
    std::size_t TakeTurn(std::string_view key, std::size_t count);
    void UpdateVolumes();
    void UseMixerGroup(engine::Ref<engine::AudioGroup> mixerGroup);
    void DropDoneSources();

    engine::Ref<AudioConfigNode> audioConfigNode; // while it runs
    engine::Ref<SoundLevels> levels;
    int soundsPlayed = 0;
    Semaphore temporaryMuteSemaphore;
    // These are owning references, while a source points back to the service with a mere Handle,
    // so the two do not keep each other alive.
    std::vector<engine::Ref<CoreAudioSource>> sources;
    std::unordered_map<std::string, engine::Ref<SmartProperty<int>>> turns; // of keys that play one at a time
    std::optional<Audio::AudioSourceObjectPool> sourcePool;
    std::optional<Audio::AudioPivRelObjectPool> pivRelPool;
    engine::Ref<AssetBundleSoundLoader> bundleSounds = engine::Make<AssetBundleSoundLoader>();
    engine::Ref<engine::AudioGroup> audioMixerGroup;
};

} // namespace Nembrio::Audio
