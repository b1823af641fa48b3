#pragma once

#include "engine/base/Rect.h"
#include "engine/text/FontFaces.h"

namespace engine {

// A drawn glyph: its place on a page of the atlas, and around the point where it stands on the line.
struct GlyphPicture {
    bool isDrawn = false; // it may also be empty, like a blank
    int page = -1;
    Rect coordinates; // in 0..1 of the page
    Rect area;        // pixels, y upwards
};

// Draws glyphs at the size that they have on the screen and keeps them.
class GlyphPictures {
public:
    static constexpr int steps = 4; // a glyph may stand at quarters of a pixel

    static GlyphPicture Get(FontFace& face, int size, std::uint32_t glyph, int step);
};

} // namespace engine
