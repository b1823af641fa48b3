/*
 * Renders a tree of elements by looking up each one's function in a table and calling it.
 * Functions that hold other elements come back here through RenderChildren, so the tree is walked
 * by recursion. What a function returns is brought to a common peak and shaped before its parent
 * adds it up. Each level hands down its own copy of the stage, so a changed seed or length reaches
 * only what lies below.
 */
#include "tools/content/sound/Render.h"

#include "engine/base/Random.h"
#include "tools/content/sound/Curve.h"
#include "tools/content/sound/Effects.h"
#include "tools/content/sound/Generators.h"
#include "tools/content/sound/Song.h"
#include "tools/content/sound/Source.h"
#include "tools/content/sound/Waves.h"

#include <cmath>

namespace soundmaker {

namespace {

struct ElementKind {
    std::string_view name;
    Samples (*render)(const engine::XmlNode&, const Stage&);
    std::string_view attributes;
};

// The attributes listed here come on top of those that RenderAndShape allows for all elements.
constexpr ElementKind Kinds[] = {
    {"Tone", RenderTone, "wave frequency copies detune vibrato"},
    {"Noise", RenderNoise, "colour"},
    {"Pulses", RenderPulses, "rate width levels scatter spread"},
    {"Song", RenderSong, "tempo beats order room echo"},
    {"Mix", RenderChildren, ""},
    {"Product", RenderProduct, ""},
    {"Filter", RenderFilter, "kind frequency q gain times"},
    {"Ring", RenderRing, "modes"},
    {"String", RenderString, "frequency ring softness closed"},
    {"Drive", RenderDrive, "amount"},
    {"Sway", RenderSway, "rate depth"},
    {"Room", RenderRoom, "seconds mix"},
};

const ElementKind& ElementKindOf(const engine::XmlNode& element) {
    for (const ElementKind& kind : Kinds)
        if (kind.name == element.name) return kind;
    throw SourceError(element, "there is no such element");
}

void Shape(const engine::XmlNode& element, const Stage& stage, Samples& samples) {
    double peak = 0;
    for (float sample : samples) peak = std::max<double>(peak, std::abs(sample));
    // Silence stays as it is, since the gain below divides by the peak.
    if (peak == 0) return;
    double pan = 1;
    if (stage.stereo) {
        double position = Number(element, "pan", 0);
        // The squares of the two channels' gains add up to 2 at any position, so the power stays
        // the same: -1 gives 1.41 and 0.
        pan = std::sqrt(1 + (stage.channel == 0 ? -position : position));
    }
    Curve level(Text(element, "level", "1"), 1);
    double decay = Number(element, "decay", 0);
    double fall = decay > 0 ? DecayPerSample(decay * stage.rate) : 1;
    double gain = pan / peak;
    for (size_t i = 0; i < samples.size(); ++i, gain *= fall)
        samples[i] *=
            static_cast<float>(gain * level.At(static_cast<double>(i) / stage.rate, stage.Period()));
}

Samples RenderAndShape(const engine::XmlNode& element, const Stage& stage) {
    const ElementKind& kind = ElementKindOf(element);
    CheckAttributes(element, "level decay at pan seed " + std::string(kind.attributes));

    Stage own = stage;
    if (element.Attribute("seed")) own.seed = static_cast<uint32_t>(Number(element, "seed", 0));
    auto late = static_cast<size_t>(Number(element, "at", 0) * stage.rate);
    if (late > 0 && stage.loop) throw SourceError(element, "in a loop nothing starts late");
    // Must come before the subtraction below, which would wrap around for an unsigned length.
    if (late >= stage.length) return Samples(stage.length);

    // The element sees only the time that is left, so its curve and decay begin where it starts;
    // the silence put in front restores the full length.
    own.length -= late;
    Samples samples = kind.render(element, own);
    Shape(element, own, samples);
    samples.insert(samples.begin(), late, 0.0f);
    return samples;
}

} // namespace

Samples Render(const engine::XmlNode& element, const Stage& stage) {
    try {
        return RenderAndShape(element, stage);
    } catch (const SourceError& error) {
        // The innermost element catches an error first and adds its line; those around it pass it
        // on unchanged.
        if (error.namesElement) throw;
        throw SourceError(element, error.what());
    }
}

Samples RenderChildren(const engine::XmlNode& element, const Stage& stage) {
    Samples sum(stage.length);
    engine::Random seeds(stage.seed);
    for (const engine::XmlNode& child : element.children) {
        if (!child.IsElement()) continue;
        Stage own = stage;
        // Each child draws a seed even if it has its own, so a new element at the end doesn't
        // change how those before it sound.
        own.seed = seeds.Next();
        Samples samples = Render(child, own);
        for (size_t i = 0; i < sum.size(); ++i) sum[i] += samples[i];
    }
    return sum;
}

} // namespace soundmaker
