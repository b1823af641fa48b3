#pragma once

#include "engine/physics/Collider.h"

namespace engine {

class CollisionMesh;
class Mesh;
class SkinnedMesh;

// The triangles of a mesh; on a body that may move by forces, their convex hull. Faces are solid from the
// side on which their corners run clockwise.
class MeshCollider final : public Collider {
    DESCRIBED(MeshCollider)

public:
    Ref<Mesh> GetMesh() const;
    void SetMesh(Ref<Mesh> newMesh); // its collision shape is made once and shared
    // Triangles made by code, as triples of indices.
    void SetTriangles(std::span<const Vector3> corners, std::span<const std::uint32_t> indices);

private:
    friend class ColliderState;
    Ref<CollisionMesh> collision;
};

} // namespace engine
