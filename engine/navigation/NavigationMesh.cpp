/*
 * Carries a navigation mesh as plain bytes, read from a .navmesh file or baked from triangles.
 * Both ways end in FromBytes, which takes the bytes as they are without looking into them. They
 * reach the crowd only when Use is called, so a mesh can be loaded or baked without changing where
 * agents walk.
 */
#include "engine/navigation/NavigationMesh.h"

#include "engine/base/Files.h"
#include "engine/navigation/MeshBaker.h"
#include "engine/navigation/NavigationCrowd.h"

namespace engine {

DESCRIBE(NavigationMesh) {
    c.Name("NavigationMesh").Base<Resource>();
    c.With(ReadFrom{{".navmesh"}, [](const std::filesystem::path& file) -> Ref<Resource> {
                        return NavigationMesh::FromBytes(ReadBytes(file).value());
                    }});
}

Ref<NavigationMesh> NavigationMesh::Bake(std::span<const Vector3> corners,
                                         std::span<const std::uint32_t> indices) {
    return FromBytes(BakeTiles(corners, indices));
}

Ref<NavigationMesh> NavigationMesh::FromBytes(Bytes bytes) {
    auto mesh = Make<NavigationMesh>();
    mesh->bytes = std::move(bytes);
    return mesh;
}

void NavigationMesh::Use() {
    NavigationCrowd::Get().SetMesh(bytes);
}

} // namespace engine
