#pragma once

#include "tools/town/geometry/Pose.h"

#include <string>

namespace town {

// One of the squares into which ground and scenery are cut.
struct Tile {
    static constexpr float size = 80; // metres

    int x = 0, z = 0;

    static Tile At(const Vector2& point) {
        return {int(std::floor(point.x / size)), int(std::floor(point.y / size))};
    }
    Rect Bounds() const { return {float(x) * size, float(z) * size, size, size}; }
    // "W2N0": counted from the origin to the west or east, and to the south or north.
    std::string Name() const {
        return (x < 0 ? "W" + std::to_string(-1 - x) : "E" + std::to_string(x)) +
               (z < 0 ? "S" + std::to_string(-1 - z) : "N" + std::to_string(z));
    }
    auto operator<=>(const Tile&) const = default;
};

} // namespace town
