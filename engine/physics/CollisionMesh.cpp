/*
 * Prepares a triangle mesh for collision: a convex hull with few corners for moving bodies, and a
 * Bullet tree over the triangles for fixed ones. The constructor builds both from the same
 * corners, unscaled, so one mesh can serve many objects. Scale is applied late, by Scaled for the
 * hull and by VisitTriangles for the triangles, and both turn the corner order round when the
 * scale mirrors.
 */
#include "engine/physics/CollisionMesh.h"

#include "engine/physics/Bullet.h"

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <LinearMath/btConvexHullComputer.h>

namespace engine {

namespace {

constexpr int maxHullCorners = 64;

// Takes the farthest points in a fixed set of directions, which are fewer than maxHullCorners.
// Around can therefore call itself with the result and does not come back here a second time.
std::vector<Vector3> Reduced(std::span<const Vector3> points) {
    btConvexHullShape all(&points[0].x, int(points.size()), sizeof(Vector3));
    // A margin would push the found points outwards.
    all.setMargin(0);
    btShapeHull reduced(&all);
    reduced.buildHull(0);
    std::vector<Vector3> found;
    for (int i = 0; i < reduced.numVertices(); ++i) {
        found.push_back(FromBullet(reduced.getVertexPointer()[i]));
    }
    return found;
}

} // namespace

ConvexHull ConvexHull::Around(std::span<const Vector3> points) {
    if (points.empty()) return {};
    btConvexHullComputer computer;
    // The two zeros ask for no shrinking.
    computer.compute(&points[0].x, sizeof(Vector3), int(points.size()), 0, 0);
    if (computer.vertices.size() > maxHullCorners) return Around(Reduced(points));

    ConvexHull hull;
    // The mean of the corners, which lies inside the hull and tells below which way is out.
    Vector3 middle;
    for (int i = 0; i < computer.vertices.size(); ++i) {
        hull.corners.push_back(FromBullet(computer.vertices[i]));
        middle += hull.corners.back() / float(computer.vertices.size());
    }
    // Cuts each face into a fan of triangles around its first corner: a face 0, 1, 2, 3 gives 0,
    // 1, 2 and 0, 2, 3. The walk ends at the edge that leads back to that corner. The indices fit
    // 16 bits because of the limit on corners.
    for (int i = 0; i < computer.faces.size(); ++i) {
        const btConvexHullComputer::Edge* first = &computer.edges[computer.faces[i]];
        int a = first->getSourceVertex();
        for (auto* edge = first->getNextEdgeOfFace(); edge->getTargetVertex() != a;
             edge = edge->getNextEdgeOfFace()) {
            std::array face{std::uint16_t(a), std::uint16_t(edge->getSourceVertex()),
                            std::uint16_t(edge->getTargetVertex())};
            const Vector3& corner = hull.corners[face[0]];
            Vector3 normal = Cross(hull.corners[face[1]] - corner, hull.corners[face[2]] - corner);
            // Orders the corners so that this cross product points away from the middle on every
            // face.
            if (Dot(normal, corner - middle) < 0) std::swap(face[1], face[2]);
            hull.faces.push_back(face);
        }
    }
    return hull;
}

ConvexHull ConvexHull::Scaled(const Vector3& scale) const {
    ConvexHull scaled = *this;
    for (Vector3& corner : scaled.corners) corner = Scale(corner, scale);
    // An odd number of negative factors mirrors the hull and would turn its faces inside out; two
    // of them cancel out.
    if (scale.x * scale.y * scale.z < 0) {
        for (auto& face : scaled.faces) std::swap(face[1], face[2]);
    }
    return scaled;
}

CollisionMesh::CollisionMesh(std::vector<Vector3> newCorners, std::vector<std::uint32_t> newIndices)
    : corners(std::move(newCorners)), indices(std::move(newIndices)) {
    if (indices.size() < 3 || corners.empty())
        throw std::invalid_argument("a collision mesh needs triangles");
    // Starts at a corner, since an empty box at the origin would draw the origin into the bounds.
    bounds = {corners[0], {}};
    for (const Vector3& corner : corners) bounds.Encapsulate(corner);
    hull = ConvexHull::Around(corners);

    // Bullet keeps these pointers and copies nothing, so corners and indices must not change or
    // move while the tree lives.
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
    // Records how neighbouring triangles meet, so that contacts on the edges between them can be
    // corrected and bodies do not catch there. It needs the finished tree.
    seams = std::make_unique<btTriangleInfoMap>();
    btGenerateInternalEdgeInfo(tree.get(), seams.get());
}

CollisionMesh::~CollisionMesh() = default;

void CollisionMesh::VisitTriangles(const Vector3& scale, const Box& within,
                                   const TriangleVisitor& visitor) const {
    struct Callback final : btTriangleCallback {
        void processTriangle(btVector3* triangle, int, int) override {
            std::array<Vector3, 3> corners;
            for (int i = 0; i < 3; ++i) corners[i] = Scale(FromBullet(triangle[i]), scale);
            // Mirroring reverses the order of the corners, and this restores it.
            if (isMirrored) std::swap(corners[1], corners[2]);
            (*visitor)(corners);
        }
        Vector3 scale;
        bool isMirrored;
        const TriangleVisitor* visitor;
    } callback;
    callback.scale = scale;
    callback.isMirrored = scale.x * scale.y * scale.z < 0;
    callback.visitor = &visitor;

    // The tree is unscaled, so the box is divided by the scale instead. The tree compares boxes
    // only, so the visitor may also get triangles that miss `within`.
    Vector3 a = within.Min(), b = within.Max();
    for (int axis = 0; axis < 3; ++axis) {
        // A mesh flattened along an axis cannot be searched this way and yields no triangles.
        if (scale[axis] == 0) return;
        a[axis] /= scale[axis];
        b[axis] /= scale[axis];
    }
    // A negative factor swaps the ends: 2 to 4 at scale -2 becomes -1 to -2, which Min and Max put
    // in order.
    tree->processAllTriangles(&callback, ToBullet(Min(a, b)), ToBullet(Max(a, b)));
}

} // namespace engine
