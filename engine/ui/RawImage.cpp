#include "engine/ui/RawImage.h"

namespace engine {

DESCRIBE(RawImage) {
    c.Name("RawImage").Base<Graphic>();
    c.FIELD(texture).FIELD(part).FIELD(isRound);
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
    engine::Rect area = Rect().Area();
    if (!isRound) return mesh.AddQuad(area, part, Color().To32());
    constexpr std::uint32_t corners = 48;
    for (std::uint32_t i = 0; i < corners; ++i) {
        float angle = 2 * Pi * float(i) / corners;
        Vector2 share = (Vector2{Sin(angle), Cos(angle)} + Vector2::One()) / 2;
        Vector2 place = area.Min() + engine::Scale(share, area.Size());
        Vector2 shown = part.Min() + engine::Scale(share, part.Size());
        mesh.vertices.push_back({{place.x, place.y, 0}, shown, Color().To32()});
        if (i > 1) mesh.AddTriangle(0, i - 1, i);
    }
}

} // namespace engine
