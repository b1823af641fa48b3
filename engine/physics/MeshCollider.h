#pragma once

#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"

namespace engine {

// The triangles of a mesh; on a body, their convex hull. Faces are solid from the side on which their corners
// run clockwise. Without a mesh of its own it takes that of the MeshHolder on its object. For a skinned mesh
// as it stands, give the one that SkinnedMeshRenderer::PosedMesh makes.
class MeshCollider final : public Collider {
    DESCRIBED(MeshCollider)

public:
    Ref<Mesh> GetMesh() const;
    void SetMesh(Ref<Mesh> newMesh);

private:
    Shape MakeShape(const Vector3& scale, bool convex) const override;
    Vector3 Middle() const override { return {}; }

    Ref<Mesh> mesh;
};

} // namespace engine
