#pragma once

#include "engine/text/FontFaces.h"

#include <span>

namespace engine {

// One glyph of a word. Measures are pixels.
struct ShapedGlyph {
    std::uint32_t glyph = 0;
    int character = 0; // the first of the word that it shows
    float advance = 0;
    float x = 0; // moved by this
    float y = 0;
};

// A word as HarfBuzz shaped it: glyphs from left to right, and the width of each of its characters.
struct ShapedWord {
    std::span<const ShapedGlyph> Glyphs() const { return glyphs; }

    std::vector<ShapedGlyph> glyphs;
    std::vector<float> widths;
    float width = 0;
};

// Remembers how words are shaped, because most texts repeat them.
class ShapedWords {
public:
    static const ShapedWord& Get(FontFace& face, int size, std::u32string_view word, bool rightToLeft);
    static bool IsRightToLeft(char32_t character); // letters of Hebrew, Arabic and their like
    static bool JoinsPrevious(char32_t character); // marks and joiners
    static void ForgetIfMany();                    // to be called while nobody holds one
};

} // namespace engine
