#pragma once

#include "engine/text/Font.h"

#include <array>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

// One font file, open for drawing and shaping. What the file lacks of a style is made from its letters.
struct FontFace {
    int id = 0;
    FT_FaceRec_* drawing = nullptr;
    hb_font_t* shaping = nullptr;
    float ascent = 0; // of the size
    float descent = 0;
    bool isBoldMade = false;
    bool isItalicMade = false;

    // How much wider a made bold letter is, in pixels at a size.
    float BoldWidth(float size) const { return isBoldMade ? size / 24 : 0; }
};

// The files behind one font.
class FontFaces {
public:
    struct File {
        std::array<std::string, 4> paths;    // by FontStyle; only the first is needed
        std::array<FontFace*, 4> faces = {}; // opened at first use
    };

    static Ref<Resource> ReadFont(const std::filesystem::path& file);     // *.font.xml
    static Ref<Resource> ReadFontFile(const std::filesystem::path& file); // a single file
    static void AddMissing(Font& font); // so that the built-in one is never empty
    static FontFaces& Of(const Font& font) { return *font.faces; }

    // The first file that has the character; none: -1.
    int FileOf(char32_t character);
    FontFace* Face(int file, FontStyle style); // none when it cannot be read
    FontFace* Main() { return Face(0, FontStyle::Normal); }

    std::vector<File> files;
    bool isScalable = true;
    int size = 32;        // pixels, the native one
    float lineHeight = 0; // of the size; 0: as the first file says
    float LineHeight();   // likewise, never 0

private:
    std::vector<std::int8_t> fileOf; // of the first 65,536 characters; -2: not looked up yet
};

} // namespace engine
