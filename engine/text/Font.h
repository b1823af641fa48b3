#pragma once

#include "engine/scene/Resources.h"

namespace engine {

class FontFaces;

enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldItalic = 3 };

// Letters of one look under one name. It may stand for several files, which are tried in turn for each
// character.
class Font final : public Resource {
    DESCRIBED(Font)

public:
    Font();
    ~Font() override;

    static Ref<Font> BuiltIn(); // never none

    const std::string& Name() const { return name; }
    bool IsScalable() const;
    int NativeSize() const;   // pixels
    float LineHeight() const; // pixels at the native size
    bool Has(char32_t character) const;

    // Draws the characters of a text ahead of their first use. False when one of them could not be drawn.
    bool Prepare(std::string_view text, int size = 0, FontStyle style = FontStyle::Normal) const;

    // In pixels at a size, the native one for 0: of one character, and of a word with its letters joined.
    int Advance(char32_t character, int size = 0, FontStyle style = FontStyle::Normal) const;
    float Width(std::string_view word, int size = 0, FontStyle style = FontStyle::Normal) const;

private:
    friend class FontFaces;

    std::string name;
    std::unique_ptr<FontFaces> faces;
};

} // namespace engine
