#pragma once

#include "tools/town/geometry/Pose.h"

#include <array>
#include <cstdint>

namespace town {

// A point in whole millimetres, so that what two regions share is exactly equal.
struct ExactPoint {
    std::int64_t x = 0, y = 0;

    static ExactPoint Of(const Vector2& metres);
    Vector2 Metres() const { return {float(x) / 1000, float(y) / 1000}; }
    auto operator<=>(const ExactPoint&) const = default;
};
using Ring = std::vector<ExactPoint>;

// A part of the plane, of any shape. The inside lies to the left of each of its rings.
class Region {
public:
    Region() = default;
    explicit Region(const Outline& outline) { Add(outline); }
    explicit Region(const Rect& rect) : Region(Pose().Corners(rect)) {}

    // What is added may overlap what is there; the result of any operation below does not.
    void Add(const Outline& outline);
    void Add(const Region& other);

    Region operator+(const Region& other) const;
    Region operator-(const Region& other) const;
    Region operator&(const Region& other) const;
    Region Joined() const { return *this + Region(); }
    // Larger by so many metres all round, with round corners; smaller when negative.
    Region Grown(float metres) const;
    // The same with pointed corners.
    Region Widened(float metres) const;
    // With the inner corners filled up to this radius.
    Region Filleted(float radius) const { return Grown(radius).Grown(-radius); }

    bool IsEmpty() const { return rings.empty(); }
    bool Contains(const Vector2& point) const;
    const std::vector<Ring>& Rings() const { return rings; }
    std::vector<Outline> Outlines() const;
    // The same area as rings without holes.
    std::vector<Ring> Pieces() const;

private:
    Region Combined(const Region& other, int operation) const;
    Region Offset(float metres, bool isRound) const;

    std::vector<Ring> rings;
};

// The triangles that fill a ring without holes, by the numbers of their corners. Every corner is used, also
// those on a straight edge.
std::vector<std::array<int, 3>> Triangulate(const Ring& ring);

} // namespace town
