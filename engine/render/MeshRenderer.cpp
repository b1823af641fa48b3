/*
 * Finds the mesh to draw through a handle that is looked up again while empty.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/render/MeshHolder.h"

namespace engine {

DESCRIBE(MeshRenderer) {
    c.Name("MeshRenderer").Base<Renderer>();
}

Ref<Mesh> MeshRenderer::Mesh() const {
    if (!holder) holder = Get<MeshHolder>();
    return holder ? holder->SharedMesh() : nullptr;
}

} // namespace engine
