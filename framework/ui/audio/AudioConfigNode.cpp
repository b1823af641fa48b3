/*
 * Describes the audio configuration and turns a key into the sounds to play. Resolve looks for a
 * group first and for single sounds second, and logs a key that yields nothing. For a group,
 * MembersOf collects the members and writes the group's settings into them, where AudioService
 * later reads the order of play.
 */
#include "framework/ui/audio/AudioConfigNode.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Audio {

namespace {

void LogMissing(std::string_view key) {
    Log::ErrorFormat("There is no sound with a key: '{0}' in the Audio Config Node.", key);
}

} // namespace

DESCRIBE(SoundTypeVolume) {
    c.Formerly("Nembrio.Audio.AudioTypesVolume");
    c.FIELD(type).FIELD(volume);
}
DESCRIBE(AudioConfigNode) {
    c.Base<Config::ConfigNode>();
    c.FIELD(audio3DPoolSize).FIELD(audioSourcePoolSize).FIELD(defaultMasterVolume);
    c.FIELD(defaultSoundsTypesVolumes).Formerly("defaultAudioTypesVolumes");
    c.FIELD(disableDataServiceWarning).FIELD(maximumFadeStepInFrames);
    c.FIELD(masterVolumeConfigurationKey).FIELD(musicVolumeConfigurationKey);
    c.FIELD(predefinedSounds).FIELD(sfxVolumeConfigurationKey);
    c.FIELD(soundGroupsData).Formerly("audioGroupKeysData");
    c.FIELD(soundsData).Formerly("audioData");
    c.FIELD(voiceVolumeConfigurationKey);
}

// A type that is not listed plays at full volume, 1.
float AudioConfigNode::DefaultVolume(SoundType type) const {
    auto found = std::ranges::find(defaultSoundsTypesVolumes, type, &SoundTypeVolume::type);
    return found == defaultSoundsTypesVolumes.end() ? 1 : found->volume;
}

std::vector<SoundData> AudioConfigNode::Resolve(std::string_view key) {
    std::vector<SoundData> sounds;
    // A group hides a sound that has the same key.
    auto group = std::ranges::find(soundGroupsData, key, &SoundGroupData::groupKey);
    if (group != soundGroupsData.end()) {
        sounds = MembersOf(*group);
    } else {
        std::ranges::copy_if(soundsData, std::back_inserter(sounds),
                             [key](const SoundData& sound) { return sound.key == key; });
    }
    if (sounds.empty()) LogMissing(key);
    return sounds;
}

// Changes soundsData itself, not just the copies returned, so a member played later by its own key
// keeps the group's settings, and a member of two groups has those of the one resolved last.
// Members a, x, b with x unknown give a, b and one error.
std::vector<SoundData> AudioConfigNode::MembersOf(const SoundGroupData& group) {
    std::vector<SoundData> members;
    for (const std::string& key : group.soundsKeys.keys) {
        auto member = std::ranges::find(soundsData, key, &SoundData::key);
        if (member == soundsData.end()) {
            LogMissing(key);
            continue;
        }
        if (group.overridePlaybackDataForSounds) member->soundPlaybackData = group.soundPlaybackData;
        // Handed down even without the override flag, since the order of play is read from the
        // first sound of the list.
        member->sequenceOfPlay = group.sequenceOfPlay;
        members.push_back(*member);
    }
    return members;
}

} // namespace Nembrio::Audio
