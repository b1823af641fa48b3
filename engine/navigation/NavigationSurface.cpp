/*
 * Gathers the triangles of all marked surfaces into one list in world space and has a single
 * navigation mesh baked from it. Surfaces without a mesh holder or a mesh are passed over.
 */
#include "engine/navigation/NavigationSurface.h"

#include "engine/render/MeshHolder.h"
#include "engine/scene/Scene.h"

namespace engine {

DESCRIBE(NavigationSurface) {
    c.Name("NavigationSurface").Base<Component>();
}

Ref<NavigationMesh> NavigationSurface::BakeAll() {
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> indices;
    for (const Handle<NavigationSurface>& surface : scenes.FindAll<NavigationSurface>()) {
        Handle<MeshHolder> holder = surface->Get<MeshHolder>();
        Ref<Mesh> mesh = holder ? holder->SharedMesh() : nullptr;
        if (!mesh) continue;
        // The indices of each mesh count from 0, so they are shifted by the corners gathered
        // before it: after a mesh of 100 corners, index 2 of the next one becomes 102.
        auto first = std::uint32_t(corners.size());
        for (const Vector3& corner : mesh->Positions())
            corners.push_back(surface->Transform().ToWorld(corner));
        for (int part = 0; part < mesh->SubmeshCount(); ++part) {
            for (std::uint32_t index : mesh->Triangles(part)) indices.push_back(first + index);
        }
    }
    return indices.empty() ? nullptr : NavigationMesh::Bake(corners, indices);
}

} // namespace engine
