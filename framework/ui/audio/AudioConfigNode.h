#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/ui/audio/PredefinedSounds.h"
#include "framework/ui/audio/SoundData.h"

namespace Nembrio::Audio {

struct SoundTypeVolume {
    SoundType type = SoundType::Sfx;
    float volume = 0;
};

// All sounds that can be played by key. A feature adds its own in a *.extend.json file.
class AudioConfigNode final : public Config::ConfigNode {
    DESCRIBED(AudioConfigNode)

public:
    static constexpr const char* ConfigKey = "audio";
    std::string Key() const override { return ConfigKey; }

    int audio3DPoolSize = 5;
    int audioSourcePoolSize = 5;
    float defaultMasterVolume = 1;
    std::vector<SoundTypeVolume> defaultSoundsTypesVolumes = {
        {SoundType::Sfx, 1}, {SoundType::Music, 1}, {SoundType::Voice, 1}};
    bool disableDataServiceWarning = false; // nothing reads it
    int maximumFadeStepInFrames = 3;        // so that a long frame does not skip a mute's fade
    std::string masterVolumeConfigurationKey = "masterVolume";
    std::string musicVolumeConfigurationKey = "musicVolume";
    PredefinedSounds predefinedSounds;
    std::string sfxVolumeConfigurationKey = "sfxVolume";
    std::vector<SoundGroupData> soundGroupsData;
    std::vector<SoundData> soundsData;
    std::string voiceVolumeConfigurationKey = "voiceVolume";

    float DefaultVolume(SoundType type) const;
    // The members of the group with this key, or else the sounds with it. What is missing is logged. A group
    // hands its settings down to its members, and they keep them.
    std::vector<SoundData> Resolve(std::string_view key);

private:
    std::vector<SoundData> MembersOf(const SoundGroupData& group);
};

} // namespace Nembrio::Audio
