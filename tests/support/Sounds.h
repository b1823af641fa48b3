#pragma once

#include "engine/audio/AudioOutput.h"
#include "engine/base/Files.h"
#include "engine/base/Maths.h"

// Sounds that tests make for themselves, and what they hear of them through AudioOutput::Kind::Capture.
namespace engine::Sounds {

constexpr int Rate = AudioOutput::CaptureRate;

// 441 Hz, so that each hundredth of a second holds whole waves. The channels take turns and are alike.
inline std::vector<float> Tone(double seconds, int channels = 1, float peak = 0.25f) {
    std::vector<float> values(std::size_t(seconds * Rate) * channels);
    for (std::size_t i = 0; i < values.size(); ++i)
        values[i] = peak * Sin(float(i / channels % 100) * Pi / 50);
    return values;
}

inline Bytes Wav(std::span<const float> values, int channels = 1) {
    ByteWriter file;
    auto size = std::uint32_t(2 * values.size());
    file.WriteBytes(AsBytes("RIFF"));
    file.Write(36 + size);
    file.WriteBytes(AsBytes("WAVEfmt "));
    for (int word : {16, 1 | channels << 16, Rate, 2 * channels * Rate, 2 * channels | 16 << 16})
        file.Write(word);
    file.WriteBytes(AsBytes("data"));
    file.Write(size);
    for (float value : values) file.Write(std::int16_t(std::lround(value * 32767)));
    return file.bytes;
}

// Makes the bytes a file of the content, and answers where it is.
inline Path Add(const std::string& name, ByteView bytes) {
    Path folder = folders.data.parent_path() / "sounds";
    if (folders.content.back() != folder) folders.content.push_back(folder);
    Check(bool(WriteBytes(folder / name, bytes)), "a test's sound could not be written");
    return folder / name;
}

// The effective value in each ear, where a Tone as it stands in its file is 1.
struct Level {
    float left = 0;
    float right = 0;

    float Both() const { return std::hypot(left, right) / std::sqrt(2.0f); }
};

// Of the last hundredth of a second that was captured; all before is dropped.
inline Level Heard() {
    std::vector<float> mix = AudioOutput::TakeCaptured();
    constexpr std::size_t count = 400;
    Check(mix.size() >= 2 * count, "nothing was captured");
    Level squares;
    for (std::size_t i = mix.size() - 2 * count; i < mix.size(); i += 2) {
        squares.left += mix[i] * mix[i];
        squares.right += mix[i + 1] * mix[i + 1];
    }
    return {4 * std::sqrt(2 * squares.left / count), 4 * std::sqrt(2 * squares.right / count)};
}

} // namespace engine::Sounds
