/*
 * A pair of whole numbers with arithmetic done on each component, turned into a Vector2 only by an
 * explicit cast.
 */
#pragma once

#include "engine/base/Vector2.h"

#include <cstdint>

namespace engine {

// A cell of a grid, or a size in pixels.
struct IntVector2 {
    int32_t x = 0;
    int32_t y = 0;

    // The cast can round: float holds each whole number only up to 2^24, so 16777217 becomes
    // 16777216.
    constexpr explicit operator Vector2() const { return {static_cast<float>(x), static_cast<float>(y)}; }
    constexpr IntVector2 operator-() const { return {-x, -y}; }
    constexpr IntVector2 operator+(const IntVector2& o) const { return {x + o.x, y + o.y}; }
    constexpr IntVector2 operator-(const IntVector2& o) const { return {x - o.x, y - o.y}; }
    constexpr IntVector2 operator*(int32_t f) const { return {x * f, y * f}; }
    constexpr IntVector2& operator+=(const IntVector2& o) { return *this = *this + o; }
    constexpr IntVector2& operator-=(const IntVector2& o) { return *this = *this - o; }
    constexpr bool operator==(const IntVector2&) const = default;
};

} // namespace engine
