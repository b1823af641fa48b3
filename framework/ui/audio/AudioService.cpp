/*
 * Runs the game's sounds: it resolves a key to a play list, makes a source for it and keeps that
 * source in a list until it is done. Volumes and mutes live in levels, whose change event
 * refreshes the listed sources. Initialize must come before other use, since the loaded
 * configuration doubles as the sign that the service runs; most public calls check it and
 * otherwise log an error and return a neutral value. Deinitialize takes everything down in order,
 * so that Initialize can start afresh. Clips from bundles are left to bundleSounds.
 */
#include "framework/ui/audio/AudioService.h"

#include "framework/core/config/Config.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/utilities/ExtensionMethods.h"
#include "framework/ui/audio/AudioProperties.h"
#include "framework/ui/audio/Supervisor.h"

namespace Nembrio::Audio {

using namespace engine;

namespace {

constexpr const char* NullPivRelException =
    "Referenced PivRel is null. Pass not null argument or use member with a different signature.";

// Rebuilds the event in place, which rids it of its handlers while its address stays valid. It
// must not be in the middle of being raised, for its handler list is destroyed here.
template <class... A>
void DropHandlers(Event<A...>& event) {
    std::destroy_at(&event);
    std::construct_at(&event);
}

} // namespace

DESCRIBE(AudioService) {
    c.Base<AsyncCoreService, IAudioService>();
    // The host is required because Initialize hooks into its LateUpdate. The data service goes
    // first so that saved settings can be read from it; without one, AudioProperties falls back to
    // values that are not saved.
    c.With(RequiredServices{ClassOf<Orvane::ITarselHostService>()});
    c.With(InitializeAfterServices{ClassOf<Data::IDataService>()});
}

void AudioService::Initialize(std::function<void(bool)> onFinished) {
    audioConfigNode =
        Core::Config()->GetDeserializedPropertyTree<AudioConfigNode>(AudioConfigNode::ConfigKey);
    levels = Make<SoundLevels>(*audioConfigNode);
    levels->Changed.Add(this, &AudioService::UpdateVolumes);
    // These handlers leave with the levels.
    levels->Master().muted->ValueChanged.Add(levels.Get(),
                                             [this](bool muted) { MutedAllAudio.Raise(muted); });
    // The type is captured by value, as the loop variable is gone by the time a handler runs.
    for (SoundType type : SoundLevels::Types) {
        levels->Of(type).muted->ValueChanged.Add(
            levels.Get(), [this, type](bool muted) { MutedAudioType.Raise(type, muted); });
    }
    Core::TarselHost()->LateUpdate.Add(levels.Get(), [this] { DropDoneSources(); });
    Log::Info("Core Audio service initialized.");
    onFinished(true);
}

void AudioService::Deinitialize(std::function<void()> onDone) {
    // The list is emptied before the first Destroy, so nothing reached from there can alter what
    // is being walked. Sources go before the pools are cleared.
    for (const Ref<CoreAudioSource>& source : std::exchange(sources, {})) source->Destroy();
    Supervisor::Deinitialize();
    if (sourcePool) sourcePool->Clear();
    if (pivRelPool) pivRelPool->Clear();
    // An empty optional makes the next access build a new pool; the cleared one has lost its root.
    sourcePool.reset();
    pivRelPool.reset();
    levels->Close();
    // A lock left over would make the first temporary mute after a restart look like a nested one,
    // and it would change nothing.
    temporaryMuteSemaphore.SetValue(0);
    turns.clear();
    // From here on CheckRunning fails.
    audioConfigNode = nullptr;
    DropHandlers(MutedAllAudio);
    DropHandlers(MutedAudioType);
    DropHandlers(MutedAudioWithTag);
    onDone();
}

// The configuration pointer is the running flag. Each failed check logs, so it is no silent probe.
bool AudioService::CheckRunning() const {
    if (!audioConfigNode) {
        Log::Error(
            "There's no Audio Service available. 'CoreAudioSource' may only be used with Audio Service.");
    }
    return bool(audioConfigNode);
}

const IPredefinedSounds* AudioService::PredefinedSounds() const {
    return audioConfigNode ? &audioConfigNode->predefinedSounds : nullptr;
}

IAudioService::Source AudioService::Play(std::string_view key, const SoundOptions& options) {
    // Leaving pivRel out is fine and means a sound without a place; passing one that is null is an
    // error.
    if (options.pivRel && !*options.pivRel) {
        Exceptions::Throw(std::runtime_error(NullPivRelException));
        return nullptr;
    }
    Source source = MakeSource(key, true, options);
    if (source) source->Play(options.playbackEnded, options.time);
    return source;
}

IAudioService::Source AudioService::FadeIn(std::string_view key, float fadeTime,
                                           const SoundOptions& options) {
    Source source = MakeSource(key, true, options);
    if (source) source->FadeIn(fadeTime, options.playbackEnded);
    return source;
}

IAudioService::Source AudioService::GetAudioSource(std::string_view key, const SoundOptions& options) {
    return MakeSource(key, false, options);
}

// Clears the caller's reference in either case. Only an unmanaged source is destroyed; a managed
// one plays on and is removed by DropDoneSources.
void AudioService::DeleteCoreAudioSource(Source& source) {
    Ref<CoreAudioSource> deleted = As<CoreAudioSource>(std::exchange(source, nullptr));
    if (deleted && !deleted->IsManaged()) deleted->Destroy();
}

// Play and FadeIn ask for managed sources, GetAudioSource for one that the caller controls. Null
// comes back if the service is not running or the key yields no sounds.
Ref<CoreAudioSource> AudioService::MakeSource(std::string_view key, bool isManaged,
                                              const SoundOptions& options) {
    if (!CheckRunning()) return nullptr;
    std::vector<SoundData> playList = PlayList(key);
    if (playList.empty()) return nullptr;
    // Music and sources from GetAudioSource do not count.
    if (isManaged && playList.front().type != SoundType::Music) ++soundsPlayed;
    Ref<CoreAudioSource> source = Make<CoreAudioSource>(this, std::move(playList), isManaged, options);
    // Being listed is what lets volume changes, mixer changes and the clean-up reach the source.
    sources.push_back(source);
    source->Open();
    return source;
}

// The first sound decides for the whole list; in a group the members share its setting. Resolve
// returned copies, so shuffling leaves the configuration's order alone.
std::vector<SoundData> AudioService::PlayList(std::string_view key) {
    std::vector<SoundData> sounds = audioConfigNode->Resolve(key);
    if (sounds.size() <= 1) return sounds;
    switch (sounds.front().sequenceOfPlay) {
    case SequenceOfPlay::PlayOneRandomSound: return {ExtensionMethods::PickRandom(sounds)};
    case SequenceOfPlay::PlayOneSound: return {sounds[TakeTurn(key, sounds.size())]};
    case SequenceOfPlay::PlayAllSoundsRandomlyOneByOne: ExtensionMethods::Shuffle(sounds); break;
    case SequenceOfPlay::PlayAllSoundsOneByOne: break;
    }
    return sounds;
}

// Gives the sounds of a key in rotation and remembers the place in a persistent property, cached
// in turns. With 3 sounds a stored 2 plays index 2 and stores 3; the next call finds 3 out of
// range, plays 0 and stores 1.
std::size_t AudioService::TakeTurn(std::string_view key, std::size_t count) {
    std::string name = std::string(key) + "_PlayOneSound";
    Ref<SmartProperty<int>>& next = turns[name];
    if (!next) next = AudioProperties::GetPersistent(name, 0);
    // A negative value becomes huge as size_t and so starts over at 0 too, as does one left from a
    // longer list.
    int index = std::size_t(next->Value()) < count ? next->Value() : 0;
    next->SetValue(index + 1);
    return std::size_t(index);
}

void AudioService::UpdateVolumes() {
    for (const Ref<CoreAudioSource>& source : sources) source->UpdateVolume();
}

void AudioService::DropDoneSources() {
    // Destroy runs in the middle of the sweep, so it must not add to or remove from sources, and
    // IsDone has to stay true after it for the entry to be erased.
    std::erase_if(sources, [](const Ref<CoreAudioSource>& source) {
        if (source->IsDone()) source->Destroy();
        return source->IsDone();
    });
}

void AudioService::SetMute(bool isMuted, float fadeTime) {
    if (CheckRunning()) levels->Master().SetMute(isMuted, fadeTime);
}

void AudioService::SetMute(bool isMuted, SoundType type, float fadeTime) {
    if (CheckRunning()) levels->Of(type).SetMute(isMuted, fadeTime);
}

void AudioService::SetMute(bool isMuted, const std::string& tag, float fadeTime) {
    if (!CheckRunning()) return;
    levels->Of(tag).SetMute(isMuted, fadeTime);
    // Master and types raise their events through the handlers added in Initialize. Tags have none
    // there, so an immediate change is announced here.
    if (fadeTime <= 0) MutedAudioWithTag.Raise(tag, isMuted);
}

// Reads as not muted while the service is not running, just as GetVolume reads as 0.
bool AudioService::IsMuted() {
    return CheckRunning() && levels->Master().muted->Value();
}

bool AudioService::IsMuted(SoundType type) {
    return CheckRunning() && levels->Of(type).muted->Value();
}

bool AudioService::IsMuted(const std::string& tag) {
    return CheckRunning() && levels->Of(tag).muted->Value();
}

void AudioService::SetVolume(float volume) {
    // Values outside the range are cut off: 1.5 is stored as 1.
    if (CheckRunning()) levels->Master().volume->SetValue(Clamp01(volume));
}

void AudioService::SetVolume(float volume, SoundType type) {
    if (CheckRunning()) levels->Of(type).volume->SetValue(Clamp01(volume));
}

// Sources that have the tag now take it as their own volume too.
void AudioService::SetVolume(float volume, const std::string& tag) {
    if (!CheckRunning()) return;
    levels->Of(tag).volume->SetValue(Clamp01(volume));
    for (const Ref<CoreAudioSource>& source : sources) {
        if (source->Tag() == tag) source->SetVolume(volume);
    }
}

float AudioService::GetVolume() {
    return CheckRunning() ? levels->Master().volume->Value() : 0;
}

float AudioService::GetVolume(SoundType type) {
    return CheckRunning() ? levels->Of(type).volume->Value() : 0;
}

float AudioService::GetVolume(const std::string& tag) {
    return CheckRunning() ? levels->Of(tag).volume->Value() : 0;
}

// Requests nest: after two mutes and one release the sound is still off. Only the first mute and
// the last release reach the level, so the fade times of those in between have no effect.
void AudioService::SetTemporaryMute(bool mute, float fadeTime) {
    if (!CheckRunning()) return;
    bool wasMuted = temporaryMuteSemaphore.IsLocked();
    mute ? temporaryMuteSemaphore.Raise() : temporaryMuteSemaphore.Release();
    if (temporaryMuteSemaphore.IsLocked() != wasMuted) levels->Temporary().SetMute(mute, fadeTime);
}

void AudioService::SetGain(float gain, SoundType type) {
    if (CheckRunning()) levels->SetGain(gain, type);
}

Ref<AudioGroup> AudioService::GroupOf(SoundType type) {
    return CheckRunning() ? levels->GroupOf(type) : nullptr;
}

IAudioService::Keys AudioService::LoadAssetBundleSounds(const Ref<AudioBundle>& bundle) {
    if (!bundle) Log::Error("Unable to load sounds assets from a given AssetBundle.");
    if (!bundle || !CheckRunning()) return std::nullopt;
    // Hands over the whole sound list; the loader picks out what this bundle provides.
    return bundleSounds->Load(audioConfigNode->soundsData, *bundle);
}

void AudioService::LoadAssetBundleSoundsAsync(const Ref<AudioBundle>& bundle,
                                              Delegate<void(const Keys&)> audioAssetsLoaded) {
    if (!bundle) Log::Error("Unable to load sounds assets a from given AssetBundle.");
    if (!bundle || !CheckRunning()) return;
    bundleSounds->LoadAsync(audioConfigNode->soundsData, bundle, std::move(audioAssetsLoaded));
}

void AudioService::UnloadAssetBundleSounds(const Keys& loadedSoundsKeys) {
    // Needs no running check, since Deinitialize leaves bundleSounds and its clips in place.
    bundleSounds->Unload(loadedSoundsKeys);
}

void AudioService::SetGlobalAudioMixerGroup(Ref<AudioGroup> mixerGroup) {
    if (mixerGroup) {
        UseMixerGroup(std::move(mixerGroup));
    } else {
        Log::Warning("Unable to find specified AudioMixerGroup.");
    }
}

void AudioService::ResetOutputAudioMixerGroup() {
    // Null stands for no override.
    UseMixerGroup(nullptr);
}

void AudioService::UseMixerGroup(Ref<AudioGroup> mixerGroup) {
    // Stored before the loop, because the sources are only told to update and are not handed the
    // group.
    audioMixerGroup = std::move(mixerGroup);
    for (const Ref<CoreAudioSource>& source : sources) source->UpdateMixerGroup();
}

// Built on first use, and only while the service runs, because the size comes from the
// configuration without a check. A negative size counts as 0.
Audio::AudioSourceObjectPool& AudioService::AudioSourceObjectPool() {
    if (!sourcePool) sourcePool.emplace().Populate(std::max(0, audioConfigNode->audioSourcePoolSize));
    return *sourcePool;
}

Audio::AudioPivRelObjectPool& AudioService::AudioPivRelObjectPool() {
    // Follows the same rules as the pool above, with its own size setting.
    if (!pivRelPool) pivRelPool.emplace().Populate(std::max(0, audioConfigNode->audio3DPoolSize));
    return *pivRelPool;
}

} // namespace Nembrio::Audio
