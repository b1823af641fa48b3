/*
 * Three whole numbers with arithmetic done on each component, turned into a Vector3 only by an
 * explicit cast.
 */
#pragma once

#include "engine/base/Vector3.h"

#include <cstdint>

namespace engine {

// A cell of a grid in space.
struct IntVector3 {
    int32_t x = 0;
    int32_t y = 0;
    int32_t z = 0;

    // Components beyond 2^24 may be rounded, as float has 24 significant bits: 16777217 becomes
    // 16777216.
    constexpr explicit operator Vector3() const {
        return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)};
    }
    constexpr IntVector3 operator-() const { return {-x, -y, -z}; }
    constexpr IntVector3 operator+(const IntVector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr IntVector3 operator-(const IntVector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    // Scales each component: (1, 2, 3) * 2 gives (2, 4, 6).
    constexpr IntVector3 operator*(int32_t f) const { return {x * f, y * f, z * f}; }
    constexpr IntVector3& operator+=(const IntVector3& o) { return *this = *this + o; }
    constexpr IntVector3& operator-=(const IntVector3& o) { return *this = *this - o; }
    constexpr bool operator==(const IntVector3&) const = default;
};

} // namespace engine
