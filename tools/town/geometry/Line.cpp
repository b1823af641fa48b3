/*
 * Turns corner points into a chain of samples and answers questions about places along it. The
 * constructor lays straights and arcs in turn, continuing from the last sample so far. Later
 * questions find the two samples around a distance and blend between them, so they need at least
 * two samples, with rising distances. Heights start at 0 here.
 */
#include "tools/town/geometry/Line.h"

#include <stdexcept>

namespace town {

using namespace engine;

namespace {
constexpr float straightStep = 2.5f; // metres between samples
constexpr float bendError = 0.04f;   // metres between a bend and its chords
} // namespace

// Needs two corners at least, as the first heading points from the first to the second.
Line::Line(const std::vector<Corner>& corners) {
    for (size_t i = 1; i < corners.size(); i++) {
        if (Distance(corners[i - 1].at, corners[i].at) < 1)
            throw std::invalid_argument("a stretch has no length");
    }
    samples.push_back({{corners[0].at, (corners[1].at - corners[0].at).Normalized()}});
    for (size_t i = 1; i < corners.size(); i++) {
        Vector2 ahead = (corners[i].at - corners[i - 1].at).Normalized();
        float turn = i + 1 < corners.size() ? -SignedAngle(ahead, corners[i + 1].at - corners[i].at) : 0;
        // The bend touches both stretches this far from the corner: 90 degrees at radius 10 take
        // 10 * tan 45 = 10 metres of each. The room is measured from the last sample, where the
        // previous bend ended, so two bends can't claim the same stretch beyond the 5 cm of slack.
        float before = corners[i].radius * Tan(ToRadians(std::abs(turn) / 2));
        if (std::abs(turn) > 170 || Dot(corners[i].at - samples.back().pose.at, ahead) < before - 0.05f)
            throw std::invalid_argument("a bend has no room for its radius");
        // Takes the exact heading, which drops the rounding of the last bend and turns the sample
        // at a corner without a radius.
        samples.back().pose.ahead = ahead;
        RunTo(corners[i].at - ahead * before);
        if (before > 0.05f) Bend(turn, corners[i].radius);
    }
}

void Line::RunTo(const Vector2& end) {
    // A copy, as push_back may move the samples.
    Sample start = samples.back();
    float length = Dot(end - start.pose.at, start.pose.ahead);
    if (length < 0.1f) return;
    int steps = int(std::ceil(length / straightStep));
    for (int i = 1; i <= steps; i++) {
        float share = float(i) / float(steps);
        samples.push_back(
            {{Lerp(start.pose.at, end, share), start.pose.ahead}, start.along + length * share});
    }
}

void Line::Bend(float degrees, float radius) {
    Sample start = samples.back();
    float toCentre = std::copysign(radius, degrees), length = ToRadians(std::abs(degrees)) * radius;
    Pose centre = start.pose.Moved(toCentre, 0);
    // A chord of length c strays up to c * c / (8 * radius) from its arc. Radius 10 allows 1.79
    // metres, so a quarter turn of 15.7 metres takes 9 steps.
    int steps = int(std::ceil(length / std::sqrt(8 * radius * bendError)));
    for (int i = 1; i <= steps; i++) {
        float share = float(i) / float(steps);
        samples.push_back(
            {centre.Turned(degrees * share).Moved(-toCentre, 0), start.along + length * share, radius});
    }
}

const Line::Sample& Line::After(float along) const {
    // The search leaves out the first sample and falls back on the last, so the result has a
    // predecessor even for places beyond the ends.
    return *std::ranges::lower_bound(samples.begin() + 1, samples.end() - 1, along, {}, &Sample::along);
}

Pose Line::At(float along, float right) const {
    if (along <= 0) return samples.front().pose.Moved(right, along);
    if (along >= Length()) return samples.back().pose.Moved(right, along - Length());
    const Sample &b = After(along), &a = *(&b - 1);
    float share = InverseLerp(a.along, b.along, along);
    Pose middle{Lerp(a.pose.at, b.pose.at, share), Lerp(a.pose.ahead, b.pose.ahead, share).Normalized(),
                Lerp(a.pose.height, b.pose.height, share)};
    return middle.Moved(right, 0);
}

float Line::SlopeAt(float along) const {
    const Sample &b = After(along), &a = *(&b - 1);
    return (b.pose.height - a.pose.height) / (b.along - a.along);
}

float Line::Nearest(const Vector2& point) const {
    float least = std::numeric_limits<float>::max(), along = 0;
    for (size_t i = 1; i < samples.size(); i++) {
        const Sample &a = samples[i - 1], &b = samples[i];
        float distance = DistanceToLine(point, a.pose.at, b.pose.at);
        if (distance >= least) continue;
        least = distance;
        along = Lerp(a.along, b.along, ShareAlong(point, a.pose.at, b.pose.at));
    }
    return along;
}

Line Line::Reversed() const {
    Line reversed;
    for (size_t i = samples.size(); i-- > 0;) {
        const Pose& pose = samples[i].pose;
        // A radius belongs to the piece that leads to its sample. Backwards, that piece comes from
        // the next sample, so its radius is taken.
        float radius = i + 1 < samples.size() ? samples[i + 1].radius : 0;
        reversed.samples.push_back(
            {{pose.at, -pose.ahead, pose.height}, Length() - samples[i].along, radius});
    }
    return reversed;
}

std::vector<float> Line::Stations(float from, float to, float longest) const {
    std::vector<float> stations{from};
    for (size_t i = 1; i + 1 < samples.size(); i++) {
        const Sample &sample = samples[i], &next = samples[i + 1];
        if (sample.along < from + 0.05f || sample.along > to - 0.05f) continue;
        bool isBent = sample.radius > 0 || next.radius > 0;
        // At a sample, SlopeAt tells the slope of the piece that ends there, so this compares the
        // pieces before and after it.
        bool isRounded = std::abs(SlopeAt(sample.along) - SlopeAt(next.along)) > 1e-4f;
        // With samples every 2.5 metres and a limit of 6, an even straight from 0 keeps 5, then
        // 10.
        if (isBent || isRounded || next.along - stations.back() > longest) stations.push_back(sample.along);
    }
    stations.push_back(to);
    return stations;
}

Outline Line::Band(float from, float to, float left, float right) const {
    // Within the line no gap exceeds its length, so stations come from bends and changes of slope
    // alone.
    std::vector<float> stations = Stations(from, to, Length());
    Outline outline;
    for (float along : stations) outline.push_back(At(along, right).at);
    for (size_t i = stations.size(); i-- > 0;) outline.push_back(At(stations[i], left).at);
    return outline;
}

} // namespace town
