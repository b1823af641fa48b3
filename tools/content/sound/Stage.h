#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace soundmaker {

using Samples = std::vector<float>;

// What an element of a source is rendered for.
struct Stage {
    double rate = 44100;  // samples per second
    size_t length = 0;    // samples
    bool loop = false;    // the end runs on into the start
    double note = 1;      // Hz of the note played, or the pitch at which the sound is mostly heard
    uint32_t channel = 0; // 0 left or the only one, 1 right
    bool stereo = false;
    uint32_t seed = 1;

    double Seconds() const { return static_cast<double>(length) / rate; }
    double Period() const { return loop ? Seconds() : 0; } // for Curve
};

// Runs a filter over the samples: step(sample, index) gives the new one. In a loop the filter has heard the
// last seconds before it begins, so that what still rings at the end is there at the start.
template <class Step>
void Process(Samples& samples, const Stage& stage, Step step, double memorySeconds = 2) {
    size_t size = samples.size();
    if (stage.loop && size > 0)
        for (size_t before = static_cast<size_t>(memorySeconds * stage.rate); before > 0; --before) {
            size_t index = size - 1 - (before - 1) % size;
            step(samples[index], index);
        }
    for (size_t i = 0; i < size; ++i) samples[i] = static_cast<float>(step(samples[i], i));
}

} // namespace soundmaker
