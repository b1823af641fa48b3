/*
 * Builds sound files of several kinds, puts them where the engine looks for sounds and checks what
 * loading makes of them. The bytes go from Recording or a Module through Sounds::Add into a clip,
 * which a source then plays into the capture that Listen measures. Files that cannot be loaded, a
 * file deleted during play, and bundles read from a folder or an archive are tested as well.
 */
#include "engine/audio/AudioBundle.h"
#include "engine/base/Base64.h"
#include "engine/base/Text.h"
#include "tests/engine/audio/AudioTest.h"

#include <sndfile.h>

namespace engine {
namespace {

// Encodes one second of mono tone by way of a real file, since sf_open wants a path. sf_close must
// come before ReadBytes, because it writes out what is buffered and completes the header.
Bytes Recording(int format) {
    Path file = folders.data / "recording";
    MakeFolder(folders.data);
    SF_INFO info = {0, Sounds::Rate, 1, format, 0, 0};
    SNDFILE* writer = sf_open(file.c_str(), SFM_WRITE, &info);
    std::vector<float> tone = Sounds::Tone(1);
    sf_write_float(writer, tone.data(), sf_count_t(tone.size()));
    sf_close(writer);
    return *ReadBytes(file);
}

// Zeros but for the given places. All modules here play one note of a looping square wave of 32 bytes.
class Module {
public:
    explicit Module(std::size_t size) : bytes(size) {}

    // Copies without growing bytes, so place plus the length must stay within the size given at
    // construction.
    Module& At(std::size_t place, std::string_view text) {
        std::ranges::copy(text, bytes.begin() + place);
        return *this;
    }
    Module& At(std::size_t place, std::initializer_list<std::uint8_t> values) {
        std::ranges::copy(values, bytes.begin() + place);
        return *this;
    }
    // Sets the first 16 of the last 32 bytes to 0x60 and leaves the other 16 at zero, which makes
    // one period of the square wave.
    Bytes WithWave() { return At(bytes.size() - 32, std::string(16, '\x60')).bytes; }

    Bytes bytes;
};

Bytes Mod() {
    Module file(2140);
    file.At(42, {0, 16, 0, 64, 0, 0, 0, 16}).At(950, {1}).At(1080, "M.K.");
    return file.At(1084, {1, 0xAC, 0x10, 0}).WithWave();
}

Bytes S3m() {
    Module file(304);
    file.At(28, {0x1A, 16, 0, 0, 2, 0, 1, 0, 1, 0, 0, 0, 0x20, 0x13, 1, 0})
        .At(44, "SCRM")
        .At(48, {64, 6, 125, 48});
    file.At(96, {0, 255, 7, 0, 12, 0});
    file.At(112, {1}).At(126, {17, 0, 32}).At(136, {32, 0, 0, 0, 64, 0, 0, 1, 0xAB, 0x20}).At(188, "SCRS");
    return file.At(192, {69, 0, 0x20, 0x40, 1}).WithWave();
}

Bytes Xm() {
    Module file(685);
    file.At(0, "Extended Module: ").At(37, {0x1A});
    file.At(58, {4, 1, 20, 1, 0, 0, 1, 0, 0, 0, 1, 0, 1, 0, 1, 0, 1, 0, 6, 0, 125});
    file.At(336, {9, 0, 0, 0, 0, 64, 0, 5, 0, 49, 1});
    file.At(350, {7, 1}).At(377, {1, 0, 40});
    file.At(613, {32, 0, 0, 0, 0, 0, 0, 0, 32, 0, 0, 0, 64, 0, 1, 128});
    // WithWave does not fit here: 0x60 lifts the level for 16 bytes, then 0xA0 brings the 8-bit
    // sum to 0x100, which wraps back to 0.
    return file.At(653, {0x60}).At(669, {0xA0}).bytes; // differences
}

Bytes It() {
    Module file(336);
    file.At(0, "IMPM").At(32, {2, 0, 0, 0, 1, 0, 1, 0, 0x14, 2, 0x14, 2, 0, 0, 0, 0, 128, 48, 6, 125});
    file.At(64, {32}).At(128, {64}).At(192, {0, 255, 202, 0, 0, 0, 26, 1});
    file.At(202, "IMPS").At(219, {64, 0x11, 64}).At(248, {1, 32, 32}).At(258, {32, 0, 0, 0, 0xAB, 0x20});
    return file.At(274, {48, 1}).At(282, {5, 0, 64, 0, 0, 0, 0, 0, 0x81, 3, 60, 1}).WithWave();
}

TEST_F(AudioTest, AllEightKindsPlayFromAPathWithoutEnding) {
    struct Case {
        std::string name;
        Bytes bytes;
        float seconds;
    };
    // The last entry holds module bytes under an mp3 name, so the kind has to be found from the
    // content and not from the ending.
    Case cases[] = {
        {"a.ogg", Recording(SF_FORMAT_OGG | SF_FORMAT_VORBIS), 1},
        {"b.mp3", Recording(SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III), 1},
        {"c.wav", Recording(SF_FORMAT_WAV | SF_FORMAT_PCM_24), 1},
        {"d.aif", Recording(SF_FORMAT_AIFF | SF_FORMAT_PCM_16), 1},
        {"e.xm", Xm(), 7.68f},
        {"f.mod", Mod(), 7.68f},
        {"g.it", It(), 7.68f},
        {"h.s3m", S3m(), 7.68f},
        {"moduleCalled.mp3", Mod(), 7.68f},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        Sounds::Add("Kinds/" + one.name, one.bytes);
        // stem() drops the ending, so "Kinds/a" must find a.ogg; the stems have to stay unique for
        // that.
        Ref<AudioClip> clip = resources.Load<AudioClip>("Kinds/" + Path(one.name).stem().string());
        ASSERT_TRUE(clip);
        EXPECT_NEAR(clip->Length(), one.seconds, 0.06);
        Handle<AudioSource> source = Play(clip);
        RunSeconds(0.2);
        EXPECT_GT(Listen().Both(), 0.02);
        source->Stop();
    }
    EXPECT_EQ(resources.LoadAll<AudioClip>("Kinds").size(), std::size(cases));
}

TEST_F(AudioTest, AFileThatIsNoSoundSaysWhy) {
    Sounds::Add("text.wav", AsBytes("no sound"));
    Sounds::Add("empty.wav", Sounds::Wav({}));
    for (std::string name : {"text.wav", "empty.wav", "missing.wav", "../sounds/text.wav"}) {
        Answer<Ref<AudioClip>> clip = AudioClip::LoadFile(name);
        // Loading answers later, so frames run until it is done. The reason must repeat the name
        // as it was asked for.
        RunUntil([&] { return clip.IsDone(); });
        EXPECT_NE(clip.Reason().find(name), std::string::npos) << clip.Reason();
    }
}

TEST_F(AudioTest, ALongClipWhoseFileIsGoneStillEndsOnTime) {
    Path file = Sounds::Add("song.wav", Sounds::Wav(Sounds::Tone(11)));
    Handle<AudioSource> song = Play(AudioClip::FromFile(file));
    Delete(file);
    // The end has to come from the known length, since the file can no longer tell it: still
    // playing at 10.9 s, over at 11.1 s.
    RunSeconds(10.9);
    EXPECT_TRUE(song->IsPlaying());
    RunSeconds(0.2);
    EXPECT_FALSE(song->IsPlaying());
}

TEST_F(AudioTest, ABundleIsAFolderOrAnArchive) {
    Path horn = Sounds::Add("Bundle/Assets/Horn.wav", Sounds::Wav(std::vector<float>(100)));
    Sounds::Add("Bundle/readme.txt", AsBytes("hello"));
    // The same two files, one of them packed.
    Bytes archive = *FromBase64(
        "UEsDBBQAAAAIAAAAIQB/rsJuLAAAAPQAAAAPAAAAQXNzZXRzL0hvcm4ud2F2C/J0c3vDwMAQ7hjmmpZboiAAZDMCocsaBoaO"
        "CEYGJgYBhpTEksQTDMMHAABQSwMEFAAAAAAAAAAhAIamEDYFAAAABQAAAAoAAAByZWFkbWUudHh0aGVsbG9QSwECFAMUAAAA"
        "CAAAACEAf67CbiwAAAD0AAAADwAAAAAAAAAAAAAAgAEAAAAAQXNzZXRzL0hvcm4ud2F2UEsBAhQDFAAAAAAAAAAhAIamEDYF"
        "AAAABQAAAAoAAAAAAAAAAAAAAIABWQAAAHJlYWRtZS50eHRQSwUGAAAAAAIAAgB1AAAAhgAAAAAA");
    for (const Path& path : {horn.parent_path().parent_path(), Sounds::Add("bundle.zip", archive)}) {
        Ref<AudioBundle> bundle = AudioBundle::Open(path);
        EXPECT_EQ(bundle->Names(), (std::vector<std::string>{"assets/horn.wav", "readme.txt"}));
        EXPECT_EQ(bundle->Load("assets/HORN.wav")->Samples(), 100);
        EXPECT_FALSE(bundle->Load("readme.txt"));
    }

    // Both names have ten characters, so the lengths and offsets stored in the archive stay right
    // and only the climbing path is left for Open to refuse.
    std::string escaping = Replace(AsText(archive), "readme.txt", "../../a.sh");
    EXPECT_THROW(AudioBundle::Open(Sounds::Add("bad.zip", AsBytes(escaping))), std::runtime_error);
    // A single flipped bit has to be noticed by Open itself, before any Load.
    archive[60] ^= 1;
    EXPECT_THROW(AudioBundle::Open(Sounds::Add("bad.zip", archive)), std::runtime_error);
}

} // namespace
} // namespace engine
