#pragma once

#include "engine/audio/AudioBundle.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/SoundData.h"

namespace Nembrio::Audio {

// Holds the clips that came from bundles, one for each key. A batch that would bring a key twice is refused.
class AssetBundleSoundLoader final : public engine::Described {
    DESCRIBED(AssetBundleSoundLoader)

public:
    using Keys = IAudioService::Keys;

    Keys Load(const std::vector<SoundData>& soundsData, const engine::AudioBundle& bundle);
    // One batch after the other; all of it or nothing.
    void LoadAsync(const std::vector<SoundData>& soundsData, const engine::Ref<engine::AudioBundle>& bundle,
                   engine::Delegate<void(const Keys&)> soundsAssetsLoaded);
    void Unload(const Keys& keys);

    bool IsEmpty() const { return loadedAudioClips.empty(); }
    engine::Ref<engine::AudioClip> Find(const std::string& key) const;

private:
    engine::Routine LoadInTurn(std::vector<SoundData> sounds, engine::Ref<engine::AudioBundle> bundle,
                               engine::Delegate<void(const Keys&)> soundsAssetsLoaded);
    std::vector<std::string> Duplicates(const std::vector<SoundData>& sounds) const;
    Keys Keep(const std::vector<SoundData>& sounds, const std::vector<engine::Ref<engine::AudioClip>>& clips);

    std::unordered_map<std::string, engine::Ref<engine::AudioClip>> loadedAudioClips;
    bool isLoading = false;
};

} // namespace Nembrio::Audio
