#pragma once

#include "engine/render/CanvasBatch.h"

namespace engine {

// The triangles of one element, in its own coordinates. Texture coordinates count within the element's
// picture.
struct UiMesh {
    std::vector<CanvasVertex> vertices;
    std::vector<std::uint32_t> indices;
    bool showsGlyphs = false; // its coordinates are those of text quads

    void Clear();
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);
    // Corners in turn; two triangles.
    void AddQuad(const CanvasVertex& a, const CanvasVertex& b, const CanvasVertex& c, const CanvasVertex& d);
    void AddGlyph(std::span<const CanvasVertex, 4> corners); // of a text quad, perhaps moved
    void AddQuad(const Rect& area, const Rect& coordinates, Color32 color);
};

} // namespace engine
