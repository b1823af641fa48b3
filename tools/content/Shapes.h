#pragma once

#include "tools/content/Facet.h"

namespace content {

// A box that stands on the origin. Its top may be smaller or larger and lean to a side.
struct BoxShape {
    Vector3 size{1, 1, 1};
    float bevel = 0;            // metres cut off every edge
    Vector2 top{1, 1};          // size of the top in x and z, as a part of the bottom's
    Vector2 lean;               // metres by which the top is shifted in x and z
    bool withoutBottom = false; // for what always stands on the ground
};
Facets MakeBox(const BoxShape& box, const Finish& finish);

// Turns a profile of (radius, height) about the y axis. It runs upwards on the outside and starts and ends on
// the axis, or closes into a ring.
Facets MakeTurned(const std::vector<Vector2>& profile, int sides, bool ring, const Finish& finish);

// Pushes an outline in x and y along z, half of the depth to either side.
Facets MakeExtruded(const std::vector<Vector2>& outline, float depth, float bevel, const Finish& finish);

// Turns a closed shape the right way out. Half a shape that the plane x = 0 closes counts as closed.
void TurnOutside(Facets& facets);

} // namespace content
