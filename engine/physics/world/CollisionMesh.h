#pragma once

#include "engine/base/Box.h"

#include <functional>
#include <memory>
#include <span>
#include <vector>

class btBvhTriangleMeshShape;
class btTriangleIndexVertexArray;
struct btTriangleInfoMap;

namespace engine {

// A closed convex body: its corners, and its faces as triples of them, clockwise as seen from outside.
struct ConvexHull {
    std::vector<Vector3> corners;
    std::vector<std::array<std::uint16_t, 3>> faces;

    // Around the points, with at most 64 corners.
    static ConvexHull Around(std::span<const Vector3> points);
    ConvexHull Scaled(const Vector3& scale) const;
};

// The triangles of one mesh prepared for collisions: made once, shared by all colliders that show the mesh.
class CollisionMesh {
public:
    CollisionMesh(std::vector<Vector3> corners, std::vector<std::uint32_t> indices);
    ~CollisionMesh();
    CollisionMesh(const CollisionMesh&) = delete;

    const ConvexHull& Hull() const { return hull; }
    const Box& Bounds() const { return bounds; }
    btBvhTriangleMeshShape& Tree() const { return *tree; }

    // The triangles of the scaled mesh whose bounds touch the box.
    using TriangleVisitor = std::function<void(const std::array<Vector3, 3>& triangle)>;
    void VisitTriangles(const Vector3& scale, const Box& within, const TriangleVisitor& visitor) const;
    // Those whose bounds come within the radius of a line.
    void VisitTrianglesAlong(const Vector3& scale, const Vector3& from, const Vector3& to, float radius,
                             const TriangleVisitor& visitor) const;

private:
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> indices;
    Box bounds;
    ConvexHull hull;
    std::unique_ptr<btTriangleIndexVertexArray> triangles;
    std::unique_ptr<btTriangleInfoMap> seams; // the angles between neighbouring triangles
    std::unique_ptr<btBvhTriangleMeshShape> tree;
};

} // namespace engine
