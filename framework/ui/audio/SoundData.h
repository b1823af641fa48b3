#pragma once

#include "engine/audio/AudioSource.h"
#include "framework/ui/audio/SoundType.h"

namespace Nembrio::Audio {

// Which of the sounds of one key are played. PlayOneSound takes the next one each time.
enum class SequenceOfPlay {
    PlayOneRandomSound,
    PlayAllSoundsRandomlyOneByOne,
    PlayOneSound,
    PlayAllSoundsOneByOne
};

// Where the file of a sound is.
namespace SoundSource {
constexpr std::string_view Resources = "Resources";             // in the content, named without ending
constexpr std::string_view StreamingAssets = "StreamingAssets"; // the same with its ending, loaded meanwhile
constexpr std::string_view AssetBundle = "AssetBundle";         // below "assets/" in a bundle that was loaded
} // namespace SoundSource

// What the engine's source is set to; see engine::AudioSource.
struct SoundPlaybackData {
    bool bypassEffects = false;
    bool bypassListenerEffects = false;
    bool bypassReverbZones = false;
    float defaultPitch = 1;
    float defaultVolume = 1;
    float dopplerLevel = 1;
    bool loop = false;
    int maxDistance = 500; // metres
    int minDistance = 0;
    int priority = 128;
    float reverbZoneMix = 1;
    engine::RollOff roloffMode = engine::RollOff::Logarithmic;
    float spatialBlend = 0;
    int spread = 0;
    float stereoPan = 0;

    void ApplyTo(engine::AudioSource& source) const; // all but the volume
};

// One file that can be played. Several may share a key; the first one's order of play then counts.
struct SoundData {
    std::string key;
    std::string pathToAudioFile;
    SequenceOfPlay sequenceOfPlay = SequenceOfPlay::PlayOneSound;
    SoundPlaybackData soundPlaybackData;
    std::string soundSource{SoundSource::Resources};
    std::string tag;
    SoundType type = SoundType::Sfx;
};

struct SoundGroupSoundsKeys {
    std::vector<std::string> keys;
};

// Several sounds under a key of their own.
struct SoundGroupData {
    std::string groupKey;
    bool overridePlaybackDataForSounds = false;
    SequenceOfPlay sequenceOfPlay = SequenceOfPlay::PlayOneRandomSound;
    SoundPlaybackData soundPlaybackData;
    SoundGroupSoundsKeys soundsKeys;
};

} // namespace Nembrio::Audio
