#pragma once

#include "engine/physics/world/CollisionMesh.h"
#include "engine/render/Mesh.h"

namespace engine {

// Keeps one collision mesh for each mesh that colliders show, as long as the mesh lives. Those of model files
// are made by the thread that reads the file.
class CollisionMeshes {
public:
    // Made at the first call, on whichever thread that is; none for a mesh without triangles.
    static std::shared_ptr<const CollisionMesh> Of(const Ref<Mesh>& mesh);
    // Makes those that are missing, on all threads at once.
    static void Prepare(std::span<const Ref<Mesh>> meshes);
};

} // namespace engine
