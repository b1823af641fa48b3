/*
 * Answers questions about text by handing them to the FontFaces behind the font. To measure or
 * draw ahead, FileOf picks a file for a character, Face opens it in the wanted style, and
 * ShapedWords gives glyphs and widths. Sizes of 0 or less, and all sizes of a font that is not
 * scalable, become the native size.
 */
#include "engine/text/Font.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/text/FontFaces.h"
#include "engine/text/GlyphPictures.h"
#include "engine/text/ShapedWords.h"

namespace engine {

DESCRIBE(FontStyle) {
    c.VALUE(Normal).VALUE(Bold).VALUE(Italic).VALUE(BoldItalic);
}
DESCRIBE(Font) {
    c.Name("Font").Base<Resource>();
    c.With(ReadFrom{{".font.xml"}, FontFaces::ReadFont});
    c.With(ReadFrom{{".ttf", ".otf"}, FontFaces::ReadFontFile});
}

// Constructor and destructor stand here because the unique_ptr needs the complete FontFaces, which
// the header only declares.
Font::Font() : faces(std::make_unique<FontFaces>()) {}
Font::~Font() = default;

Ref<Font> Font::BuiltIn() {
    static Ref<Font> font = [] {
        Ref<Font> found = resources.Load<Font>("Fonts/BuiltIn");
        if (!found) {
            LogError("there is no content/Fonts/BuiltIn.font.xml");
            found = Make<Font>();
        }
        // A font just made has no files, so Main() is null and the last resort is added.
        if (!FontFaces::Of(*found).Main()) FontFaces::AddMissing(*found);
        return found;
    }();
    return font;
}

bool Font::IsScalable() const {
    return faces->isScalable;
}
int Font::NativeSize() const {
    return faces->size;
}
float Font::LineHeight() const {
    return std::round(float(faces->size) * faces->LineHeight());
}
bool Font::Has(char32_t character) const {
    return faces->FileOf(character) >= 0;
}

bool Font::Prepare(std::string_view text, int size, FontStyle style) const {
    if (size <= 0 || !IsScalable()) size = NativeSize();
    bool hasAll = true;
    std::u32string word;
    for (char32_t character : CodePoints(text)) {
        if (IsWhiteSpace(character) || character < ' ') continue;
        int file = faces->FileOf(character);
        // A character that no file has is still drawn from the first file, but the answer becomes
        // false.
        FontFace* face = faces->Face(std::max(file, 0), style);
        hasAll = hasAll && file >= 0 && face;
        if (!face) continue;
        word.assign(1, character);
        // Characters are shaped one by one and at step 0, so joined forms and other steps are
        // still drawn at their first use.
        for (const ShapedGlyph& glyph : ShapedWords::Get(*face, size, word, false).Glyphs()) {
            // Get stands before hasAll so that the remaining glyphs are drawn even after one has
            // failed.
            hasAll = GlyphPictures::Get(*face, size, glyph.glyph, 0).isDrawn && hasAll;
        }
    }
    return hasAll;
}

int Font::Advance(char32_t character, int size, FontStyle style) const {
    std::string word;
    AppendCodePoint(word, character);
    return int(std::lround(Width(word, size, style)));
}

float Font::Width(std::string_view word, int size, FontStyle style) const {
    if (size <= 0 || !IsScalable()) size = NativeSize();
    float width = 0;
    std::u32string part;
    int partFile = -1;
    // Measures the run collected so far. A run is shaped as a whole, so that its letters join, and
    // takes its direction from its first character.
    auto finish = [&] {
        FontFace* face = part.empty() ? nullptr : faces->Face(partFile, style);
        if (face) width += ShapedWords::Get(*face, size, part, ShapedWords::IsRightToLeft(part[0])).width;
        part.clear();
    };
    for (char32_t character : CodePoints(word)) {
        int file = std::max(faces->FileOf(character), 0);
        // A run ends where the file changes: two letters from file 0 and one from file 1 make two
        // runs. At the first character the run is still empty and adds nothing.
        if (file != partFile) finish();
        partFile = file;
        part += character;
    }
    finish();
    return width;
}

} // namespace engine
