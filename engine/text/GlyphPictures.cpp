/*
 * Draws glyphs with FreeType, puts them into the PictureAtlas and remembers where they are. Get
 * looks a glyph up by face, size, glyph and step, and calls Draw when it is new. The remembered
 * places hold for one generation of the atlas and are forgotten when that changes.
 */
#include "engine/text/GlyphPictures.h"

#include "engine/render/PictureAtlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace engine {
namespace {

constexpr int largest = 400; // pixels of a size that is drawn; larger ones are stretched
constexpr int border =
    1; // clear pixels that belong to the picture, so that its edge stays smooth when turned

// Packs the key from the top: id from bit 48, size from bit 32, glyph from bit 4, step in the
// lowest four. The size must stay below 65536, which the limit of 400 ensures, and the glyph below
// 2^28.
std::uint64_t KeyOf(const FontFace& face, int size, std::uint32_t glyph, int step) {
    return std::uint64_t(face.id) << 48 | std::uint64_t(size) << 32 | std::uint64_t(glyph) << 4 |
           unsigned(step);
}

void ChangeOutline(const FontFace& face, int size, int step, FT_Outline& outline) {
    // Outlines are measured in 64ths of a pixel: at size 48 a letter grows by 48 / 24 = 2 pixels,
    // which is 128.
    if (face.isBoldMade) FT_Outline_Embolden(&outline, FT_Pos(face.BoldWidth(float(size)) * 64));
    if (face.isItalicMade) {
        // In 16.16 fixed point 0x3800 is 0.21875, so a point 32 pixels above the line moves 7 to
        // the right.
        FT_Matrix slant = {0x10000, 0x3800, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    FT_Outline_Translate(&outline, step * 64 / GlyphPictures::steps, 0);
}

GlyphPicture Draw(const FontFace& face, int size, std::uint32_t glyph, int step) {
    FT_Face drawing = face.drawing;
    GlyphPicture picture;
    if (FT_Set_Pixel_Sizes(drawing, 0, FT_UInt(size)) != 0 ||
        FT_Load_Glyph(drawing, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0)
        return picture;
    // Set before the bitmap is looked at, so a blank counts as drawn although its page stays -1.
    picture.isDrawn = true;
    if (drawing->glyph->format == FT_GLYPH_FORMAT_OUTLINE)
        ChangeOutline(face, size, step, drawing->glyph->outline);
    if (FT_Render_Glyph(drawing->glyph, FT_RENDER_MODE_NORMAL) != 0) return picture;
    const FT_Bitmap& bitmap = drawing->glyph->bitmap;
    if (bitmap.width == 0 || bitmap.rows == 0) return picture;

    int width = int(bitmap.width) + 2 * border;
    int height = int(bitmap.rows) + 2 * border;
    std::vector<Color32> pixels(std::size_t(width) * height, Color32{255, 255, 255, 0});
    for (int y = 0; y < int(bitmap.rows); ++y) {
        const unsigned char* row = bitmap.buffer + std::ptrdiff_t(y) * bitmap.pitch;
        // FreeType's first row is the top one, the picture's is the bottom one. With 10 rows and a
        // height of 12, row 0 goes to row 10 and row 9 to row 1.
        Color32* to = &pixels[std::size_t(height - 1 - border - y) * width + border];
        for (int x = 0; x < int(bitmap.width); ++x) to[x].a = row[x];
    }
    PictureAtlas::Place place = PictureAtlas::Add(width, height, pixels, false);
    picture.page = place.page;
    picture.coordinates = place.area;
    // The lower left corner seen from the point on the line: a top of 8 with 10 rows gives 8 - 10
    // - 1 = -3.
    picture.area = {float(drawing->glyph->bitmap_left - border),
                    float(drawing->glyph->bitmap_top - int(bitmap.rows) - border), float(width),
                    float(height)};
    return picture;
}

} // namespace

GlyphPicture GlyphPictures::Get(FontFace& face, int size, std::uint32_t glyph, int step) {
    static auto& pictures = *new std::unordered_map<std::uint64_t, GlyphPicture>;
    static int generation = 0;
    if (std::exchange(generation, PictureAtlas::Generation()) != PictureAtlas::Generation()) pictures.clear();
    // Size 800 is drawn at 400 and its area doubled. The size must be at least 1, because it is
    // divided by the drawn one.
    int drawn = std::min(size, largest);
    auto [entry, isNew] = pictures.try_emplace(KeyOf(face, drawn, glyph, step));
    if (isNew) entry->second = Draw(face, drawn, glyph, step);
    // A copy, so that the stretch does not change the remembered picture.
    GlyphPicture picture = entry->second;
    float stretch = float(size) / float(drawn);
    picture.area = {picture.area.x * stretch, picture.area.y * stretch, picture.area.width * stretch,
                    picture.area.height * stretch};
    return picture;
}

} // namespace engine
