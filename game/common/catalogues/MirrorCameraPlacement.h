#pragma once

#include "engine/base/Vector3.h"

namespace Lotmark::Cameras {

// Where one mirror of a vehicle looks from, in the vehicle's axes.
struct MirrorCameraPlacement {
    enum class Placement : std::int32_t { left = 0, right = 1, middle = 2 };

    Placement placement = Placement::left;
    engine::Vector3 localPosition;
    engine::Vector3 localRotation; // degrees
};

} // namespace Lotmark::Cameras
