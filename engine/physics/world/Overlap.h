#pragma once

#include "engine/physics/world/MassProperties.h"

namespace engine {

// Whether two placed shapes share any space. The forms are those that Bullet has of them.
bool Overlap(const PlacedShape& a, const btCollisionShape& formA, const PlacedShape& b,
             const btCollisionShape& formB);
// Metres by which they would have to part; 0 for triangles, which have no inside.
float Depth(const btCollisionShape& a, const Pose& poseA, const btCollisionShape& b, const Pose& poseB);

} // namespace engine
