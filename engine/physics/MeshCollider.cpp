#include "engine/physics/MeshCollider.h"

#include "engine/physics/CollisionMeshes.h"
#include "engine/physics/Shape.h"

namespace engine {

DESCRIBE(MeshCollider) {
    c.Base<Collider>().FIELD(mesh);
}

void MeshCollider::SetMesh(Ref<Mesh> newMesh) {
    mesh = std::move(newMesh);
    Changed();
}

Shape MeshCollider::MakeShape(const Vector3& scale, bool convex) const {
    std::shared_ptr<const CollisionMesh> triangles = CollisionMeshes::Of(mesh);
    if (!triangles) return Shape::Nothing();
    return convex ? Shape::MakeHull(triangles, scale) : Shape::MakeMesh(std::move(triangles), scale);
}

} // namespace engine
