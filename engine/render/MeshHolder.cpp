/*
 * Swaps the mesh an object has and tells the Renderer beside it, if there is one.
 */
#include "engine/render/MeshHolder.h"

#include "engine/render/Renderer.h"

namespace engine {

DESCRIBE(MeshHolder) {
    c.Name("MeshHolder").Base<Component>();
    c.FIELD(mesh);
}

Ref<Mesh> MeshHolder::OwnMesh() {
    if (mesh && !isOwn) {
        SetMesh(mesh->Copy());
        // Set after SetMesh, which clears it; otherwise each call would copy again.
        isOwn = true;
    }
    return mesh;
}

void MeshHolder::SetMesh(Ref<Mesh> newMesh) {
    mesh = std::move(newMesh);
    isOwn = false;
    Handle<Renderer> renderer = Get<Renderer>();
    if (!renderer) return;
    renderer->LeaveJoined();
    renderer->MarkChanged();
}

} // namespace engine
