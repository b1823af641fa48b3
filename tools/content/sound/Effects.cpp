/*
 * Renders the elements that work on the sound of their children. Most first mix the children with
 * RenderChildren and then change the samples in place; the product renders each child separately.
 * Effects with a memory, such as filters, strings and rooms, hand Process a function that takes
 * the samples one by one and keeps its state between calls. Text that makes no sense ends in a
 * SourceError.
 */
#include "tools/content/sound/Effects.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "tools/content/sound/Biquad.h"
#include "tools/content/sound/Curve.h"
#include "tools/content/sound/Render.h"
#include "tools/content/sound/Source.h"
#include "tools/content/sound/Waves.h"

#include <cmath>

namespace soundmaker {

namespace {

FilterKind KindOf(const engine::XmlNode& element) {
    std::string name = Text(element, "kind", "low");
    if (name == "low") return FilterKind::Low;
    if (name == "high") return FilterKind::High;
    if (name == "band") return FilterKind::Band;
    if (name == "notch") return FilterKind::Notch;
    if (name == "peak") return FilterKind::Peak;
    throw SourceError(element, "there is no kind '" + name + "'");
}

} // namespace

// Each child element draws its own seed in order, so two noises inside differ, and a child added
// at the end leaves the seeds of the earlier ones as they were. Without child elements the result
// is 1 throughout.
Samples RenderProduct(const engine::XmlNode& element, const Stage& stage) {
    Samples product(stage.length, 1.0f);
    engine::Random seeds(stage.seed);
    for (const engine::XmlNode& child : element.children) {
        if (!child.IsElement()) continue;
        Stage own = stage;
        own.seed = seeds.Next();
        Samples samples = Render(child, own);
        for (size_t i = 0; i < product.size(); ++i) product[i] *= samples[i];
    }
    return product;
}

Samples RenderFilter(const engine::XmlNode& element, const Stage& stage) {
    constexpr size_t SamplesPerChange = 32; // of a frequency that moves
    FilterKind kind = KindOf(element);
    Curve frequency(Text(element, "frequency", "1000"), stage.note);
    double q = Number(element, "q", 0.707);
    double gain = Number(element, "gain", 0);
    Samples samples = RenderChildren(element, stage);
    for (int left = static_cast<int>(Number(element, "times", 1)); left > 0; --left) {
        // Every pass starts with a fresh filter and works on the result of the pass before, so 2
        // times gives a fourth order filter and 0 leaves the sound as it is.
        Biquad filter;
        filter.Set(kind, frequency.At(0, stage.Period()), stage.rate, q, gain);
        Process(samples, stage, [&](double sample, size_t i) {
            // Working out coefficients for every sample would be slow; at a rate of 48000 this
            // does it 1500 times a second.
            if (!frequency.IsConstant() && i % SamplesPerChange == 0)
                filter.Set(kind, frequency.At(static_cast<double>(i) / stage.rate, stage.Period()),
                           stage.rate, q, gain);
            return filter.Step(sample);
        });
    }
    return samples;
}

// Each mode is a resonator fed by its own last two results: a single hit of 1 answers with a sine
// that shrinks by the same factor at every sample. Without modes the result is silence.
Samples RenderRing(const engine::XmlNode& element, const Stage& stage) {
    struct Mode {
        double hit, back, backTwice;
        double last = 0, lastButOne = 0;
    };
    std::vector<Mode> modes;
    for (const std::string& text : Words(Text(element, "modes", ""))) {
        std::vector<std::string> parts = engine::Split(text, ":");
        if (parts.size() != 3) throw SourceError(element, "a mode is frequency:seconds:level");
        // The frequency may be a multiple of the note, as in "2x:0.5:0.3".
        double turns = Curve(parts[0], stage.note).At(0, 0) / stage.rate;
        // So close to half the sample rate a mode is left out without an error.
        if (turns > 0.48) continue;
        double fall = DecayPerSample(NumberOf(parts[1]) * stage.rate);
        // The sine in the first factor cancels the one by which low modes would ring louder, so
        // the level means the same at every frequency.
        modes.push_back({NumberOf(parts[2]) * Sine(turns), 2 * fall * Sine(turns + 0.25), -fall * fall});
    }
    Samples samples = RenderChildren(element, stage);
    Process(samples, stage, [&](double sample, size_t) {
        double sum = 0;
        for (Mode& mode : modes) {
            double now = mode.hit * sample + mode.back * mode.last + mode.backTwice * mode.lastButOne;
            mode.lastButOne = mode.last;
            mode.last = now;
            sum += now;
        }
        return sum;
    });
    return samples;
}

Samples RenderString(const engine::XmlNode& element, const Stage& stage) {
    double softness = Number(element, "softness", 0.3); // how much faster the high parts fade
    double turn = stage.rate / Curve(Text(element, "frequency", "1x"), stage.note).At(0, 0);
    double late = std::max(turn - softness / (1 - softness) - 1, 1.0); // the softening delays, too
    // The line holds whole samples only. The rest comes from mixing in the value read one step
    // earlier: a part of 0.25 takes a quarter of it. Without this, high notes would be out of
    // tune.
    auto whole = static_cast<size_t>(late);
    double part = late - static_cast<double>(whole);
    // Counted in turns, not samples, as the factor applies once per turn: 1 second at 440 Hz has
    // 440 turns.
    double back = DecayPerSample(Number(element, "ring", 1) * stage.rate / turn);
    // A wave that is turned over each time repeats only after two turns, which sounds an octave
    // lower.
    if (Flag(element, "closed")) back = -back;

    DelayLine line(whole);
    double before = 0, soft = 0;
    Samples samples = RenderChildren(element, stage);
    Process(samples, stage, [&](double sample, size_t) {
        double now = line.Read();
        double between = now + part * (before - now);
        before = now;
        soft = between + softness * (soft - between);
        double sum = sample + back * soft;
        line.Write(sum);
        return sum;
    });
    return samples;
}

Samples RenderDrive(const engine::XmlNode& element, const Stage& stage) {
    Samples samples = RenderChildren(element, stage);
    // Not 0, so that silence can be divided by it. Dividing by the peak makes the amount act alike
    // on quiet and loud sounds.
    double peak = 1e-9;
    for (float sample : samples) peak = std::max<double>(peak, std::abs(sample));
    double amount = Number(element, "amount", 2);
    for (float& sample : samples) sample = static_cast<float>(SoftClip(sample / peak * amount));
    return samples;
}

Samples RenderSway(const engine::XmlNode& element, const Stage& stage) {
    double depth = Number(element, "depth", 0.5);
    auto changes = static_cast<size_t>(std::max(Number(element, "rate", 1) * stage.Seconds(), 2.0));
    engine::Random random(stage.seed + 7);
    // One level more than changes, since every change needs a level at both ends. In a loop the
    // last equals the first, so the seam does not jump.
    std::vector<double> levels(changes + 1);
    for (double& level : levels) level = 1 - depth * random.Value();
    if (stage.loop) levels.back() = levels.front();

    Samples samples = RenderChildren(element, stage);
    for (size_t i = 0; i < samples.size(); ++i) {
        double place =
            static_cast<double>(i) * static_cast<double>(changes) / static_cast<double>(samples.size());
        auto index = static_cast<size_t>(place);
        double t = place - static_cast<double>(index);
        // Flattens the path at each level, so that the sway has no kinks: 0.25 becomes about 0.16.
        t = t * t * (3 - 2 * t);
        samples[i] *= static_cast<float>(levels[index] + t * (levels[index + 1] - levels[index]));
    }
    return samples;
}

Samples RenderRoom(const engine::XmlNode& element, const Stage& stage) {
    double mix = Number(element, "mix", 0.3);
    Samples dry = RenderChildren(element, stage);
    // The function gets its own copy, so the dry sound is still whole when the wet one is added.
    Samples wet = Reverberation(dry, stage, Number(element, "seconds", 1));
    for (size_t i = 0; i < dry.size(); ++i) dry[i] += static_cast<float>(mix) * wet[i];
    return dry;
}

// Eight walls echo side by side, and four blurs in a row then smear their sum into a dense tail.
// The lengths differ so that the echoes do not fall together.
Samples Reverberation(Samples dry, const Stage& stage, double seconds) {
    struct Wall {
        DelayLine line;
        double back;
        double soft = 0;
    };
    std::vector<Wall> walls;
    std::vector<DelayLine> blurs;
    double sideways = stage.channel == 0 ? 0 : 0.00052; // the right ear hears other walls than the left one
    for (double late : {0.02531, 0.02694, 0.02896, 0.03075, 0.03224, 0.03381, 0.03530, 0.03667}) {
        auto length = static_cast<size_t>((late + sideways) * stage.rate);
        // Counted in rounds: 1 second over a line of 0.025 seconds is 40 rounds. Short lines thus
        // lose less per round, and all walls fade in the same time.
        walls.push_back({DelayLine(length), DecayPerSample(seconds / late)});
    }
    for (double late : {0.01261, 0.01000, 0.00773, 0.00510})
        blurs.emplace_back(static_cast<size_t>((late + sideways) * stage.rate));

    Process(
        dry, stage,
        [&](double sample, size_t) {
            double sum = 0;
            for (Wall& wall : walls) {
                // Read comes before Write, which overwrites the oldest sample and moves on.
                double now = wall.line.Read();
                // Keeps a quarter of the previous value, so high parts fade faster with every
                // round.
                wall.soft = now + 0.25 * (wall.soft - now);
                wall.line.Write(0.2 * sample + wall.back * wall.soft);
                sum += now;
            }
            for (DelayLine& blur : blurs) {
                double now = blur.Read();
                double in = sum + 0.5 * now; // all frequencies leave as loud as they came
                blur.Write(in);
                // Both factors of a blur must stay equal, or it would colour the sound.
                sum = now - 0.5 * in;
            }
            return sum;
        },
        1.5 * seconds);
    return dry;
}

} // namespace soundmaker
