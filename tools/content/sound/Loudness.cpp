/*
 * Measures how loud a sound is to the ear and keeps its peaks under a ceiling. Both take all
 * channels together, so that the limiter's gain doesn't shift the balance between them. The
 * measure filters copies and leaves the sound alone; the limiter changes it in place.
 */
#include "tools/content/sound/Loudness.h"

#include "tools/content/sound/Biquad.h"

#include <cmath>

namespace soundmaker {

double HeardPower(const std::vector<Samples>& channels, const Stage& stage) {
    std::vector<double> powers(stage.length);
    for (Samples samples : channels) {
        Biquad head, body; // the head lifts what is high, the ear hardly hears what is very low
        head.Set(FilterKind::HighShelf, 1682, stage.rate, 0.707, 4);
        body.Set(FilterKind::High, 38, stage.rate, 0.5);
        Process(samples, stage, [&](double sample, size_t) { return body.Step(head.Step(sample)); });
        for (size_t i = 0; i < powers.size(); ++i) powers[i] += static_cast<double>(samples[i]) * samples[i];
    }
    // A sound shorter than the window is still divided by all of it, so 0.1 s counts with a
    // quarter of its power.
    auto window = stage.loop ? stage.length : static_cast<size_t>(0.4 * stage.rate);
    double sum = 0, loudest = 0;
    for (size_t i = 0; i < powers.size(); ++i) {
        sum += powers[i];
        if (i >= window) sum -= powers[i - window];
        loudest = std::max(loudest, sum);
    }
    return loudest / static_cast<double>(window);
}

// Needs at least one channel and one sample, and the same length in all channels.
void Limit(std::vector<Samples>& channels, bool loop, double ceiling) {
    constexpr size_t BlockSize = 64;
    constexpr double Rise = 1.01; // the most by which the gain grows or falls from block to block
    size_t length = channels[0].size();
    size_t blocks = (length + BlockSize - 1) / BlockSize;
    std::vector<double> gains(blocks, 1);
    for (const Samples& samples : channels)
        for (size_t i = 0; i < length; ++i)
            if (std::abs(samples[i]) * gains[i / BlockSize] > ceiling)
                gains[i / BlockSize] = ceiling / std::abs(samples[i]);

    // In a loop the first block follows the last, and a gain lowered late in one round may have to
    // spread on across the seam, hence the second. From 0.5 the gain takes 70 blocks to get back
    // to 1.
    for (int round = 0; round < (loop ? 2 : 1); ++round) {
        for (size_t i = loop ? 0 : 1; i < blocks; ++i)
            gains[i] = std::min(gains[i], gains[(i + blocks - 1) % blocks] * Rise);
        for (size_t i = loop ? blocks : blocks - 1; i > 0; --i)
            gains[i - 1] = std::min(gains[i - 1], gains[i % blocks] * Rise);
    }

    // As no edge lies above the gain of either block beside it, the line between two edges stays
    // within what the block's peak allows.
    auto edge = [&](size_t block) { // the gain where a block begins suits both its neighbours
        if (!loop && (block == 0 || block >= blocks)) return gains[std::min(block, blocks - 1)];
        return std::min(gains[(block + blocks - 1) % blocks], gains[block % blocks]);
    };
    for (size_t i = 0; i < length; ++i) {
        size_t block = i / BlockSize;
        // The last block may be shorter; its true size lets the line still end at the next edge.
        double size = static_cast<double>(std::min(BlockSize, length - block * BlockSize));
        double place = static_cast<double>(i % BlockSize) / size;
        double gain = edge(block) + place * (edge(block + 1) - edge(block));
        for (Samples& samples : channels) samples[i] *= static_cast<float>(gain);
    }
}

} // namespace soundmaker
