/*
 * Tests the sound maker in two ways: small sources are rendered in memory to pin the exact bytes
 * and the texts of errors, and the made wave files of the delivered sources are measured. Wave
 * splits a file into samples by channel, from which the helpers take loudness, peak and the
 * smoothness of a loop's seam. Sources are found from the working directory but made files beside
 * the running program, so the content must have been built before.
 */
#include "tools/content/sound/SoundMaker.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Xml.h"

#include <gtest/gtest.h>

namespace engine {

namespace {

constexpr int SampleRate = 44100;

struct Wave {
    int channels = 0;
    std::vector<std::vector<double>> samples; // by channel, -1 to 1

    // Reads a plain RIFF header of 44 bytes by position: channels at byte 22, the rate at 24, the
    // size of the data at 40. Any further chunk would break the comparison with the file's length.
    explicit Wave(ByteView file) {
        ByteReader reader(file);
        reader.Skip(22);
        channels = reader.Read<uint16_t>();
        EXPECT_EQ(reader.Read<uint32_t>(), uint32_t{SampleRate});
        reader.Skip(12);
        auto size = reader.Read<uint32_t>();
        EXPECT_EQ(size + 44, file.size());
        samples.resize(channels);
        for (uint32_t i = 0; i < size / 2; ++i)
            samples[i % channels].push_back(reader.Read<int16_t>() / 32768.0);
    }
};

// The tiny addition keeps silence finite, at -120 dB. A power of 0.01 gives -20 dB.
double Decibels(double power) {
    return 10 * std::log10(power + 1e-12);
}

double Peak(const std::vector<double>& samples) {
    double peak = 0;
    for (double sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

// The power of the loudest stretch of so many samples.
double LoudestPower(const Wave& wave, size_t window) {
    // A running sum: each sample enters once and leaves again window samples later. The power of
    // all channels is added up, so equal signals on two channels count 3 dB more than one.
    double sum = 0, loudest = 0;
    for (size_t i = 0; i < wave.samples[0].size(); ++i)
        for (const std::vector<double>& samples : wave.samples) {
            sum += samples[i] * samples[i];
            if (i >= window) sum -= samples[i - window] * samples[i - window];
            loudest = std::max(loudest, sum);
        }
    // A sound shorter than the window is still divided by the whole of it. A steady 0.5 for 0.1 s
    // sums to 4410 * 0.25 = 1102.5, and over 17640 samples gives 0.0625, or -12 dB.
    return loudest / static_cast<double>(window);
}

// The sharpest corner in the wave from there on, across the seam of a loop.
double LargestBend(const std::vector<double>& samples, size_t first, size_t count) {
    double largest = 0;
    size_t size = samples.size();
    // The bend is the second difference of three neighbours: 0 on a straight slope such as 0, 0.1,
    // 0.2, but 2 for 0, 1, 0. The indices wrap round, so the last two corners reach into the
    // start.
    for (size_t i = first; i < first + count; ++i)
        largest = std::max(
            largest, std::abs(samples[i % size] - 2 * samples[(i + 1) % size] + samples[(i + 2) % size]));
    return largest;
}

std::vector<Path> Sources() {
    std::vector<Path> sources;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("tools/content/sources/Sounds"))
        if (entry.path().extension() == ".xml") sources.push_back(entry.path());
    return sources;
}

Path MadeFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
}

} // namespace

// Whoever changes the arithmetic on purpose takes over the new number; another machine must not need one.
TEST(SoundMaker, GivesTheSameBytesOnEveryMachine) {
    const char* source = R"(<Sound seconds="0.5" loop="true" stereo="true">
        <Room seconds="0.2"><Drive><String frequency="90" closed="true"><Pulses rate="40" scatter="0.2" spread="0.3"/>
        </String></Drive></Room>
        <Sway><Filter kind="band" frequency="0:400 0.2:900"><Noise colour="pink"/></Filter></Sway>
        <Ring modes="700:0.1:1"><Tone wave="saw" copies="3" vibrato="5 0.01"><Tone frequency="3x"/></Tone></Ring>
    </Sound>)";
    Bytes first = soundmaker::MakeWaveFile(source);
    // A second run in the same process must not differ, so nothing may carry over from call to
    // call.
    EXPECT_EQ(first, soundmaker::MakeWaveFile(source));
    EXPECT_EQ(Md5(first), "950b251cc1b135fe25950b7f266cdfdd");
}

TEST(SoundMaker, TellsWhatIsWrongWithASource) {
    struct {
        const char* source;
        const char* reason;
    } cases[] = {
        {"<Sounds/>", "one Sound"},
        {"<Sound>\n<Tune/></Sound>", "line 2, Tune"},
        {"<Sound><Tone frequenzy='1'/></Sound>", "frequenzy"},
        {"<Sound>\n<Tone frequency='high'/></Sound>", "line 2, Tone: 'high'"},
        {"<Sound><Tone level='1:0 0.5:1'/></Sound>", "must rise"},
        {"<Sound><Song order='A'/></Sound>", "Section 'A'"},
        {"<Sound><Song order='A'><Section name='A' chords='H'/></Song></Sound>", "'H'"},
        {"<Sound><Song order='A'><Section name='A'><Part voice='Oboe'>x</Part></Section></Song></Sound>",
         "'Oboe'"},
    };
    for (auto& [source, reason] : cases) {
        try {
            soundmaker::MakeWaveFile(source);
            ADD_FAILURE() << source;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(reason), std::string::npos) << error.what();
        }
    }
}

TEST(Sounds, AreEvenlyLoudNeverClipAndLoopWithoutAClick) {
    constexpr size_t Window = SampleRate * 2 / 5;
    constexpr size_t Around = SampleRate / 30; // of a seam, which must not stand out there
    std::vector<Path> sources = Sources();
    // With no sources the loop would pass without checking anything.
    ASSERT_FALSE(sources.empty());
    for (const Path& source : sources) {
        SCOPED_TRACE(source.string());
        XmlNode document = XmlNode::Read(ReadText(source).value());
        const XmlNode& sound = *document.Root();
        Path made =
            MadeFolder() / source.lexically_relative("tools/content/sources").replace_extension(".wav");
        Wave wave(ReadBytes(made).value());

        const std::string* loudness = sound.Attribute("loudness");
        double wanted = loudness ? std::stod(*loudness) : -18;
        double loudest = Decibels(LoudestPower(wave, Window));
        // The range is lopsided: at the default of -18 dB the loudest 0.4 s may lie between -25
        // and -10 dB.
        EXPECT_LT(loudest, wanted + 8);
        EXPECT_GT(loudest, wanted - 7);
        for (const std::vector<double>& samples : wave.samples) {
            EXPECT_LE(Peak(samples), 0.9);
            EXPECT_GE(Peak(samples), 0.1);
            if (sound.Attribute("loop")) {
                size_t size = samples.size();
                // The seam is the two corners from size - 2 on. It is compared with the stretches
                // right after and right before it; the second stops two corners short, so that the
                // seam is not measured against itself.
                double around = std::max(LargestBend(samples, 0, Around),
                                         LargestBend(samples, size - Around, Around - 2));
                EXPECT_LE(LargestBend(samples, size - 2, 2), around);
            } else {
                // A sound that does not loop must have died away at its end: 0.001 is about 33 of
                // 32768 steps.
                EXPECT_LE(std::abs(samples.back()), 0.001);
            }
        }
    }
}

TEST(Sounds, OfTheConfigurationAreAllMade) {
    JsonValue audio = JsonValue::Read(ReadText("content/Core/config/audio.json").value())["audio"];
    std::set<std::string> keys;
    std::set<std::pair<std::string, std::string>> sounds; // those of one key take turns
    for (const JsonValue& sound : audio["soundsData"].Items()) {
        std::string path = sound["pathToAudioFile"].Text();
        EXPECT_TRUE(Exists(MadeFolder() / (path + ".wav"))) << path;
        keys.insert(sound["key"].Text());
        EXPECT_TRUE(sounds.insert({sound["key"].Text(), path}).second) << path;
    }
    EXPECT_TRUE(keys.contains(audio["predefinedSounds"]["buttonClick"]["key"].Text()));
}

} // namespace engine
