/*
 * Copies a given mesh into the canvas mesh, with all its submeshes joined under one texture; new
 * sources and textures mark what has to be renewed.
 */
#include "engine/ui/CanvasMesh.h"

namespace engine {

DESCRIBE(CanvasMesh) {
    c.Name("CanvasMesh").Base<Graphic>();
}

void CanvasMesh::SetMesh(Ref<Mesh> newMesh) {
    source = newMesh;
    MarkMesh();
}

void CanvasMesh::SetTexture(Ref<Texture> newTexture) {
    texture = newTexture;
    MarkMaterial();
}

void CanvasMesh::OnCreated() {
    Graphic::OnCreated();
    SetHitTarget(false);
}

void CanvasMesh::FillMesh(UiMesh& filled) {
    // Without a source the mesh stays empty, and the builder skips it.
    if (!source) return;
    std::span<const Vector3> positions = source->Positions();
    std::span<const Color32> colors = source->Colors();
    std::span<const Vector2> coordinates = source->TextureCoordinates();
    for (std::size_t i = 0; i < positions.size(); ++i) {
        // Missing coordinates fall back to the middle of the texture, missing colours to the
        // default one, so shorter lists are allowed.
        filled.vertices.push_back({positions[i],
                                   i < coordinates.size() ? coordinates[i] : Vector2{0.5f, 0.5f},
                                   i < colors.size() ? colors[i] : Color().To32()});
    }
    for (int part = 0; part < source->SubmeshCount(); ++part) {
        filled.indices.insert(filled.indices.end(), source->Triangles(part).begin(),
                              source->Triangles(part).end());
    }
}

} // namespace engine
