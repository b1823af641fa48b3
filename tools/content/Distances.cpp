/*
 * Measures how far a point lies from lines, outlines, boxes and strokes, and adds two helpers that
 * round off outlines and make noise that tiles. The functions keep no state and do not call each
 * other; the same projection onto a segment, clamped to its ends, serves lines, outlines and
 * strokes.
 */
#include "tools/content/Distances.h"

#include "engine/base/Maths.h"
#include "engine/base/Random.h"

namespace content {

float DistanceToLine(const Vector2& p, const Vector2& a, const Vector2& b) {
    Vector2 way = b - a;
    // A segment without length would divide by zero; part 0 then measures to the point a.
    float part = way.LengthSquared() > 0 ? engine::Clamp01(Dot(p - a, way) / way.LengthSquared()) : 0;
    return Distance(p, a + way * part);
}

float DistanceToOutlines(const Vector2& p, const std::vector<Outline>& outlines) {
    float squared = 1e9f;
    bool inside = false;
    for (const Outline& outline : outlines) {
        // Starting at the last corner closes the outline without repeating its first one. An
        // outline needs at least one corner.
        Vector2 a = outline.back();
        for (const Vector2& b : outline) {
            Vector2 way = b - a, from = p - a;
            float length = way.LengthSquared();
            Vector2 off = from - way * (length > 0 ? engine::Clamp01(Dot(from, way) / length) : 0);
            squared = std::min(squared, off.LengthSquared());
            // Each edge crossed on the way to the right switches between outside and inside, so a
            // point in a hole crosses two borders and ends outside. Comparing with > on both ends
            // counts a shared corner once and rules out level edges, for which way.y would be 0.
            if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + way.x * (p.y - a.y) / way.y) inside = !inside;
            a = b;
        }
    }
    float distance = std::sqrt(squared);
    return inside ? -distance : distance;
}

float DistanceToBox(const Vector2& p, const Vector2& centre, const Vector2& size, float radius) {
    // The box shrinks by the radius and the result grows it again. For size 4 x 2, radius 0.5 and
    // a point 3 to the right of the centre, d is (1.5, -0.5), which gives 1.5 + 0 - 0.5 = 1.
    Vector2 d{std::abs(p.x - centre.x) - size.x / 2 + radius, std::abs(p.y - centre.y) - size.y / 2 + radius};
    return Max(d, {0, 0}).Length() + std::min(std::max(d.x, d.y), 0.0f) - radius;
}

float DistanceToStroke(const Vector2& p, const Outline& points, float radius, const Vector2& ends) {
    float nearest = 1e9f;
    auto steps = static_cast<float>(points.size() - 1);
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const Vector2 &a = points[i], &b = points[i + 1];
        Vector2 way = b - a;
        float part = way.LengthSquared() > 0 ? engine::Clamp01(Dot(p - a, way) / way.LengthSquared()) : 0;
        // Each segment counts as equally long here. Halfway along the first of two, along is -0.5,
        // so a stroke with ends.x = 0 has 0.75 of its full thickness there.
        float along = (static_cast<float>(i) + part) / steps * 2 - 1; // -1 to 1
        float thickness = engine::Lerp(1, along < 0 ? ends.x : ends.y, along * along);
        nearest = std::min(nearest, Distance(p, a + way * part) - radius * thickness);
    }
    return nearest;
}

Outline Curved(const Outline& points, bool isClosed) {
    constexpr int steps = 7;
    Outline curve;
    int count = static_cast<int>(points.size());
    auto at = [&](int i) {
        return points[static_cast<std::size_t>(isClosed ? (i + count) % count : std::clamp(i, 0, count - 1))];
    };
    for (int i = 0; i < count - (isClosed ? 0 : 1); ++i) {
        Vector2 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        for (int step = 0; step < steps; ++step) {
            float t = static_cast<float>(step) / steps;
            // A Catmull-Rom spline from b to c, with a and d shaping the bend. At t = 0 it gives b
            // itself, and t = 1 is left to the next segment, so an open curve still needs its last
            // point: 4 points become 3 * 7 + 1 = 22.
            curve.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                             (b * 3 - a - c * 3 + d) * (t * t * t)) *
                            0.5f);
        }
    }
    if (!isClosed) curve.push_back(points.back());
    return curve;
}

float GridNoise(float x, float y, int count, int seed) {
    auto value = [&](int cx, int cy) {
        // The remainder of a negative number is negative in C++, hence the added count: with 8
        // cells, -1 becomes 7. Equal wrapped cells give equal seeds, which makes the grid repeat.
        auto wrap = [&](int v) { return static_cast<uint32_t>((v % count + count) % count); };
        engine::Random random(wrap(cx) * 7919 + wrap(cy) * 104729 + static_cast<uint32_t>(seed) * 31);
        return random.Value();
    };
    int cx = static_cast<int>(std::floor(x));
    int cy = static_cast<int>(std::floor(y));
    float u = engine::SmoothStep(0, 1, x - static_cast<float>(cx));
    float v = engine::SmoothStep(0, 1, y - static_cast<float>(cy));
    float low = engine::Lerp(value(cx, cy), value(cx + 1, cy), u);
    float high = engine::Lerp(value(cx, cy + 1), value(cx + 1, cy + 1), u);
    return engine::Lerp(low, high, v);
}

} // namespace content
