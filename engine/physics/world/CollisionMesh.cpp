/*
 * Prepares a mesh for Bullet as a bounding box, a convex hull with few corners and a tree over its
 * triangles. The constructor makes all three at the mesh's own scale. The queries carry the
 * searched region back into the unscaled mesh, let the tree find triangles there and hand each one
 * on scaled. The tree reads the corners and indices in place, so both vectors must stay unchanged
 * while it exists.
 */
#include "engine/physics/world/CollisionMesh.h"

#include "engine/physics/world/Bullet.h"

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <LinearMath/btConvexHullComputer.h>

namespace engine {

namespace {

constexpr int maxHullCorners = 64;

// Needs at least one point. btShapeHull looks for the furthest point in 42 fixed directions, so
// the result stays below maxHullCorners and Around calls itself once at most.
std::vector<Vector3> Reduced(std::span<const Vector3> points) {
    btConvexHullShape all(&points[0].x, int(points.size()), sizeof(Vector3));
    all.setMargin(0);
    btShapeHull reduced(&all);
    reduced.buildHull(0);
    std::vector<Vector3> found;
    for (int i = 0; i < reduced.numVertices(); ++i) {
        found.push_back(FromBullet(reduced.getVertexPointer()[i]));
    }
    return found;
}

// Hands on the triangles that the tree finds as those of the scaled mesh.
struct ScaledTriangles final : btTriangleCallback {
    ScaledTriangles(const Vector3& scale, const CollisionMesh::TriangleVisitor& visitor)
        : scale(scale), visitor(visitor) {}

    void processTriangle(btVector3* triangle, int, int) override {
        std::array<Vector3, 3> corners;
        for (int i = 0; i < 3; ++i) corners[i] = Scale(FromBullet(triangle[i]), scale);
        // A mirroring scale reverses the winding. Swapping two corners keeps the front of the
        // triangle in front.
        if (scale.x * scale.y * scale.z < 0) std::swap(corners[1], corners[2]);
        visitor(corners);
    }
    // Unscaled would divide by zero for such a scale, so both queries find nothing then.
    bool IsFlattened() const { return scale.x == 0 || scale.y == 0 || scale.z == 0; }
    Vector3 Unscaled(const Vector3& v) const { return {v.x / scale.x, v.y / scale.y, v.z / scale.z}; }

    Vector3 scale;
    const CollisionMesh::TriangleVisitor& visitor;
};

} // namespace

ConvexHull ConvexHull::Around(std::span<const Vector3> points) {
    if (points.empty()) return {};
    btConvexHullComputer computer;
    computer.compute(&points[0].x, sizeof(Vector3), int(points.size()), 0, 0);
    if (computer.vertices.size() > maxHullCorners) return Around(Reduced(points));

    ConvexHull hull;
    Vector3 middle;
    for (int i = 0; i < computer.vertices.size(); ++i) {
        hull.corners.push_back(FromBullet(computer.vertices[i]));
        middle += hull.corners.back() / float(computer.vertices.size());
    }
    for (int i = 0; i < computer.faces.size(); ++i) {
        const btConvexHullComputer::Edge* first = &computer.edges[computer.faces[i]];
        int a = first->getSourceVertex();
        // Cuts the face into a fan: corners 0, 1, 2, 3 give the triangles 0 1 2 and 0 2 3, and the
        // edge that leads back to 0 ends the loop.
        for (auto* edge = first->getNextEdgeOfFace(); edge->getTargetVertex() != a;
             edge = edge->getNextEdgeOfFace()) {
            std::array face{std::uint16_t(a), std::uint16_t(edge->getSourceVertex()),
                            std::uint16_t(edge->getTargetVertex())};
            const Vector3& corner = hull.corners[face[0]];
            Vector3 normal = Cross(hull.corners[face[1]] - corner, hull.corners[face[2]] - corner);
            // The average of the corners lies inside the hull, so a normal that points towards it
            // shows a triangle wound the wrong way round.
            if (Dot(normal, corner - middle) < 0) std::swap(face[1], face[2]);
            hull.faces.push_back(face);
        }
    }
    return hull;
}

ConvexHull ConvexHull::Scaled(const Vector3& scale) const {
    ConvexHull scaled = *this;
    for (Vector3& corner : scaled.corners) corner = Scale(corner, scale);
    if (scale.x * scale.y * scale.z < 0) {
        for (auto& face : scaled.faces) std::swap(face[1], face[2]);
    }
    return scaled;
}

CollisionMesh::CollisionMesh(std::vector<Vector3> newCorners, std::vector<std::uint32_t> newIndices)
    : corners(std::move(newCorners)), indices(std::move(newIndices)) {
    if (indices.size() < 3 || corners.empty())
        throw std::invalid_argument("a collision mesh needs triangles");
    // Starts at a corner, since a box started at the origin would take in the origin too.
    bounds = {corners[0], {}};
    for (const Vector3& corner : corners) bounds.Encapsulate(corner);
    hull = ConvexHull::Around(corners);

    btIndexedMesh part;
    part.m_numTriangles = int(indices.size() / 3);
    part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(indices.data());
    part.m_triangleIndexStride = 3 * sizeof(std::uint32_t);
    part.m_numVertices = int(corners.size());
    part.m_vertexBase = reinterpret_cast<const unsigned char*>(corners.data());
    part.m_vertexStride = sizeof(Vector3);
    triangles = std::make_unique<btTriangleIndexVertexArray>();
    triangles->addIndexedMesh(part, PHY_INTEGER);
    tree = std::make_unique<btBvhTriangleMeshShape>(triangles.get(), true);
    tree->setMargin(0);
    seams = std::make_unique<btTriangleInfoMap>();
    // This also gives the tree a bare pointer to the seams, so they have to live as long as it
    // does.
    btGenerateInternalEdgeInfo(tree.get(), seams.get());
}

CollisionMesh::~CollisionMesh() = default;

void CollisionMesh::VisitTriangles(const Vector3& scale, const Box& within,
                                   const TriangleVisitor& visitor) const {
    ScaledTriangles found(scale, visitor);
    if (found.IsFlattened()) return;
    // A negative scale makes the ends change places: x from 2 to 6 at scale -2 becomes -1 to -3,
    // so Min and Max put them in order again.
    Vector3 a = found.Unscaled(within.Min()), b = found.Unscaled(within.Max());
    tree->processAllTriangles(&found, ToBullet(Min(a, b)), ToBullet(Max(a, b)));
}

void CollisionMesh::VisitTrianglesAlong(const Vector3& scale, const Vector3& from, const Vector3& to,
                                        float radius, const TriangleVisitor& visitor) const {
    constexpr float slack = 0.001f; // metres, for a line that runs along the side of a triangle's bounds
    ScaledTriangles found(scale, visitor);
    if (found.IsFlattened()) return;
    // At scale 2 a radius of 0.5 becomes 0.2505 in the mesh. The absolute value drops the sign
    // that a mirroring scale brings in.
    btVector3 reach = ToBullet(found.Unscaled(Vector3::One() * (radius + slack))).absolute();
    tree->performConvexcast(&found, ToBullet(found.Unscaled(from)), ToBullet(found.Unscaled(to)), -reach,
                            reach);
}

} // namespace engine
