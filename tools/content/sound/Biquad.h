#pragma once

namespace soundmaker {

enum class FilterKind { Low, High, Band, Notch, Peak, HighShelf };

// A filter of second order; q is its resonance, 0.707 has none.
class Biquad {
public:
    void Set(FilterKind kind, double frequency, double rate, double q, double decibels = 0);
    double Step(double sample) {
        double result = b0 * sample + first;
        first = b1 * sample - a1 * result + second;
        second = b2 * sample - a2 * result;
        return result;
    }

private:
    double b0 = 1, b1 = 0, b2 = 0, a1 = 0, a2 = 0;
    double first = 0, second = 0;
};

} // namespace soundmaker
