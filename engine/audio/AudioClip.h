#pragma once

#include "engine/base/Files.h"
#include "engine/scene/Resources.h"

namespace engine {

// What the head of a sound file says. A sample is one moment of all channels.
struct AudioFormat {
    int channels = 1; // 1 or 2
    int rate = 0;     // samples per second
    int length = 0;   // in samples
};

// A sound file: resources.Load<AudioClip>("Sounds/Cars/horn"). Loading reads only its head. A worker decodes
// a short one whole; a long one is read in pieces while it plays.
class AudioClip final : public Resource {
    DESCRIBED(AudioClip)

public:
    static constexpr std::array Endings = {".ogg", ".mp3", ".aif", ".wav", ".xm", ".mod", ".it", ".s3m"};

    // Its content decides how it is read, not its ending. Throws when it is no sound. For any thread.
    static Ref<AudioClip> FromFile(const engine::Path& file);
    // A file of the content folders, named with its ending.
    static Answer<Ref<AudioClip>> LoadFile(std::string name);

    float Length() const { return float(format.length) / float(format.rate); } // seconds
    int Samples() const { return format.length; }
    const AudioFormat& Format() const { return format; }
    bool IsStreamed() const { return Length() > longestWhole; }

private:
    friend class ClipBuffers;
    friend class ClipStream;

    static constexpr float longestWhole = 10; // seconds

    // All samples of a short one, once a worker has decoded them; the channels take turns.
    const std::vector<std::int16_t>* Whole();
    void ForgetWhole() { whole.reset(); } // who asks again has it decoded anew

    engine::Path file;
    AudioFormat format;
    std::optional<Answer<std::vector<std::int16_t>>> whole;
};

} // namespace engine
