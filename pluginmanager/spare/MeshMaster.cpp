#include "pluginmanager/spare/MeshMaster.h"

#include "engine/base/Log.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/Renderer.h"
#include "pluginmanager/common/Surroundings.h"

namespace PM {

using namespace engine;

DESCRIBE(MeshMaster) {
    c.Base<Component>().FIELD(SizeForPixelPerfect).FIELD(mainCamera).FIELD(pixelPerfect);
    c.METHOD(SetMesh).METHOD(makePixelPerfect);
}

void MeshMaster::OnFrame() {
    if (!Surroundings::isInEditor) return;
    if (!std::exchange(isSetUVMapping, true)) SetMesh();
    if (std::exchange(isSetPixelPerfect, pixelPerfect) == pixelPerfect || !pixelPerfect) return;
    SetMesh();
    makePixelPerfect();
}

void MeshMaster::SetMesh() {
    Handle<MeshHolder> holder = Get<MeshHolder>();
    Ref<Mesh> mesh = holder ? holder->OwnMesh() : nullptr;
    if (!mesh) return;
    LogInfo("Vertcies Count=" + std::to_string(mesh->VertexCount()));
    constexpr std::array<Vector2, 6> corners = {{{1, 0}, {0, 0}, {0, 1}, {1, 0}, {0, 1}, {1, 1}}};
    std::vector<Vector2> coordinates(std::size_t(mesh->VertexCount()));
    std::copy_n(corners.begin(), std::min(corners.size(), coordinates.size()), coordinates.begin());
    mesh->SetTextureCoordinates(coordinates);
}

void MeshMaster::makePixelPerfect() {
    Handle<Renderer> renderer = Get<Renderer>();
    Ref<Material> material = renderer ? renderer->SharedMaterial() : nullptr;
    Ref<Texture> picture = material ? material->MainTexture() : nullptr;
    if (!picture || !mainCamera) return;
    float unitsPerPixel = 2 * mainCamera->orthographicSize / SizeForPixelPerfect.y;
    Transform().SetLocalScale(
        {float(picture->Width()) * unitsPerPixel, float(picture->Height()) * unitsPerPixel, 1});
}

} // namespace PM
