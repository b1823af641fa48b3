/*
 * Paints regions, lines and letters into a picture, each blended over what is already there, so
 * the order of calls decides what lies on top. Points come in metres about the origin and pass
 * through PixelOf. Fill gathers how much of each pixel a region covers, row by row, and hands the
 * shares to Blend. Stroke is a Fill of a thin box, while Write blends whole pixels from the boxes
 * of a font.
 */
#include "tools/town/writing/Drawing.h"

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_easy_font.h>
#pragma GCC diagnostic pop

namespace town {

using namespace engine;

namespace {
constexpr int linesPerPixel = 4;
}

Drawing::Drawing(const Vector2& metres, float pixelsPerMetre, Color32 background)
    : picture(int(std::lround(metres.x * pixelsPerMetre)), int(std::lround(metres.y * pixelsPerMetre))),
      scale(pixelsPerMetre) {
    std::ranges::fill(picture.pixels, background);
}

Vector2 Drawing::PixelOf(const Vector2& point) const {
    // Rows count downwards, hence the minus: in a picture of 400 by 200 at 2 pixels for each
    // metre, (10, 5) falls on (220, 90).
    return {float(picture.width) / 2 + point.x * scale, float(picture.height) / 2 - point.y * scale};
}

void Drawing::Blend(int x, int y, Color32 color, float share) {
    // What lies outside is dropped here, so Write need not clip its letters.
    if (x < 0 || y < 0 || x >= picture.width || y >= picture.height) return;
    Color32& pixel = picture.At(x, y);
    auto mix = [&](std::uint8_t& old, std::uint8_t wanted) {
        old = std::uint8_t(Lerp(old, wanted, share * float(color.a) / 255) + 0.5f);
    };
    mix(pixel.r, color.r);
    mix(pixel.g, color.g);
    mix(pixel.b, color.b);
}

// Several lines run through each row of pixels; a pixel takes as much of the colour as of them lies inside.
void Drawing::Fill(const Region& region, Color32 color) {
    std::map<int, std::vector<std::pair<float, int>>>
        crossings; // by line: where an edge crosses it, and which way
    for (const Outline& outline : region.Outlines()) {
        for (size_t i = 0; i < outline.size(); i++) {
            Vector2 a = PixelOf(outline[i]), b = PixelOf(outline[(i + 1) % outline.size()]);
            auto lineAt = [&](float y) {
                return std::clamp(int(std::ceil(y * linesPerPixel - 0.5f)), 0,
                                  picture.height * linesPerPixel);
            };
            for (int line = lineAt(std::min(a.y, b.y)); line < lineAt(std::max(a.y, b.y)); line++)
                crossings[line].emplace_back(
                    Lerp(a.x, b.x, InverseLerp(a.y, b.y, (float(line) + 0.5f) / linesPerPixel)),
                    a.y < b.y ? 1 : -1);
        }
    }
    std::vector<float> shares(size_t(picture.width));
    int first = picture.width, last = 0;
    for (auto line = crossings.begin(); line != crossings.end();) {
        std::ranges::sort(line->second);
        int winding = 0, row = line->first / linesPerPixel;
        float from = 0;
        for (auto [to, way] : line->second) {
            // Inside is where the winding is not zero. A span from 2.25 to 4.5 covers 0.75 of
            // pixel 2, all of pixel 3 and half of pixel 4, and each line adds a quarter of that.
            for (int x = std::max(int(from), 0); winding != 0 && x < picture.width && float(x) < to; x++) {
                shares[x] += (std::min(to, float(x + 1)) - std::max(from, float(x))) / linesPerPixel;
                first = std::min(first, x);
                last = std::max(last, x);
            }
            winding += way;
            from = to;
        }
        // The map is in order, so the lines of one row follow each other; the row is blended once,
        // after its last line.
        if (++line != crossings.end() && line->first / linesPerPixel == row) continue;
        for (int x = first; x <= last; x++) {
            // Taking the share also clears it for the next row.
            if (shares[x] > 0) Blend(x, row, color, std::exchange(shares[x], 0));
        }
        first = picture.width;
        last = 0;
    }
}

void Drawing::Stroke(const Vector2& from, const Vector2& to, float width, Color32 color) {
    Fill(Region(Pose{(from + to) / 2, (to - from).Normalized()}.Around(width, Distance(from, to))), color);
}

void Drawing::Write(const Vector2& at, std::string text, int pixelsPerDot, Color32 color) {
    struct Corner {
        float x, y, z;
        std::uint32_t color;
    };
    // The font writes four corners of 16 bytes for each box, so Corner must keep this layout. The
    // space is a generous guess at first, then cut to the number of boxes returned.
    std::vector<std::array<Corner, 4>> boxes(text.size() * 16);
    boxes.resize(size_t(
        stb_easy_font_print(0, 0, text.data(), nullptr, boxes.data(), int(boxes.size() * sizeof boxes[0]))));
    Vector2 start = PixelOf(at);
    for (const auto& box : boxes) {
        // Corners 0 and 2 are opposite ones. A box from 3 to 5 at 2 pixels for each dot fills
        // pixels 6 to 9.
        for (int y = int(box[0].y) * pixelsPerDot; y < int(box[2].y) * pixelsPerDot; y++) {
            for (int x = int(box[0].x) * pixelsPerDot; x < int(box[2].x) * pixelsPerDot; x++)
                Blend(int(start.x) + x, int(start.y) + y, color, 1);
        }
    }
}

} // namespace town
