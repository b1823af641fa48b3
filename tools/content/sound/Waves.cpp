/*
 * Gets sines and powers of two from short series after first shrinking the argument; the gain,
 * decay and pitch functions all go through Exp2.
 */
#include "tools/content/sound/Waves.h"

#include <cmath>

namespace soundmaker {

double Sine(double turns) {
    double t = turns - std::floor(turns + 0.5);
    // Folds the angle into the quarter turn either side of zero, where the short series is
    // accurate: 0.4 becomes 0.1, which has the same sine.
    if (t > 0.25) t = 0.5 - t;
    if (t < -0.25) t = -0.5 - t;
    double x = 6.283185307179586 * t;
    double s = x * x;
    return x * (1 - s / 6 * (1 - s / 20 * (1 - s / 42 * (1 - s / 72 * (1 - s / 110 * (1 - s / 156))))));
}

double Exp2(double exponent) {
    double whole = std::floor(exponent);
    double x = (exponent - whole) * 0.6931471805599453;
    double sum = 1;
    for (int i = 14; i > 0; --i) sum = 1 + x / i * sum;
    return std::ldexp(sum, static_cast<int>(whole));
}

double GainOfDecibels(double decibels) {
    return Exp2(decibels * 0.16609640474436813);
}

double DecayPerSample(double samples) {
    return Exp2(-9.965784284662087 / samples);
}

double SoftClip(double value) {
    return value / std::sqrt(1 + value * value);
}

double FrequencyOfSemitone(double semitone) {
    return 440 * Exp2((semitone - 69) / 12);
}

} // namespace soundmaker
