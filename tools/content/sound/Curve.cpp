/*
 * Reads the points of a value that moves with time and draws straight lines between them. A word
 * without a colon stands at time 0, so two such words fail the check for rising times.
 */
#include "tools/content/sound/Curve.h"

#include "tools/content/sound/Source.h"

namespace soundmaker {

Curve::Curve(const std::string& text, double note) {
    for (const std::string& word : Words(text)) {
        size_t colon = word.find(':');
        double seconds = colon == std::string::npos ? 0 : NumberOf(word.substr(0, colon));
        std::string value = colon == std::string::npos ? word : word.substr(colon + 1);
        bool followsNote = value.ends_with('x');
        if (followsNote) value.pop_back();
        points.push_back({seconds, NumberOf(value) * (followsNote ? note : 1)});
    }
    if (points.empty()) throw SourceError("a number is missing");
    for (size_t i = 1; i < points.size(); ++i)
        if (points[i].seconds <= points[i - 1].seconds)
            throw SourceError("times must rise in '" + text + "'");
}

double Curve::Between(double seconds, double period) const {
    size_t next = 0;
    while (next < points.size() && points[next].seconds <= seconds) ++next;
    if (period == 0 && next == 0) return points.front().value;
    if (period == 0 && next == points.size()) return points.back().value;

    // With a period the curve wraps: for "0:1 0.2:0.5" and a period of 1, time 0.6 lies halfway
    // between 0.2 and the first point moved to 1, which gives 0.75.
    Point from = next == 0 ? points.back() : points[next - 1];
    Point to = next == points.size() ? points.front() : points[next];
    if (next == 0) from.seconds -= period;
    if (next == points.size()) to.seconds += period;
    // Points that span the whole period leave no gap to divide by.
    if (to.seconds <= from.seconds) return to.value;
    return from.value + (to.value - from.value) * (seconds - from.seconds) / (to.seconds - from.seconds);
}

} // namespace soundmaker
