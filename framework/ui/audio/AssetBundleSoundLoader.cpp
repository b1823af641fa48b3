/*
 * Matches configured sounds with the assets in a bundle, loads their clips and keeps them by sound
 * key until they are unloaded. Load does this at once; LoadAsync does it in a routine that takes
 * one clip at a time and holds back further batches through isLoading. Both refuse a whole batch
 * if a key would come twice, and both store through Keep. The keys they hand out are what Unload
 * expects back.
 */
#include "framework/ui/audio/AssetBundleSoundLoader.h"

#include "engine/base/Culture.h"
#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/audio/SupportedSoundFileTypes.h"

namespace Nembrio::Audio {

using namespace engine;

namespace {

std::string GetPathInAssetBundle(const SoundData& sound) {
    return "assets/" + sound.pathToAudioFile;
}

// Walks the bundle's names and picks the configured sounds whose lowered path equals the name:
// "Sfx/Click.wav" matches "assets/sfx/click.wav". Two sounds with different keys may share one
// file, and both are then provided.
std::vector<SoundData> ProvidedBy(const AudioBundle& bundle, const std::vector<SoundData>& soundsData) {
    using namespace SupportedSoundFileTypes;
    std::vector<SoundData> provided;
    for (const std::string& name : bundle.Names()) {
        if (GetAudioType(name) == FileType::Unknown) continue;
        std::ranges::copy_if(soundsData, std::back_inserter(provided), [&](const SoundData& sound) {
            return sound.soundSource == SoundSource::AssetBundle &&
                   Culture::Invariant().Lower(GetPathInAssetBundle(sound)) == name;
        });
    }
    return provided;
}

} // namespace

DESCRIBE(AssetBundleSoundLoader) {}

// An empty optional means refused. A bundle without configured sounds gives a present but empty
// list instead.
AssetBundleSoundLoader::Keys AssetBundleSoundLoader::Load(const std::vector<SoundData>& soundsData,
                                                          const AudioBundle& bundle) {
    std::vector<SoundData> sounds = ProvidedBy(bundle, soundsData);
    if (std::vector<std::string> duplicates = Duplicates(sounds); !duplicates.empty()) {
        Log::ErrorFormat("You are trying to load sound(s) that are already loaded. Please check your "
                         "configuration. Duplicated keys: {0}.",
                         Join(duplicates, ", "));
        return std::nullopt;
    }
    std::vector<Ref<AudioClip>> clips;
    for (const SoundData& sound : sounds) clips.push_back(bundle.Load(GetPathInAssetBundle(sound)));
    return Keep(sounds, clips);
}

void AssetBundleSoundLoader::LoadAsync(const std::vector<SoundData>& soundsData,
                                       const Ref<AudioBundle>& bundle,
                                       Delegate<void(const Keys&)> soundsAssetsLoaded) {
    // The matching is done right away, so later changes to the configuration do not touch a
    // waiting batch.
    Start(LoadInTurn(ProvidedBy(*bundle, soundsData), bundle, std::move(soundsAssetsLoaded)));
}

Routine AssetBundleSoundLoader::LoadInTurn(std::vector<SoundData> sounds, Ref<AudioBundle> bundle,
                                           Delegate<void(const Keys&)> soundsAssetsLoaded) {
    while (isLoading) co_await EndOfFrame();
    // Set before the first wait for a clip, so that other batches resuming meanwhile keep waiting.
    isLoading = true;
    std::vector<Ref<AudioClip>> clips;
    for (const SoundData& sound : sounds) {
        Answer<Ref<AudioClip>> coming = bundle->LoadLater(GetPathInAssetBundle(sound));
        Ref<AudioClip> clip = co_await coming;
        // A clip that fails to load is left out, which makes the counts differ below and drops the
        // whole batch.
        if (clip) clips.push_back(clip);
    }
    isLoading = false;

    Keys keys;
    // Checked after the loading, because Load or an earlier batch may have stored the same keys
    // while this one waited.
    if (std::vector<std::string> duplicates = Duplicates(sounds); !duplicates.empty()) {
        Log::ErrorFormat("You are trying to load already loaded sound(s). Please check your configuration. "
                         "Duplicated keys: '{0}'",
                         Join(duplicates, ", "));
    } else if (clips.size() == sounds.size()) {
        keys = Keep(sounds, clips);
    }
    // Runs after a refusal too, with keys still empty, so the receiver has to test them.
    if (soundsAssetsLoaded) soundsAssetsLoaded(keys);
}

void AssetBundleSoundLoader::Unload(const Keys& keys) {
    if (!keys) {
        Log::Warning("List of keys of sounds assets to unload is empty.");
        return;
    }
    std::size_t unloaded = 0;
    // Unknown keys are passed over; the warning comes only if not one was found.
    for (const std::string& key : *keys) unloaded += loadedAudioClips.erase(key);
    if (unloaded == 0) Log::Warning("No sounds to unload!");
}

Ref<AudioClip> AssetBundleSoundLoader::Find(const std::string& key) const {
    auto found = loadedAudioClips.find(key);
    return found == loadedAudioClips.end() ? nullptr : found->second;
}

// Reports keys that are already held or repeated within the batch: a, a, b with b loaded gives a,
// b. The set holds views into sounds, so the loop must go by reference.
std::vector<std::string> AssetBundleSoundLoader::Duplicates(const std::vector<SoundData>& sounds) const {
    std::vector<std::string> duplicates;
    std::unordered_set<std::string_view> seen;
    for (const SoundData& sound : sounds) {
        if (loadedAudioClips.contains(sound.key) || !seen.insert(sound.key).second)
            duplicates.push_back(sound.key);
    }
    return duplicates;
}

// Pairs sounds and clips by position, so both lists need the same length and order.
AssetBundleSoundLoader::Keys AssetBundleSoundLoader::Keep(const std::vector<SoundData>& sounds,
                                                          const std::vector<Ref<AudioClip>>& clips) {
    std::vector<std::string> keys;
    for (std::size_t i = 0; i < sounds.size(); ++i) {
        loadedAudioClips[sounds[i].key] = clips[i];
        keys.push_back(sounds[i].key);
    }
    return keys;
}

} // namespace Nembrio::Audio
