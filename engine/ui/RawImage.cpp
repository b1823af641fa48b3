#include "engine/ui/RawImage.h"

namespace engine {

DESCRIBE(RawImage) {
    c.Name("RawImage").Base<Graphic>();
    c.FIELD(texture).FIELD(part);
}

void RawImage::SetTexture(Ref<Texture> newTexture) {
    if (texture == newTexture) return;
    texture = newTexture;
    MarkMaterial();
}

void RawImage::SetPart(const engine::Rect& newPart) {
    if (part == newPart) return;
    part = newPart;
    MarkMesh();
}

void RawImage::FillMesh(UiMesh& mesh) {
    mesh.AddQuad(Rect().Area(), part, Color().To32());
}

} // namespace engine
