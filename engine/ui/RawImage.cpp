/*
 * Fills the mesh with a plain quad or, with round corners, with a fan of triangles, both showing
 * the chosen part of the texture. A new texture marks only the material, a new part only the mesh.
 */
#include "engine/ui/RawImage.h"

namespace engine {

DESCRIBE(RawImage) {
    c.Name("RawImage").Base<Graphic>();
    c.FIELD(texture).FIELD(part).FIELD(roundness);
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
    if (roundness <= 0) return mesh.AddQuad(area, part, Color().To32());
    constexpr std::uint32_t corners = 48; // none of them on an axis
    for (std::uint32_t i = 0; i < corners; ++i) {
        float angle = 2 * Pi * (float(i) + 0.5f) / corners;
        Vector2 way{Sin(angle), Cos(angle)};
        // The corner's centre in -1..1 of the rectangle. At roundness 0.2 on 200 by 100 units, a
        // corner is 20 wide and 10 high.
        Vector2 middle{std::copysign(1 - roundness, way.x), std::copysign(1 - roundness, way.y)};
        Vector2 share = (middle + way * roundness + Vector2::One()) / 2;
        Vector2 place = area.Min() + engine::Scale(share, area.Size());
        Vector2 shown = part.Min() + engine::Scale(share, part.Size());
        mesh.vertices.push_back({{place.x, place.y, 0}, shown, Color().To32()});
        // The fan counts from vertex 0, so the mesh must come in empty.
        if (i > 1) mesh.AddTriangle(0, i - 1, i);
    }
}

} // namespace engine
