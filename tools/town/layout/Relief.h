#pragma once

#include "tools/town/geometry/Grid.h"
#include "tools/town/layout/Site.h"

namespace town {

// The lie of the land: hills, with level beds for streets, yards and water. Kerbs are not part of it.
class Relief {
public:
    Relief(const Plan& plan, const Streets& streets, const std::deque<Site>& sites);

    float At(const Vector2& point) const;
    // Whether a street climbs within the area.
    bool HasSlopingStreet(const Rect& area) const;
    // Metres beyond the edge of the town; below 0 inside.
    float Beyond(const Vector2& point) const;

private:
    // Level to both sides of a line.
    struct Bed {
        Pose a, b;
        float halfWidth;
        bool isStreet;
    };

    void AddBed(const Bed& bed);
    float Untouched(const Vector2& point) const;

    const Plan& plan;
    Grid<Bed> beds{32};
};

// Smooth chance from 0 to 1 that changes over about a unit.
float Noise(const Vector2& point);

} // namespace town
