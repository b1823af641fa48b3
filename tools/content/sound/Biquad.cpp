/*
 * Works out the coefficients of a second order filter for each kind. Set leaves the memory of Step
 * alone, so a filter can be retuned in the middle of a sound.
 */
#include "tools/content/sound/Biquad.h"

#include "tools/content/sound/Waves.h"

#include <algorithm>
#include <cmath>

namespace soundmaker {

void Biquad::Set(FilterKind kind, double frequency, double rate, double q, double decibels) {
    // Kept above 0 and below half a turn per sample, so that the sine and the width stay positive.
    double turns = std::clamp(frequency / rate, 0.00005, 0.49);
    double sine = Sine(turns);
    double cosine = Sine(turns + 0.25);
    double width = sine / (2 * q);
    // Half of the decibels, because Peak and HighShelf reach the square of this gain at their
    // height.
    double gain = GainOfDecibels(decibels / 2);
    double a0 = 1 + width;
    a1 = -2 * cosine;
    a2 = 1 - width;
    switch (kind) {
    case FilterKind::Low:
        b1 = 1 - cosine;
        b0 = b2 = b1 / 2;
        break;
    case FilterKind::High:
        b1 = -1 - cosine;
        b0 = b2 = -b1 / 2;
        break;
    case FilterKind::Band:
        b0 = width;
        b1 = 0;
        b2 = -width;
        break;
    case FilterKind::Notch:
        b0 = b2 = 1;
        b1 = a1;
        break;
    case FilterKind::Peak:
        b0 = 1 + width * gain;
        b1 = a1;
        b2 = 1 - width * gain;
        a0 = 1 + width / gain;
        a2 = 1 - width / gain;
        break;
    case FilterKind::HighShelf: {
        double slope = 2 * std::sqrt(gain) * width;
        b0 = gain * (gain + 1 + (gain - 1) * cosine + slope);
        b1 = -2 * gain * (gain - 1 + (gain + 1) * cosine);
        b2 = gain * (gain + 1 + (gain - 1) * cosine - slope);
        a0 = gain + 1 - (gain - 1) * cosine + slope;
        a1 = 2 * (gain - 1 - (gain + 1) * cosine);
        a2 = gain + 1 - (gain - 1) * cosine - slope;
        break;
    }
    }
    // Step knows no a0, so everything is scaled to make it 1.
    b0 /= a0;
    b1 /= a0;
    b2 /= a0;
    a1 /= a0;
    a2 /= a0;
}

} // namespace soundmaker
