/*
 * Reads letters from a TrueType font as outlines for shapes. ReadLetters loads the font, finds the
 * scale at which a capital H is 1 high, and has OutlinesOf turn the curves of each glyph into
 * short straight lines. The stb library is compiled into this file with static functions, some of
 * which stay unused, hence the silenced warning.
 */
#include "tools/content/Lettering.h"

#include "engine/base/Files.h"

#define STB_TRUETYPE_IMPLEMENTATION
#define STBTT_STATIC
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_truetype.h>
#pragma GCC diagnostic pop

namespace content {
namespace {

std::vector<Outline> OutlinesOf(const stbtt_fontinfo& font, int glyph, float scale) {
    stbtt_vertex* vertices = nullptr;
    int count = stbtt_GetGlyphShape(&font, glyph, &vertices);
    std::vector<Outline> outlines;
    for (int i = 0; i < count; ++i) {
        const stbtt_vertex& v = vertices[i];
        Vector2 to = Vector2{float(v.x), float(v.y)} * scale;
        if (v.type == STBTT_vmove) {
            outlines.push_back({to});
            continue;
        }
        // A glyph starts each contour with a move, so there is an outline to continue here.
        Outline& outline = outlines.back();
        if (v.type == STBTT_vcurve) {
            constexpr int steps = 5;
            Vector2 from = outline.back(), bend = Vector2{float(v.cx), float(v.cy)} * scale;
            // Four points at t = 0.2 to 0.8 plus the end point make five lines. At t = 0.4 the
            // weights are 0.36, 0.48 and 0.16.
            for (int step = 1; step < steps; ++step) {
                float t = float(step) / steps;
                outline.push_back(from * ((1 - t) * (1 - t)) + bend * (2 * t * (1 - t)) + to * (t * t));
            }
        }
        outline.push_back(to);
    }
    stbtt_FreeShape(&font, vertices);
    return outlines;
}

} // namespace

std::vector<Letter> ReadLetters(const std::string& font, const std::string& text) {
    std::string file = "/usr/share/fonts/truetype/" + font + ".ttf";
    std::optional<std::string> bytes = engine::ReadText(file);
    // stb keeps pointing into the bytes, so they must live as long as this.
    stbtt_fontinfo info;
    if (!bytes || !stbtt_InitFont(&info, reinterpret_cast<const unsigned char*>(bytes->data()), 0))
        throw std::runtime_error("no font " + file);
    int left = 0, bottom = 0, right = 0, top = 0;
    stbtt_GetCodepointBox(&info, 'H', &left, &bottom, &right, &top);
    // With an H of 1400 font units, an advance of 1000 becomes 0.714.
    float scale = 1 / float(top);
    std::vector<Letter> letters;
    for (std::size_t i = 0; i < text.size(); ++i) {
        int glyph = stbtt_FindGlyphIndex(&info, text[i]), advance, bearing;
        stbtt_GetGlyphHMetrics(&info, glyph, &advance, &bearing);
        // Kerning depends on the next letter, so the last one has none.
        if (i + 1 < text.size()) advance += stbtt_GetCodepointKernAdvance(&info, text[i], text[i + 1]);
        letters.push_back({OutlinesOf(info, glyph, scale), float(advance) * scale});
    }
    return letters;
}

} // namespace content
