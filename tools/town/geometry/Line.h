#pragma once

#include "tools/town/geometry/Pose.h"

namespace town {

// The middle of a street or river: straights and round bends, with a height everywhere.
class Line {
public:
    struct Corner {
        Vector2 at;
        float radius = 0; // metres
    };
    struct Sample {
        Pose pose;
        float along = 0;  // metres from the start
        float radius = 0; // of the bend up to here; 0 on a straight
    };

    Line() = default;
    // Throws std::invalid_argument when two corners lie too close for their bends.
    explicit Line(const std::vector<Corner>& corners);

    float Length() const { return samples.back().along; }
    // Beyond its ends it goes straight on.
    Pose At(float along, float right = 0) const;
    float RadiusAt(float along) const { return After(along).radius; }
    float SlopeAt(float along) const;
    // How far along it comes closest to a point.
    float Nearest(const Vector2& point) const;
    Line Reversed() const;

    // As few places from one to another as keep the shape, at most `longest` apart, both ends included.
    std::vector<float> Stations(float from, float to, float longest) const;
    // The band between two distances to the right of the middle.
    Outline Band(float from, float to, float left, float right) const;

    std::vector<Sample> samples; // a few metres apart

private:
    const Sample& After(float along) const;
    void RunTo(const Vector2& end);
    void Bend(float degrees, float radius);
};

} // namespace town
