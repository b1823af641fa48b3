#pragma once

#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

// Says which mesh the object has; the MeshRenderer beside it draws it, colliders may use it.
class MeshHolder final : public Component {
    DESCRIBED(MeshHolder)

public:
    Ref<Mesh> SharedMesh() const { return mesh; }
    // A copy for this holder alone, made when first asked for.
    Ref<Mesh> OwnMesh();
    void SetMesh(Ref<Mesh> newMesh);

private:
    Ref<Mesh> mesh;
    bool isOwn = false;
};

} // namespace engine
