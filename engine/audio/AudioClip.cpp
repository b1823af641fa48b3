#include "engine/audio/AudioClip.h"

#include "engine/audio/AudioDecoder.h"
#include "engine/base/Background.h"

namespace engine {

namespace {

constexpr float longestWhole = 10; // seconds

} // namespace

DESCRIBE(AudioClip) {
    c.Name("AudioClip").Base<Resource>();
    c.With(ReadFrom{{AudioClip::Endings.begin(), AudioClip::Endings.end()}, AudioClip::FromFile});
}

Ref<AudioClip> AudioClip::FromFile(const engine::Path& file) {
    std::shared_ptr<AudioDecoder> decoder = AudioDecoder::Open(file);
    Ref<AudioClip> clip = Make<AudioClip>();
    clip->file = file;
    clip->format = decoder->Format();
    if (clip->Length() <= longestWhole) {
        clip->whole = InBackground([decoder] { return decoder->Read(0, decoder->Format().length); });
    }
    return clip;
}

Answer<Ref<AudioClip>> AudioClip::LoadFile(std::string name) {
    return InBackground([name = std::move(name)] {
        std::optional<engine::Path> file = folders.FindContent(name);
        if (!file) throw std::runtime_error("There is no sound file " + name);
        return FromFile(*file);
    });
}

} // namespace engine
