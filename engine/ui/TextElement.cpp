/*
 * Turns a text and its style into glyph quads and answers layout questions about its size. A
 * setter that brings a new value marks the text, which asks for a new mesh and a new layout; the
 * glyphs are placed later, when Layout is called. LayoutSettings translates canvas units into
 * pixels for both the drawn and the measured layout, and FillMesh and PreferredSize divide by the
 * same scale to get back to units.
 */
#include "engine/ui/TextElement.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/ReadingDirection.h"

namespace engine {
namespace {

// Writes a value and tells whether it is another one.
template <class T>
bool Change(T& value, const T& newValue) {
    if (value == newValue) return false;
    value = newValue;
    return true;
}

// Keeps the row and swaps left and right. This needs the alignments numbered row by row in threes:
// MiddleLeft as 3 has column 0 and gives 3 - 0 + 2 - 0 = 5, MiddleRight.
TextAlignment Mirrored(TextAlignment alignment) {
    int column = int(alignment) % 3;
    return TextAlignment(int(alignment) - column + 2 - column);
}

} // namespace

DESCRIBE(TextAlignment) {
    c.VALUE(UpperLeft).VALUE(UpperCentre).VALUE(UpperRight);
    c.VALUE(MiddleLeft).VALUE(MiddleCentre).VALUE(MiddleRight);
    c.VALUE(LowerLeft).VALUE(LowerCentre).VALUE(LowerRight);
}
DESCRIBE(TextElement) {
    c.Name("TextElement").Base<Graphic, LayoutSource>();
    c.FIELD(text).FIELD(font).FIELD(fontSize).FIELD(fontStyle).FIELD(lineSpacing).FIELD(alignment);
    c.FIELD(wraps).FIELD(cutsOff).FIELD(bestFit).FIELD(smallestFontSize).FIELD(largestFontSize).FIELD(isRich);
}
DESCRIBE(LayoutSource) {
    c.Name("LayoutSource");
}

void TextElement::TakeText(std::string newText) {
    if (Change(text, newText)) MarkText();
}
void TextElement::SetFont(Ref<engine::Font> newFont) {
    if (Change(font, newFont)) MarkText();
}
void TextElement::SetFontSize(int size) {
    if (Change(fontSize, size)) MarkText();
}
void TextElement::SetAlignment(TextAlignment newAlignment) {
    if (Change(alignment, newAlignment)) MarkText();
}
void TextElement::SetWraps(bool on) {
    if (Change(wraps, on)) MarkText();
}
void TextElement::SetCutsOff(bool on) {
    if (Change(cutsOff, on)) MarkText();
}
void TextElement::SetBestFit(bool on) {
    if (Change(bestFit, on)) MarkText();
}
void TextElement::SetLargestFontSize(int size) {
    if (Change(largestFontSize, size)) MarkText();
}
void TextElement::SetRich(bool on) {
    if (Change(isRich, on)) MarkText();
}

void TextElement::MarkText() {
    isTextMarked = true;
    MarkMesh();
    MarkLayout();
}

void TextElement::OnCreated() {
    Graphic::OnCreated();
    if (!font) font = engine::Font::BuiltIn();
}

void TextElement::OnRectSizeChanged() {
    Graphic::OnRectSizeChanged();
    // The preferred height of wrapped text is measured at the present width, so a new size can
    // change it.
    if (wraps) MarkLayout();
}

float TextElement::PixelsPerUnit() const {
    Handle<engine::Canvas> canvas = Canvas();
    // The lower bound keeps FillMesh from dividing by zero when a canvas is scaled to nothing.
    return canvas ? std::max(canvas->Scale(), 0.01f) : 1;
}

TextSettings TextElement::LayoutSettings(Vector2 size) const {
    float pixels = PixelsPerUnit();
    // Rounds to whole pixels, at least 1: size 14 at 1.5 pixels per unit becomes 21.
    auto toPixels = [pixels](int units) { return std::max(int(std::lround(float(units) * pixels)), 1); };
    TextSettings settings;
    settings.font = font;
    settings.size = toPixels(fontSize);
    settings.style = fontStyle;
    settings.color = Color();
    settings.lineSpacing = lineSpacing;
    settings.alignment = ReadingDirection::IsFromRight() ? Mirrored(alignment) : alignment;
    settings.box = size * pixels;
    settings.pivot = Rect().Pivot();
    settings.wraps = wraps;
    settings.cutsOff = cutsOff;
    settings.bestFit = bestFit;
    settings.smallestSize = toPixels(smallestFontSize);
    settings.largestSize = toPixels(largestFontSize);
    settings.isRich = isRich;
    settings.tagScale = pixels;
    return settings;
}

const TextLayout& TextElement::Layout() const {
    TextSettings settings = LayoutSettings(Rect().Size());
    // The text is no part of the settings, so its change needs the mark; a new rectangle size,
    // canvas scale or reading direction shows up in the comparison.
    if (isTextMarked || settings != laidOutFor || layout.IsOutdated()) {
        layout.Build(text, settings);
        laidOutFor = settings;
        isTextMarked = false;
    }
    return layout;
}

float TextElement::PreferredSize(Axis axis) const {
    static TextLayout measured; // kept for its memory
    bool isWidth = axis == Axis::Horizontal;
    TextSettings settings = LayoutSettings(Rect().Size());
    settings.measuresOnly = true;
    settings.beyondBox = true;
    settings.bestFit = false;
    // Wrapped at the present width, the text could not tell how wide it would like to be.
    settings.wraps = wraps && !isWidth;
    measured.Build(text, settings);
    // Rounds up in pixels before going back to units: 100.2 pixels at scale 2 give 101 / 2 = 50.5.
    return std::ceil(isWidth ? measured.Size().x : measured.Size().y) / settings.tagScale;
}

void TextElement::FillMesh(UiMesh& mesh) {
    if (!font) return;
    const TextLayout& shown = Layout();
    float unit = 1 / PixelsPerUnit();
    for (const TextQuad& quad : shown.Quads()) {
        // A copy, because the layout is cached and must stay in pixels for the next call.
        std::array corners = quad.corners;
        for (CanvasVertex& corner : corners) corner.position *= unit;
        mesh.AddGlyph(corners);
    }
}

} // namespace engine
