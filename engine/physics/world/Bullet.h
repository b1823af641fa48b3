/*
 * Converts vectors, rotations and poses between the engine and Bullet, component by component.
 */
#pragma once

#include "engine/physics/world/Pose.h"

#include <btBulletDynamicsCommon.h>

namespace engine {

// Our numbers go to Bullet and back unchanged.

inline btVector3 ToBullet(const Vector3& v) {
    return {v.x, v.y, v.z};
}
inline Vector3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline btQuaternion ToBullet(const Quaternion& q) {
    return {q.x, q.y, q.z, q.w};
}
inline Quaternion FromBullet(const btQuaternion& q) {
    return {q.x(), q.y(), q.z(), q.w()};
}
inline btTransform ToBullet(const Pose& pose) {
    return btTransform(ToBullet(pose.rotation), ToBullet(pose.position));
}
// Bullet keeps the rotation as a matrix, so the quaternion is computed anew and may come back with
// all its signs turned, which means the same rotation.
inline Pose FromBullet(const btTransform& t) {
    return {FromBullet(t.getOrigin()), FromBullet(t.getRotation())};
}

} // namespace engine
