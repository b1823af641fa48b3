/*
 * Computes circular functions, exponentials, logarithms and powers from short series. The public
 * functions widen their arguments and pass them to a few private kernels, which fold the argument
 * into a small range, sum a series there and undo the folding. Sine, cosine and tangent share one
 * kernel, the arc functions another, and powers go through the logarithm and the exponential. No
 * state is kept between calls.
 */
#include "engine/base/Maths.h"

// Only operations that every processor rounds alike (+ - * / and the square root) are used here, in double,
// so that the result rounded to float is the same everywhere.
namespace engine {
namespace {

constexpr double halfPi = std::numbers::pi / 2;

// x - x^3/3! + x^5/5! ... for |x| <= pi/4
double SinSeries(double x) {
    double square = x * x;
    double term = x;
    double sum = x;
    for (int n = 2; n <= 16; n += 2) {
        term *= -square / (n * (n + 1));
        sum += term;
    }
    return sum;
}

// 1 - x^2/2! + x^4/4! ... over the same range; n starts at 1, so the factors are 1 * 2, then 3 *
// 4.
double CosSeries(double x) {
    double square = x * x;
    double term = 1;
    double sum = 1;
    for (int n = 1; n <= 17; n += 2) {
        term *= -square / (n * (n + 1));
        sum += term;
    }
    return sum;
}

// The sine of an angle that lies the given number of quarter turns further.
double SinOf(double angle, int quarters) {
    // The remainder of an infinite number of turns is NaN, and casting that to int is undefined.
    if (!std::isfinite(angle)) return std::numeric_limits<double>::quiet_NaN();
    // The nearest quarter turn leaves a rest within pi/4. For 3, turns is 2 and rest is -0.1416;
    // quadrant 2 negates the sine, giving 0.1411.
    double turns = std::floor(angle / halfPi + 0.5);
    double rest = angle - turns * halfPi;
    // fmod comes before the cast because turns may exceed an int. It keeps the sign, so 4 is added
    // before masking.
    int quadrant = (static_cast<int>(std::fmod(turns, 4)) + quarters + 4) & 3;
    double value = quadrant & 1 ? CosSeries(rest) : SinSeries(rest);
    return quadrant & 2 ? -value : value;
}

double AtanOf(double x) {
    if (x < 0) return -AtanOf(-x);
    // Brings x into 0..1. An infinite x gives 1 / x = 0 and so exactly halfPi; NaN fails both
    // comparisons and passes through.
    if (x > 1) return halfPi - AtanOf(1 / x);
    // Halving the angle twice makes the series short.
    for (int i = 0; i < 2; i++) x = x / (1 + std::sqrt(1 + x * x));
    double square = x * x;
    double sum = 0;
    // Sums 1 - x^2/3 + x^4/5 ... from the innermost term outwards. The factor 4 below undoes the
    // two halvings.
    for (int n = 23; n >= 1; n -= 2) sum = 1.0 / n - square * sum;
    return 4 * x * sum;
}

double ExpOf(double x) {
    if (std::isnan(x)) return x;
    // Beyond these limits a float can hold only infinity or zero, and powers stays small enough
    // for an int.
    if (x > 200) return std::numeric_limits<double>::infinity();
    if (x < -200) return 0;
    // Splits e^x into 2^powers * e^rest with rest within ln2 / 2. For 1, powers is 1 and rest is
    // 0.3069: 1.3591 * 2 = 2.7183.
    double powers = std::floor(x / std::numbers::ln2 + 0.5);
    double rest = x - powers * std::numbers::ln2;
    double sum = 1;
    for (int n = 14; n >= 1; n--) sum = 1 + rest / n * sum;
    return std::ldexp(sum, static_cast<int>(powers));
}

double LnOf(double x) {
    if (x < 0 || std::isnan(x)) return std::numeric_limits<double>::quiet_NaN();
    if (x == 0) return -std::numeric_limits<double>::infinity();
    if (std::isinf(x)) return x;
    int powers = 0;
    double part = std::frexp(x, &powers);
    // Centres part around 1, where s is smallest. 5 is 0.625 * 2^3, which becomes 1.25 * 2^2.
    if (part < std::numbers::sqrt2 / 2) {
        part *= 2;
        powers--;
    }
    double s = (part - 1) / (part + 1);
    double square = s * s;
    double sum = 0;
    for (int n = 21; n >= 1; n -= 2) sum = 1.0 / n + square * sum;
    return powers * std::numbers::ln2 + 2 * s * sum;
}

} // namespace

float Sin(float angle) {
    return static_cast<float>(SinOf(angle, 0));
}

float Cos(float angle) {
    return static_cast<float>(SinOf(angle, 1));
}

float Tan(float angle) {
    return static_cast<float>(SinOf(angle, 0) / SinOf(angle, 1));
}

float Asin(float value) {
    double x = value;
    // Beyond -1..1 the root is NaN, and so is the result.
    return static_cast<float>(std::abs(x) == 1 ? x * halfPi : AtanOf(x / std::sqrt(1 - x * x)));
}

float Acos(float value) {
    double x = value;
    if (x == -1) return Pi;
    // The root is the tangent of half the angle. For 0.5 it is 0.5774, whose arc pi/6 doubles to
    // pi/3.
    return static_cast<float>(2 * AtanOf(std::sqrt((1 - x) / (1 + x))));
}

float Atan(float value) {
    return static_cast<float>(AtanOf(value));
}

float Atan2(float y, float x) {
    // The signs of zeros count: a negative zero x means half a turn, with the sign of y.
    if (x == 0 && y == 0) return std::signbit(x) ? std::copysign(Pi, y) : y;
    if (std::isinf(x) && std::isinf(y)) return std::copysign(x > 0 ? Pi / 4 : Pi * 3 / 4, y);
    if (x == 0) return std::copysign(Pi / 2, y);
    double angle = AtanOf(static_cast<double>(y) / x);
    // y / x is the same for opposite directions, so the left half is moved by half a turn. For y =
    // 1, x = -1, -pi/4 becomes 3pi/4.
    if (x < 0) angle += std::signbit(y) ? -std::numbers::pi : std::numbers::pi;
    return static_cast<float>(angle);
}

float Exp(float value) {
    return static_cast<float>(ExpOf(value));
}

float Ln(float value) {
    return static_cast<float>(LnOf(value));
}

float Pow(float base, float exponent) {
    // Comes first, so that these two cases give 1 even when the other argument is NaN.
    if (exponent == 0 || base == 1) return 1;
    if (base >= 0 || std::isnan(base)) {
        if (base == 0) return exponent > 0 ? 0 : std::numeric_limits<float>::infinity();
        return static_cast<float>(ExpOf(exponent * LnOf(base)));
    }
    // A negative base has a real power only for a whole exponent; an odd one makes it negative, so
    // -2 to the 3 gives -8.
    if (std::floor(exponent) != exponent) return std::numeric_limits<float>::quiet_NaN();
    double value = ExpOf(exponent * LnOf(-static_cast<double>(base)));
    return static_cast<float>(std::fmod(exponent, 2) != 0 ? -value : value);
}

} // namespace engine
