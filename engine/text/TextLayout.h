#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector2.h"
#include "engine/render/CanvasBatch.h"
#include "engine/text/Font.h"

namespace engine {

enum class TextAlignment {
    UpperLeft = 0,
    UpperCentre = 1,
    UpperRight = 2,
    MiddleLeft = 3,
    MiddleCentre = 4,
    MiddleRight = 5,
    LowerLeft = 6,
    LowerCentre = 7,
    LowerRight = 8
};

// How a text is laid out. All measures are pixels; the box lies around its pivot, with y upwards.
struct TextSettings {
    Ref<engine::Font> font; // none: the built-in one
    int size = 14;
    engine::FontStyle style = engine::FontStyle::Normal;
    engine::Color color = engine::Color::White();
    float lineSpacing = 1; // of the font's own
    TextAlignment alignment = TextAlignment::UpperLeft;
    Vector2 box;
    Vector2 pivot = {0.5f, 0.5f};
    bool wraps = true;
    bool cutsOff = true; // leaves out lines that do not fit into the box
    bool bestFit = false;
    int smallestSize = 10;
    int largestSize = 40;
    bool isRich = false;
    bool beyondBox = false;    // lays out what is cut off too
    bool measuresOnly = false; // makes no quads
    float tagScale = 1;        // pixels of one unit in a size tag

    bool operator==(const TextSettings&) const = default;
};

struct TextLine {
    int firstCharacter = 0;
    float height = 0;
    float top = 0;

    bool operator==(const TextLine&) const = default;
};

// A character by its place in the given text, or the end behind the last one. Tags, marks and line feeds have
// width 0; characters that share a glyph share its width.
struct TextCharacter {
    float x = 0; // its left side
    float width = 0;
    std::uint32_t byte = 0; // where it begins in the text

    bool operator==(const TextCharacter&) const = default;
};

// One drawn glyph: upper left, upper right, lower right, lower left. The whole part of a texture coordinate u
// is the page of the glyphs' pictures.
struct TextQuad {
    std::array<CanvasVertex, 4> corners;
    int character = 0; // the first one that it shows
};

// Puts the characters of a text into lines. Reused, it allocates only to grow.
class TextLayout {
public:
    void Build(std::string_view text, const TextSettings& settings);

    std::span<const TextLine> Lines() const { return lines; }                // at least one
    std::span<const TextCharacter> Characters() const { return characters; } // with a closing entry
    std::span<const TextQuad> Quads() const { return quads; }                // in text order
    int VisibleCount() const { return visibleCount; }                        // characters inside the box
    Vector2 Size() const { return size; }                                    // of all lines
    int FontSize() const { return fontSize; }                                // chosen by best fit
    bool IsOutdated() const; // its glyphs have moved to other pages since

private:
    friend class TextBuilder;

    std::vector<TextLine> lines;
    std::vector<TextCharacter> characters;
    std::vector<TextQuad> quads;
    int visibleCount = 0;
    Vector2 size;
    int fontSize = 0;
    int generation = 0; // of the pictures
};

} // namespace engine
