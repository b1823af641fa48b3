/*
 * Collects the vertices and triangle indices of an element; a quad is appended as four vertices
 * and two triangles. A single glyph marks the whole mesh as showing glyphs until Clear.
 */
#include "engine/ui/UiMesh.h"

namespace engine {

void UiMesh::Clear() {
    vertices.clear();
    indices.clear();
    showsGlyphs = false;
}

void UiMesh::AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    indices.insert(indices.end(), {a, b, c});
}

void UiMesh::AddQuad(const CanvasVertex& a, const CanvasVertex& b, const CanvasVertex& c,
                     const CanvasVertex& d) {
    // Taken before the insertion: with 4 vertices present the triangles are 4, 5, 6 and 6, 7, 4.
    auto first = std::uint32_t(vertices.size());
    vertices.insert(vertices.end(), {a, b, c, d});
    indices.insert(indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void UiMesh::AddGlyph(std::span<const CanvasVertex, 4> corners) {
    showsGlyphs = true;
    AddQuad(corners[0], corners[1], corners[2], corners[3]);
}

void UiMesh::AddQuad(const Rect& area, const Rect& coordinates, Color32 color) {
    Vector2 min = area.Min(), max = area.Max(), from = coordinates.Min(), to = coordinates.Max();
    // Goes round from (min, min) by way of (min, max).
    AddQuad({{min.x, min.y, 0}, {from.x, from.y}, color}, {{min.x, max.y, 0}, {from.x, to.y}, color},
            {{max.x, max.y, 0}, {to.x, to.y}, color}, {{max.x, min.y, 0}, {to.x, from.y}, color});
}

} // namespace engine
