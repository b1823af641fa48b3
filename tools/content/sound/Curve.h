#pragma once

#include <string>
#include <vector>

namespace soundmaker {

// A number of a source that may change with time: "0.5", or "0:1 0.2:0.5" with seconds before each value.
// A value that ends in x is a multiple of the note that is played.
class Curve {
public:
    Curve(const std::string& text, double note);

    bool IsConstant() const { return points.size() == 1; }
    // The value at that time; with a period the last value leads back to the first.
    double At(double seconds, double period) const {
        return IsConstant() ? points[0].value : Between(seconds, period);
    }

private:
    double Between(double seconds, double period) const;

    struct Point {
        double seconds;
        double value;
    };
    std::vector<Point> points;
};

} // namespace soundmaker
