/*
 * Makes a collider's shape from a mesh, its own or that of the MeshHolder beside it, by way of the
 * shared CollisionMeshes.
 */
#include "engine/physics/MeshCollider.h"

#include "engine/physics/world/CollisionMeshes.h"
#include "engine/physics/world/Shape.h"
#include "engine/render/MeshHolder.h"

namespace engine {

DESCRIBE(MeshCollider) {
    c.Name("MeshCollider").Base<Collider>().FIELD(mesh);
}

Ref<Mesh> MeshCollider::GetMesh() const {
    if (mesh) return mesh;
    Handle<MeshHolder> holder = Object().Get<MeshHolder>();
    return holder ? holder->SharedMesh() : nullptr;
}

void MeshCollider::SetMesh(Ref<Mesh> newMesh) {
    mesh = std::move(newMesh);
    Changed();
}

Shape MeshCollider::MakeShape(const Vector3& scale, bool convex) const {
    std::shared_ptr<const CollisionMesh> triangles = CollisionMeshes::Of(GetMesh());
    // No mesh, or one without triangles, is no error: the collider is just empty.
    if (!triangles) return Shape::Nothing();
    // `convex` is set for a body, which gets the hull instead of the triangles.
    return convex ? Shape::MakeHull(triangles, scale) : Shape::MakeMesh(std::move(triangles), scale);
}

} // namespace engine
