#pragma once

#include "framework/core/services/ICoreService.h"

#include <optional>
#include <string_view>

namespace engine {
class AudioBundle;
class AudioGroup;
class SceneObject;
} // namespace engine

namespace Nembrio::Audio {

// These stand in framework/ui/audio.
class ICoreAudioSource;
class IPredefinedSounds;
enum class SoundType;

// What a request for a sound may say beyond its key.
struct SoundOptions {
    std::optional<engine::Handle<engine::SceneObject>> pivRel = {}; // the sound follows this object
    std::optional<engine::Ref<engine::AudioGroup>> mixerGroup = {}; // instead of the global one, also none
    float time = 0;                                                 // seconds into the clip, for Play
    engine::Delegate<void()> playbackEnded = {};
};

// Sounds and music: `Core::Audio()`. Keys are those of the configuration "audio"; an unknown one is logged
// and gives no source.
//
//     Core::Audio()->Play("coins");
//     Core::Audio()->Play("crashLight", {.pivRel = car, .playbackEnded = {this, &Bumper::Rearm}});
//     engine::Ref<ICoreAudioSource> horn = Core::Audio()->GetAudioSource("horn", car->CreateChild("Horn"));
class IAudioService : public virtual ICoreService {
public:
    using Source = engine::Ref<ICoreAudioSource>;
    using Keys = std::optional<std::vector<std::string>>; // none: nothing was loaded

    engine::Event<bool> MutedAllAudio;
    engine::Event<SoundType, bool> MutedAudioType;
    engine::Event<const std::string&, bool> MutedAudioWithTag;

    // None while the service does not run.
    virtual const IPredefinedSounds* PredefinedSounds() const = 0;

    // The service looks after these sources; nobody has to keep them. After their end they do nothing.
    virtual Source Play(std::string_view key, const SoundOptions& options = {}) = 0;
    Source Play(std::string_view key, engine::Handle<engine::SceneObject> pivRel) {
        return Play(key, SoundOptions{.pivRel = pivRel});
    }
    virtual Source FadeIn(std::string_view key, float fadeTime, const SoundOptions& options = {}) = 0;

    // A source that does not play yet and plays as often as its owner likes. It lasts until it is deleted or
    // its object destroyed. An object holds only one: a second request takes the first one's over.
    virtual Source GetAudioSource(std::string_view key, const SoundOptions& options = {}) = 0;
    Source GetAudioSource(std::string_view key, engine::Handle<engine::SceneObject> pivRel) {
        return GetAudioSource(key, SoundOptions{.pivRel = pivRel});
    }
    virtual void DeleteCoreAudioSource(Source& source) = 0; // and empties the reference

    // Mutes and volumes (0 to 1) of everything, of a type and of a tag. All are saved; fades take seconds.
    virtual void SetMute(bool isMuted, float fadeTime = 0) = 0;
    virtual void SetMute(bool isMuted, SoundType type, float fadeTime = 0) = 0;
    virtual void SetMute(bool isMuted, const std::string& tag, float fadeTime = 0) = 0;
    virtual bool IsMuted() = 0;
    virtual bool IsMuted(SoundType type) = 0;
    virtual bool IsMuted(const std::string& tag) = 0;
    virtual void SetVolume(float volume) = 0;
    virtual void SetVolume(float volume, SoundType type) = 0;
    virtual void SetVolume(float volume, const std::string& tag) = 0;
    virtual float GetVolume() = 0;
    virtual float GetVolume(SoundType type) = 0;
    virtual float GetVolume(const std::string& tag) = 0;

    // Silence for as long as something else has the stage. Counted, and not saved.
    virtual void SetTemporaryMute(bool mute, float fadeTime = 0) = 0;
    void SetMuteTemporary(bool mute, float fadeTime = 0) { SetTemporaryMute(mute, fadeTime); }
    // A further factor for a type, 0 to 1, that is not saved and keeps no sound from starting.
    virtual void SetGain(float gain, SoundType type) = 0;
    // For sources of the engine that play without this service: in this group they follow all volumes and
    // mutes like a sound of the type.
    virtual engine::Ref<engine::AudioGroup> GroupOf(SoundType type) = 0;

    // Makes the clips of a bundle available to the sounds that name them; answers the keys of these.
    virtual Keys LoadAssetBundleSounds(const engine::Ref<engine::AudioBundle>& bundle) = 0;
    virtual void LoadAssetBundleSoundsAsync(const engine::Ref<engine::AudioBundle>& bundle,
                                            engine::Delegate<void(const Keys&)> audioAssetsLoaded) = 0;
    virtual void UnloadAssetBundleSounds(const Keys& loadedSoundsKeys) = 0;

    // The output group of all sources that have none of their own.
    virtual void SetGlobalAudioMixerGroup(engine::Ref<engine::AudioGroup> mixerGroup) = 0;
    virtual void ResetOutputAudioMixerGroup() = 0;
};

} // namespace Nembrio::Audio
