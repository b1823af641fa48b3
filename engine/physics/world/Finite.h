#pragma once

#include "engine/physics/RigidBody.h"

namespace engine {

inline bool IsFinite(float value) {
    return std::isfinite(value);
}
inline bool IsFinite(const Vector3& v) {
    return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z);
}
inline bool IsFinite(const Quaternion& q) {
    return std::isfinite(q.x) && std::isfinite(q.y) && std::isfinite(q.z) && std::isfinite(q.w);
}

void LogRefusal(const RigidBody& body, const char* what); // once for each body

// One number that is none would spread through the whole world, and poses and speeds come from other players
// too: such values are refused.
template <class... V>
bool RequireFinite(const RigidBody& body, const char* what, const V&... values) {
    if ((IsFinite(values) && ...)) return true;
    LogRefusal(body, what);
    return false;
}

} // namespace engine
