#pragma once

#include "engine/base/Quaternion.h"

namespace engine {

// A place and a direction without any scale.
struct Pose {
    Vector3 position;
    Quaternion rotation;

    Vector3 ToWorld(const Vector3& point) const { return position + rotation * point; }
    Vector3 ToLocal(const Vector3& point) const { return rotation.Inverse() * (point - position); }
    Pose operator*(const Pose& inner) const { return {ToWorld(inner.position), rotation * inner.rotation}; }
    bool operator==(const Pose&) const = default;
};

} // namespace engine
