#pragma once

#include "tools/content/Facet.h"
#include "tools/town/ground/Tile.h"
#include "tools/town/layout/Town.h"

namespace town {

// All that a wheel stands on, as one skin without gaps or overlaps. Kerbs are steep faces of it.
class Ground {
public:
    struct Triangle {
        std::array<Vector3, 3> corners; // clockwise from above
        Color32 color;
        bool isGrass = false;
        bool isAsphalt = false;
        bool isLand = false; // free to be built on
    };

    explicit Ground(const Town& town);

    // None over water and beyond the land.
    std::optional<float> HeightAt(const Vector2& point) const;
    // The same, with that of the relief where there is no ground.
    Vector3 On(const Vector2& point) const;
    // The outline has no dents.
    void ForEachUnder(const Outline& outline, const std::function<void(const Triangle&)>& visit) const;
    // A region as faces that lie on the ground, to about a kerb's height.
    content::Facets Drape(const Region& region) const;

    const Rect extent;
    std::vector<Triangle> triangles;

private:
    const Town& town;
    Grid<int> byPlace{8};
};

} // namespace town
