#pragma once

#include "engine/audio/AudioClip.h"

namespace engine {

// Reads the samples of one sound file: a recording, or a tracker's module. For one thread at a time.
class AudioDecoder {
public:
    // Throws when the file holds no sound.
    static std::unique_ptr<AudioDecoder> Open(const Path& file);
    virtual ~AudioDecoder() = default;

    const AudioFormat& Format() const { return format; }
    // Always as many as asked for: what a damaged file lacks is silence. The channels take turns.
    std::vector<float> Read(int from, int count);

protected:
    virtual bool Seek(int sample) = 0;
    virtual void ReadOn(float* values, int count) = 0;

    AudioFormat format;

private:
    int next = 0;
};

// Makes samples play backwards; the channels keep their sides.
template <class Value>
void Reverse(std::vector<Value>& values, int channels) {
    std::ranges::reverse(values);
    for (std::size_t i = 0; channels == 2 && i < values.size(); i += 2) std::swap(values[i], values[i + 1]);
}

} // namespace engine
