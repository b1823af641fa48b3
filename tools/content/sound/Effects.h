#pragma once

#include "engine/base/Xml.h"
#include "tools/content/sound/Stage.h"

// The elements that change the sum of the elements within them.
namespace soundmaker {

// Multiplies the elements within it, for example a hiss with the bumps that let it through.
Samples RenderProduct(const engine::XmlNode& element, const Stage& stage);

// Lets frequencies through or raises them; `kind` is low, high, band, notch or peak, `times` makes it
// steeper.
Samples RenderFilter(const engine::XmlNode& element, const Stage& stage);

// Parts that ring when hit: `modes` are frequency:seconds:level.
Samples RenderRing(const engine::XmlNode& element, const Stage& stage);

// A string or a pipe: what goes in comes back after one turn, softer each time. Closed turns it over.
Samples RenderString(const engine::XmlNode& element, const Stage& stage);

// Overdrives the loudest part of the sound by `amount`.
Samples RenderDrive(const engine::XmlNode& element, const Stage& stage);

// Lets the level wander at random: `rate` changes per second, `depth` from 0 to 1.
Samples RenderSway(const engine::XmlNode& element, const Stage& stage);

// The reverberation of a room.
Samples RenderRoom(const engine::XmlNode& element, const Stage& stage);
Samples Reverberation(Samples dry, const Stage& stage, double seconds);

// A line that gives back what went in some samples ago.
class DelayLine {
public:
    explicit DelayLine(size_t length) : samples(std::max<size_t>(length, 1)) {}

    double Read() const { return samples[position]; }
    void Write(double sample) {
        samples[position] = sample;
        if (++position == samples.size()) position = 0;
    }

private:
    std::vector<double> samples;
    size_t position = 0;
};

} // namespace soundmaker
