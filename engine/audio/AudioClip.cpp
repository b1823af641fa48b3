/*
 * Opens sound files and settles when their samples are decoded. FromFile reads the format at once
 * and has a worker decode clips of up to one second; for longer ones the first call of Whole
 * starts that work. Whole does not wait: it gives null until the worker is done, so its caller has
 * to ask again.
 */
#include "engine/audio/AudioClip.h"

#include "engine/audio/AudioDecoder.h"
#include "engine/base/Background.h"

namespace engine {

namespace {

// Seconds. What is longer is decoded when it first plays: most rain never falls.
constexpr float longestReadAhead = 1;

// In half the memory of what the decoder gives.
std::vector<std::int16_t> ReadWhole(AudioDecoder& decoder) {
    std::vector<float> values = decoder.Read(0, decoder.Format().length);
    std::vector<std::int16_t> samples(values.size());
    std::ranges::transform(values, samples.begin(), [](float value) {
        // 0.5 becomes 16384, and what is louder than 1 stays at 32767 instead of wrapping round.
        return std::int16_t(std::lround(std::clamp(value, -1.f, 1.f) * 32767));
    });
    return samples;
}

} // namespace

DESCRIBE(AudioClip) {
    c.Name("AudioClip").Base<Resource>();
    c.With(ReadFrom{{AudioClip::Endings.begin(), AudioClip::Endings.end()}, AudioClip::FromFile});
}

Ref<AudioClip> AudioClip::FromFile(const engine::Path& file) {
    // Shared, so that the worker's task keeps it open after this function returns.
    std::shared_ptr<AudioDecoder> decoder = AudioDecoder::Open(file);
    Ref<AudioClip> clip = Make<AudioClip>();
    clip->file = file;
    clip->format = decoder->Format();
    if (clip->Length() <= longestReadAhead)
        clip->whole = InBackground([decoder] { return ReadWhole(*decoder); });
    return clip;
}

const std::vector<std::int16_t>* AudioClip::Whole() {
    // The task copies the path and not the clip, so it does not depend on how long the clip lives.
    if (!whole) whole = InBackground([file = file] { return ReadWhole(*AudioDecoder::Open(file)); });
    return whole->IsDone() ? &whole->Value() : nullptr;
}

Answer<Ref<AudioClip>> AudioClip::LoadFile(std::string name) {
    return InBackground([name = std::move(name)] {
        std::optional<engine::Path> file = folders.FindContent(name);
        if (!file) throw std::runtime_error("There is no sound file " + name);
        return FromFile(*file);
    });
}

} // namespace engine
