/*
 * Turns sound files into float samples through two libraries, libsndfile for recordings and
 * libopenmpt for tracker modules. Open tries them in that order and takes a rate of 0 as the sign
 * that the first could not read the file. Read is the way to the samples: it calls Seek only when
 * the wanted place is not where the last read ended, and then ReadOn.
 */
#include "engine/audio/AudioDecoder.h"

#include <fcntl.h>
#include <libopenmpt/libopenmpt.h>
#include <numeric>
#include <sndfile.h>

namespace engine {

namespace {

// Lengths that make no sense count as none.
int LengthOf(double samples) {
    // Half the range of int, so that the values of a stereo clip can still be counted in one. NaN
    // fails both tests and gives 0 too.
    return samples >= 1 && samples <= std::numeric_limits<int>::max() / 2 ? int(samples) : 0;
}

class Recording final : public AudioDecoder {
public:
    // Opened by its descriptor, so that the library cannot guess from the ending.
    explicit Recording(const Path& path) {
        int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
        if (descriptor >= 0) file.reset(sf_open_fd(descriptor, SFM_READ, &info, true));
        if (file) format = {info.channels == 2 ? 2 : 1, info.samplerate, LengthOf(double(info.frames))};
    }

private:
    bool Seek(int sample) override { return sf_seek(file.get(), sample, SEEK_SET) == sample; }

    void ReadOn(float* values, int count) override {
        if (info.channels == format.channels) {
            sf_readf_float(file.get(), values, count);
            return;
        }
        // More than two channels become one, their average: six that add up to 3 give 0.5. A short
        // read ends the loop and leaves the remaining values as they were.
        std::vector<float> channels(info.channels);
        for (int i = 0; i < count && sf_readf_float(file.get(), channels.data(), 1) == 1; ++i) {
            values[i] = std::reduce(channels.begin(), channels.end()) / float(info.channels);
        }
    }

    SF_INFO info = {};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file = {nullptr, sf_close};
};

class Module final : public AudioDecoder {
public:
    explicit Module(const Path& path) {
        std::optional<Bytes> bytes = ReadBytes(path);
        if (!bytes) return;
        song.reset(openmpt_module_create_from_memory2(bytes->data(), bytes->size(), openmpt_log_func_silent,
                                                      nullptr, nullptr, nullptr, nullptr, nullptr, nullptr));
        if (song) format = {2, rate, LengthOf(openmpt_module_get_duration_seconds(song.get()) * rate)};
    }

private:
    static constexpr int rate = 44100;

    // A module can only be entered at a row, and picks the next one: aim earlier and play up to the sample.
    bool Seek(int sample) override {
        // For sample 88200 it aims at 1 s. If the row found there starts at 0.96 s, row is 42336,
        // and 45864 samples are played into skipped and dropped.
        double earlier = std::max(0.0, double(sample) / rate - 1);
        auto row = int(std::lround(openmpt_module_set_position_seconds(song.get(), earlier) * rate));
        std::vector<float> skipped(2 * std::size_t(std::max(0, sample - row)));
        if (!skipped.empty()) ReadOn(skipped.data(), sample - row);
        return true;
    }

    void ReadOn(float* values, int count) override {
        openmpt_module_read_interleaved_float_stereo(song.get(), rate, count, values);
    }

    std::unique_ptr<openmpt_module, void (*)(openmpt_module*)> song = {nullptr, openmpt_module_destroy};
};

} // namespace

std::unique_ptr<AudioDecoder> AudioDecoder::Open(const Path& file) {
    std::unique_ptr<AudioDecoder> decoder = std::make_unique<Recording>(file);
    if (decoder->format.rate == 0) decoder = std::make_unique<Module>(file);
    if (decoder->format.length == 0) throw std::runtime_error(file.string() + " holds no sound");
    return decoder;
}

std::vector<float> AudioDecoder::Read(int from, int count) {
    // Starts as zeros, which is why a failed seek or a short read is heard as silence.
    std::vector<float> values(std::size_t(count) * format.channels);
    if (from != next && !Seek(from)) return values;
    ReadOn(values.data(), count);
    next = from + count;
    return values;
}

} // namespace engine
