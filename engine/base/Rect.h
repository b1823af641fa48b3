#pragma once

#include "engine/base/Vector2.h"

namespace engine {

// A rectangle by its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect FromMinMax(const Vector2& min, const Vector2& max) {
        return {min.x, min.y, max.x - min.x, max.y - min.y};
    }

    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {x + width, y + height}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    // The upper and right edges are outside, so that neighbours share no point.
    constexpr bool Contains(const Vector2& p) const {
        return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height;
    }
    constexpr bool Overlaps(const Rect& o) const {
        return o.x < x + width && x < o.x + o.width && o.y < y + height && y < o.y + o.height;
    }
    constexpr bool operator==(const Rect&) const = default;
};

} // namespace engine
