/*
 * Tells whether two placed shapes touch and how deep two convex ones lie in each other, with
 * Bullet's GJK and EPA solver. Overlap hands two convex shapes straight to Touch, and a mesh with
 * a convex shape to TouchesMesh, which calls Touch for each triangle near it. Two meshes count as
 * apart.
 */
#include "engine/physics/world/Overlap.h"

#include "engine/physics/world/Bullet.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

namespace engine {

namespace {

// The solver needs a direction to start from, and coinciding origins give none, so the x axis
// stands in.
btVector3 GuessWay(const btTransform& from, const btTransform& to) {
    const btVector3 way = to.getOrigin() - from.getOrigin();
    return way.fuzzyZero() ? btVector3{1, 0, 0} : way;
}

bool Touch(const btConvexShape& a, const btTransform& placeA, const btConvexShape& b,
           const btTransform& placeB) {
    btGjkEpaSolver2::sResults found;
    const btVector3 guess = GuessWay(placeA, placeB);
    // The distance is one between cores, without the rounding that margins add.
    if (!btGjkEpaSolver2::Distance(&a, placeA, &b, placeB, guess, found)) return true;
    // Margins of 0.01 and 0.005 touch from a core distance of 0.015 downwards. A sphere's margin
    // is its whole radius.
    return found.distance <= a.getMarginNonVirtual() + b.getMarginNonVirtual();
}

bool TouchesMesh(const PlacedShape& mesh, const PlacedShape& other, const btConvexShape& form) {
    // The convex shape moves into the mesh's frame, so the triangles need no transform, only the
    // scale that the visit applies.
    Pose inMesh{mesh.pose.ToLocal(other.pose.position), mesh.pose.rotation.Inverse() * other.pose.rotation};
    btTransform place = ToBullet(inMesh);
    Box bounds = other.shape.Bounds().Transformed(Matrix4::Pose(inMesh.position, inMesh.rotation));
    bool isTouched = false;
    auto visit = [&](const std::array<Vector3, 3>& t) {
        // The visitor returns nothing and so cannot end the walk; after a touch it passes over the
        // rest.
        if (isTouched) return;
        btTriangleShape triangle(ToBullet(t[0]), ToBullet(t[1]), ToBullet(t[2]));
        triangle.setMargin(0);
        isTouched = Touch(triangle, btTransform::getIdentity(), form, place);
    };
    mesh.shape.Triangles()->VisitTriangles(mesh.shape.GetScale(), bounds, std::ref(visit));
    return isTouched;
}

} // namespace

bool Overlap(const PlacedShape& a, const btCollisionShape& formA, const PlacedShape& b,
             const btCollisionShape& formB) {
    if (a.shape.Triangles() && b.shape.Triangles()) return false;
    if (a.shape.Triangles()) return TouchesMesh(a, b, static_cast<const btConvexShape&>(formB));
    if (b.shape.Triangles()) return TouchesMesh(b, a, static_cast<const btConvexShape&>(formA));
    return Touch(static_cast<const btConvexShape&>(formA), ToBullet(a.pose),
                 static_cast<const btConvexShape&>(formB), ToBullet(b.pose));
}

float Depth(const btCollisionShape& a, const Pose& poseA, const btCollisionShape& b, const Pose& poseB) {
    if (!a.isConvex() || !b.isConvex()) return 0;
    const btTransform placeA = ToBullet(poseA), placeB = ToBullet(poseB);
    btGjkEpaSolver2::sResults found;
    const bool isInside = btGjkEpaSolver2::Penetration(static_cast<const btConvexShape*>(&a), placeA,
                                                       static_cast<const btConvexShape*>(&b), placeB,
                                                       GuessWay(placeA, placeB), found);
    // The solver gives depth as a negative distance: -0.03 becomes 3 cm.
    return isInside ? -found.distance : 0;
}

} // namespace engine
