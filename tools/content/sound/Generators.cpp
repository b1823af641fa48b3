/*
 * Makes sound from nothing: tones, noise and rows of pulses. Tones and pulses add up turns, sample
 * by sample, with steps from Turning, which stretches the frequency in a loop so that the end
 * meets the start. All randomness comes from the seed of the stage, so the same stage gives the
 * same sound.
 */
#include "tools/content/sound/Generators.h"

#include "engine/base/Random.h"
#include "tools/content/sound/Curve.h"
#include "tools/content/sound/Render.h"
#include "tools/content/sound/Source.h"
#include "tools/content/sound/Waves.h"

#include <cmath>

namespace soundmaker {

namespace {

enum class Wave { Sine, Triangle, Saw, Square };

Wave WaveOf(const engine::XmlNode& element) {
    std::string name = Text(element, "wave", "sine");
    if (name == "sine") return Wave::Sine;
    if (name == "triangle") return Wave::Triangle;
    if (name == "saw") return Wave::Saw;
    if (name == "square") return Wave::Square;
    throw SourceError(element, "there is no wave '" + name + "'");
}

// Rounds the jump of a saw off over two samples, without which high notes whistle.
double JumpCorrection(double turns, double step) {
    if (turns < step) {
        double t = turns / step;
        return t + t - t * t - 1;
    }
    if (turns > 1 - step) {
        double t = (turns - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

double Saw(double turns, double step) {
    return 2 * turns - 1 - JumpCorrection(turns, step);
}

double WaveAt(Wave wave, double turns, double step) {
    // A bend can push the turns below 0, and floor brings those into range, too.
    turns -= std::floor(turns);
    switch (wave) {
    case Wave::Sine: return Sine(turns);
    case Wave::Triangle: return 1 - 4 * std::abs(turns - 0.5);
    case Wave::Saw: return Saw(turns, step);
    // Two saws half a turn apart leave -1 in the first half and 1 in the second, with both jumps
    // rounded off.
    case Wave::Square: return Saw(turns, step) - Saw(turns < 0.5 ? turns + 0.5 : turns - 0.5, step);
    }
    return 0;
}

// Turns per sample of a frequency. In a loop they add up to whole turns, so that its end meets its start.
class Turning {
public:
    // Adds up the turns with a scale of 1, then rounds them to the nearest multiple of wholeTurns,
    // at least one: 7 turns in threes become 6, and the scale 6/7. The curve and the stage are
    // held by reference and must outlive this object.
    Turning(const Curve& frequency, const Stage& stage, double wholeTurns = 1)
        : frequency(frequency), stage(stage) {
        if (!stage.loop) return;
        double sum = 0;
        for (size_t i = 0; i < stage.length; ++i) sum += At(i);
        turns = std::max(std::floor(sum / wholeTurns + 0.5), 1.0) * wholeTurns;
        scale = turns / sum;
    }
    // The nearest factor that keeps the turns whole.
    double Fitting(double factor) const {
        // With 440 turns in the loop, a factor of 1.005 asks for 442.2 turns and becomes 442/440.
        return stage.loop ? std::max(std::floor(turns * factor + 0.5), 1.0) / turns : factor;
    }
    double At(size_t index) const {
        return scale * frequency.At(static_cast<double>(index) / stage.rate, stage.Period()) / stage.rate;
    }

private:
    const Curve& frequency;
    const Stage& stage;
    double turns = 0; // in the whole loop
    double scale = 1;
};

// Adds a bump of the given width and height, both in samples and parts of them.
void AddBump(Samples& samples, bool loop, double start, double width, double height) {
    // The start may lie between two samples; the shape is read at the true distance from it, so
    // the fraction is kept.
    auto first = static_cast<int64_t>(std::ceil(start));
    auto size = static_cast<int64_t>(samples.size());
    for (int64_t i = first; static_cast<double>(i) < start + width; ++i) {
        if (!loop && (i < 0 || i >= size)) continue;
        double turns = (static_cast<double>(i) - start) / width;
        // A raised cosine, 0 at both ends and full in the middle. In a loop a bump that crosses an
        // end goes on at the other; size is added because the remainder of a negative index is
        // negative.
        samples[((i % size) + size) % size] += static_cast<float>(height * (0.5 - 0.5 * Sine(turns + 0.25)));
    }
}

} // namespace

Samples RenderTone(const engine::XmlNode& element, const Stage& stage) {
    Wave wave = WaveOf(element);
    Curve frequency(Text(element, "frequency", "1x"), stage.note);
    Turning turning(frequency, stage);
    // The children shift the wave in turns: a sample of 0.5 moves it by half a turn.
    Samples bend = element.children.empty() ? Samples() : RenderChildren(element, stage);

    std::vector<std::string> vibrato = Words(Text(element, "vibrato", "0 0")); // Hz, part of the frequency
    if (vibrato.size() != 2) throw SourceError(element, "vibrato needs a rate and a depth");
    double vibratoDepth = NumberOf(vibrato[1]);
    double vibratoRate = NumberOf(vibrato[0]);
    // A loop needs whole swings: 5 Hz in half a second is 2.5 swings, which become 3, or 6 Hz.
    // Less than half a swing becomes none.
    if (stage.loop) vibratoRate = std::floor(vibratoRate * stage.Seconds() + 0.5) / stage.Seconds();
    double vibratoStep = vibratoRate / stage.rate;

    auto copies = static_cast<int>(Number(element, "copies", 1));
    double detune = Number(element, "detune", 0.005);
    engine::Random random(stage.seed + stage.channel);
    Samples samples(stage.length);
    for (int copy = 0; copy < copies; ++copy) {
        // Three copies with a detune of 0.005 get 0.995, 1 and 1.005. A single copy is kept apart,
        // as it would divide by 0.
        double ratio = copies == 1 ? 1 : turning.Fitting(1 + detune * (2.0 * copy / (copies - 1) - 1));
        double turns = copies == 1 ? 0 : random.Value();
        // Copies that start at random places add up in power rather than in height, hence the
        // root.
        double gain = 1 / std::sqrt(copies);
        for (size_t i = 0; i < stage.length; ++i) {
            double step = turning.At(i) * ratio;
            if (vibratoDepth != 0) step *= 1 + vibratoDepth * Sine(vibratoStep * static_cast<double>(i));
            double value = WaveAt(wave, turns + (bend.empty() ? 0 : bend[i]), step);
            samples[i] += static_cast<float>(gain * value);
            turns += step;
        }
    }
    return samples;
}

Samples RenderNoise(const engine::XmlNode& element, const Stage& stage) {
    Samples samples(stage.length);
    engine::Random random(stage.seed + stage.channel);
    for (float& sample : samples) sample = static_cast<float>(random.Range(-1.0f, 1.0f));

    std::string colour = Text(element, "colour", "white");
    if (colour == "white") return samples;
    if (colour == "brown") {
        double sum = 0;
        Process(samples, stage,
                [&](double white, size_t) { return 3.5 * (sum = (sum + 0.02 * white) / 1.02); });
        return samples;
    }
    if (colour != "pink") throw SourceError(element, "there is no colour '" + colour + "'");
    double low = 0, middle = 0, high = 0; // three slopes that together fall by 3 dB per octave
    Process(samples, stage, [&](double white, size_t) {
        low = 0.99765 * low + white * 0.0990460;
        middle = 0.96300 * middle + white * 0.2965164;
        high = 0.57000 * high + white * 1.0526913;
        return 0.25 * (low + middle + high + white * 0.1848);
    });
    return samples;
}

Samples RenderPulses(const engine::XmlNode& element, const Stage& stage) {
    std::vector<double> levels;
    for (const std::string& level : Words(Text(element, "levels", "1"))) levels.push_back(NumberOf(level));
    Curve rate(Text(element, "rate", "1x"), stage.note);
    // A loop holds whole rounds of the levels, so the pattern does not break at the seam.
    Turning turning(rate, stage, static_cast<double>(levels.size()));
    // At a width of 2 the samples of a bump add up to its height wherever it starts; a narrower
    // one could slip between two samples.
    double width = std::max(Number(element, "width", 0) * stage.rate, 2.0);
    double scatter = Number(element, "scatter", 0);
    double spread = Number(element, "spread", 0);

    Samples samples(stage.length);
    engine::Random random(stage.seed);
    // A full turn at the outset puts the first pulse at the start.
    double turns = 1;
    size_t count = 0;
    for (size_t i = 0; i < stage.length; ++i) {
        double step = turning.At(i);
        if (turns >= 1 - 1e-9) { // the sum of many steps may miss the last turn by a hair
            turns -= 1;
            // What is left of the turns tells how long ago the turn was complete: 0.2 left at a
            // step of 0.3 is two thirds of a sample. Scatter is a part of a turn and moves only
            // this bump, not the ones after it.
            double start = static_cast<double>(i) + (scatter * random.Range(-1.0f, 1.0f) - turns) / step;
            AddBump(samples, stage.loop, start, width,
                    levels[count++ % levels.size()] * (1 + spread * random.Range(-1.0f, 1.0f)));
        }
        turns += step;
    }
    return samples;
}

} // namespace soundmaker
