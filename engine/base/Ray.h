#pragma once

#include "engine/base/Vector3.h"

namespace engine {

// A half line in space.
struct Ray {
    Vector3 origin;
    Vector3 direction = Vector3::Forward(); // length 1

    constexpr Vector3 At(float distance) const { return origin + direction * distance; }
    constexpr bool operator==(const Ray&) const = default;
};

} // namespace engine
