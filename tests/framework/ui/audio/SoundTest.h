/*
 * Starts the core on a small audio configuration of its own and measures how loud the result is.
 * The constructor has to prepare the output and the sound files before the core starts; from then
 * on a test plays through Service and checks with Listen. The configuration includes keys that are
 * bound to fail, for the tests of errors.
 */
#pragma once

#include "framework/ui/audio/AudioService.h"
#include "tests/support/CoreTest.h"
#include "tests/support/Sounds.h"

namespace Nembrio::Audio {

// The core with a few sounds, all of them one steady tone, and a capture of what the player hears.
class SoundTest : public CoreTest {
protected:
    // More of the configuration may follow, beginning with a comma.
    explicit SoundTest(std::string_view moreConfig = "") {
        engine::AudioOutput::Use(engine::AudioOutput::Kind::Capture);
        engine::Sounds::Add("Test/tone.wav", Tone(0.5));
        engine::Sounds::Add("Test/song.wav", Tone(11));
        using Serialization::Json;
        auto delivered = Json::GetPropertyTreeFromJson(*Config::ConfigTools::LoadConfigText());
        // The text of config leaves its outermost brace open. Further members can so be put beside
        // "audio" before the last brace closes the whole.
        auto own = Json::GetPropertyTreeFromJson(std::string(config) + std::string(moreConfig) + "}");
        // Taken over from the delivered configuration, since the small one has no "data" section.
        own->AddPropertyTree("data", delivered->GetPropertyTree("data"));
        StartCore(Json::GetJsonFromPropertyTree(*own));
    }

    static engine::Bytes Tone(double seconds) {
        return engine::Sounds::Wav(engine::Sounds::Tone(seconds, 2), 2);
    }
    // Looked up at each call, so that a test which restarts the core does not go on using the
    // service from before.
    static AudioService& Service() { return *engine::As<AudioService>(Core::Audio()); }

    // How loud it is after this time; one tone at full volume is 1.
    float Listen(double seconds = 0.04) {
        // The time runs first and the level is taken after it, so listens add up: 0.48 and then
        // the usual 0.04 stand at 0.52 of a fade.
        RunSeconds(seconds);
        return engine::Sounds::Heard().Both();
    }

private:
    // A path without a soundSource goes without the file's ending, while StreamingAssets needs it.
    // The files of missing and lost are not created above, and horn needs a bundle that a test
    // must load first.
    static constexpr std::string_view config = R"({"audio": {
        "soundsData": [
            {"key": "beep", "pathToAudioFile": "Test/tone"},
            {"key": "soft", "pathToAudioFile": "Test/tone", "soundPlaybackData": {"defaultVolume": 0.1}},
            {"key": "hum", "pathToAudioFile": "Test/tone", "soundPlaybackData": {"loop": true}},
            {"key": "rain", "pathToAudioFile": "Test/tone", "tag": "weather",
             "soundPlaybackData": {"loop": true, "defaultVolume": 0.3}},
            {"key": "engine", "pathToAudioFile": "Test/tone", "soundPlaybackData":
             {"loop": true, "spatialBlend": 1, "minDistance": 2, "maxDistance": 20, "dopplerLevel": 0}},
            {"key": "menuBGMusic", "pathToAudioFile": "Test/song", "type": "Music",
             "soundPlaybackData": {"loop": true, "defaultVolume": 0.8}},
            {"key": "missing", "pathToAudioFile": "Test/missing"},
            {"key": "streamed", "pathToAudioFile": "Test/tone.wav", "soundSource": "StreamingAssets"},
            {"key": "lost", "pathToAudioFile": "Test/lost.wav", "soundSource": "StreamingAssets"},
            {"key": "horn", "pathToAudioFile": "Sfx/Horn.wav", "soundSource": "AssetBundle"}
        ],
        "soundGroupsData": [
            {"groupKey": "turns", "sequenceOfPlay": "PlayOneSound",
             "soundsKeys": {"keys": ["beep", "soft", "hum"]}},
            {"groupKey": "all", "sequenceOfPlay": "PlayAllSoundsOneByOne",
             "soundsKeys": {"keys": ["soft", "nobody", "missing", "streamed"]}},
            {"groupKey": "quiet", "overrideAudioSettings": true, "additionalData": {"defaultVolume": 0.2},
             "audioGroupKeys": {"audioKeys": ["beep"]}}
        ],
        "predefinedSounds": {"buttonClick": {"key": "soft"}}
    })";
};

} // namespace Nembrio::Audio
