/*
 * Three independent aids for looking at meshes and their vertex colours. One rebuilds its own mesh
 * whenever the UI hands it new geometry and then raises an event; one copies the renderer's bounds
 * each frame. The third changes a shared mesh on request.
 */
#include "game/common/spare/MeshAids.h"

#include "engine/render/MeshHolder.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiMesh.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MeshDebuggerProxyUI) {
    c.Base<MeshEffect>();
}

DESCRIBE(MeshSizeDisplay) {
    c.Base<Component>().FIELD(rendererBounds);
}

DESCRIBE(ColorizeMeshWithArrayIndex) {
    c.Base<Component>().FIELD(textureIndex).METHOD(ColorizeMesh).METHOD(ClearPropertyBlock);
}

void MeshDebuggerProxyUI::ChangeMesh(UiMesh& built) {
    std::vector<Vector3> positions;
    std::vector<Vector2> coordinates;
    std::vector<Color32> colors;
    for (const CanvasVertex& vertex : built.vertices) {
        positions.push_back(vertex.position);
        coordinates.push_back(vertex.coordinates);
        colors.push_back(vertex.color);
    }
    // Emptied first, so that the old triangles never point past the end of a shorter vertex list.
    mesh->Clear();
    mesh->SetPositions(positions);
    mesh->SetTextureCoordinates(coordinates);
    mesh->SetColors(colors);
    mesh->SetTriangles(built.indices);
    // Raised last, so that listeners find the mesh complete.
    callback.Raise();
}

void MeshSizeDisplay::OnFrame() {
    if (Handle<Renderer> renderer = Get<Renderer>()) rendererBounds = renderer->Bounds();
}

void ColorizeMeshWithArrayIndex::ColorizeMesh() {
    // The mesh is shared, so every object that uses it gets the new colours.
    Ref<Mesh> mesh = Get<MeshHolder>() ? Get<MeshHolder>()->SharedMesh() : nullptr;
    if (!mesh) return;
    std::vector<Color32> colors(mesh->Colors().begin(), mesh->Colors().end());
    for (Color32& color : colors) {
        // Only red changes: with index 3, (255, 10, 20, 255) becomes (3, 10, 20, 255). A mesh
        // without colours has no entries here and gets none.
        color.r = textureIndex;
        Nembrio::Log::InfoFormat("RGBA({0}, {1}, {2}, {3})", int(color.r), int(color.g), int(color.b),
                                 int(color.a));
    }
    mesh->SetColors(colors);
}

void ColorizeMeshWithArrayIndex::ClearPropertyBlock() {
    if (Handle<Renderer> renderer = Get<Renderer>()) renderer->SetOverrides({});
}

} // namespace Lotmark
