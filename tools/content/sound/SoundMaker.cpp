/*
 * Makes a WAV file out of the text of a source. The root element sets up a stage, and the whole
 * tree is rendered once for each channel with the same seed, only the channel's number being
 * different. Each channel is then rid of its offset and, unless it loops, faded out. Only when all
 * channels are there can they be levelled, since one gain has to fit them all; after that they are
 * written as 16-bit samples.
 */
#include "tools/content/sound/SoundMaker.h"

#include "engine/base/Xml.h"
#include "tools/content/sound/Biquad.h"
#include "tools/content/sound/Loudness.h"
#include "tools/content/sound/Render.h"
#include "tools/content/sound/Song.h"
#include "tools/content/sound/Source.h"
#include "tools/content/sound/Waves.h"

#include <cmath>

namespace soundmaker {

namespace {

constexpr uint32_t SampleRate = 44100;
constexpr double Ceiling = 0.89;     // 1 dB below full scale
constexpr double MostLimiting = 2;   // a peak is turned down to a half at most, or it sounds crushed
constexpr double FadeSeconds = 0.01; // at the end of what doesn't loop

Stage StageOf(const engine::XmlNode& sound) {
    Stage stage;
    double pitch = Number(sound, "pitch", 1);
    const engine::XmlNode* song = sound.Child("Song");
    double seconds = Number(sound, "seconds", song ? SongSeconds(*song) : 1);
    // The filters and times of the elements go by the rate at which the game plays the samples,
    // while the length counts those of the file: a pitch of 2 gives a rate of 88200, but still
    // 44100 samples for each of the `seconds`.
    stage.rate = SampleRate * pitch;
    stage.length = static_cast<size_t>(seconds * SampleRate + 0.5);
    stage.loop = Flag(sound, "loop");
    stage.stereo = Flag(sound, "stereo");
    stage.note = pitch;
    stage.seed = static_cast<uint32_t>(Number(sound, "seed", 1));
    // Later steps divide by the length or count blocks of it, so none of them may see 0.
    if (stage.length == 0) throw SourceError(sound, "it lasts no time");
    return stage;
}

void RemoveOffset(Samples& samples, const Stage& stage) {
    Biquad filter;
    filter.Set(FilterKind::High, 20, stage.rate, 0.707);
    Process(samples, stage, [&](double sample, size_t) { return filter.Step(sample); });
}

// Has to follow RemoveOffset, as a filter run afterwards could move the last sample away from 0
// again.
void FadeOut(Samples& samples, const Stage& stage) {
    size_t fading = std::min(static_cast<size_t>(FadeSeconds * stage.rate), samples.size());
    for (size_t i = 0; i < fading; ++i)
        samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fading);
}

void Level(std::vector<Samples>& channels, const Stage& stage, double decibels) {
    double peak = 0;
    for (const Samples& samples : channels)
        for (float sample : samples) peak = std::max<double>(peak, std::abs(sample));
    // Silence has no power to divide by.
    if (peak == 0) return;
    double gain = GainOfDecibels(decibels) / std::sqrt(HeardPower(channels, stage));
    // Lets no peak pass 1.78 before the limiter, so a short click may stay below the wanted
    // loudness: with a peak of 0.5 the gain is at most 3.56.
    gain = std::min(gain, MostLimiting * Ceiling / peak);
    for (Samples& samples : channels)
        for (float& sample : samples) sample *= static_cast<float>(gain);
    Limit(channels, stage.loop, Ceiling);
}

engine::Bytes WaveFile(const std::vector<Samples>& channels) {
    auto count = static_cast<uint16_t>(channels.size());
    auto frameSize = static_cast<uint16_t>(2 * count);
    auto dataSize = static_cast<uint32_t>(channels[0].size() * frameSize);
    engine::ByteWriter file;
    file.WriteBytes(engine::AsBytes("RIFF"));
    // Counts what follows this number: the 44 bytes of the header without the first 8, and the
    // samples.
    file.Write<uint32_t>(36 + dataSize);
    file.WriteBytes(engine::AsBytes("WAVEfmt "));
    file.Write<uint32_t>(16); // size of the format
    file.Write<uint16_t>(1);  // whole numbers
    file.Write<uint16_t>(count);
    file.Write<uint32_t>(SampleRate);
    file.Write<uint32_t>(SampleRate * frameSize);
    file.Write<uint16_t>(frameSize);
    file.Write<uint16_t>(16); // bits per sample
    file.WriteBytes(engine::AsBytes("data"));
    file.Write<uint32_t>(dataSize);
    file.bytes.reserve(file.bytes.size() + dataSize);
    // The channels take turns sample by sample. Limit has kept them within 0.89, so the products
    // fit into 16 bits.
    for (size_t i = 0; i < channels[0].size(); ++i)
        for (const Samples& samples : channels)
            file.Write(static_cast<int16_t>(std::floor(samples[i] * 32767.0 + 0.5)));
    return std::move(file.bytes);
}

} // namespace

engine::Bytes MakeWaveFile(std::string_view source) {
    engine::XmlNode document = engine::XmlNode::Read(source);
    const engine::XmlNode* sound = document.Root();
    if (!sound || sound->name != "Sound") throw SourceError("a source holds one Sound");
    CheckAttributes(*sound, "seconds loop stereo loudness pitch seed");

    Stage stage = StageOf(*sound);
    std::vector<Samples> channels;
    for (stage.channel = 0; stage.channel < (stage.stereo ? 2u : 1u); ++stage.channel) {
        // The root's children are rendered directly, so the root itself isn't brought to a peak or
        // shaped as they are.
        Samples& samples = channels.emplace_back(RenderChildren(*sound, stage));
        RemoveOffset(samples, stage);
        if (!stage.loop) FadeOut(samples, stage);
    }
    Level(channels, stage, Number(*sound, "loudness", -18));
    return WaveFile(channels);
}

} // namespace soundmaker
