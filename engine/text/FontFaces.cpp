/*
 * Turns font descriptions and single font files into Font resources, and opens the files behind
 * them when a face is first needed. FileOf chooses a file for a character, Face chooses a path for
 * a style, and Find shares opened faces among all fonts. An opened face is never closed, so plain
 * pointers to it may be kept.
 */
#include "engine/text/FontFaces.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Xml.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ot.h>

namespace engine {
namespace {

// In the order of FontStyle, since ReadFont uses the index as the place in File::paths.
constexpr const char* styleNames[] = {"normal", "bold", "italic", "boldItalic"};
constexpr const char* lastResort = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";

FT_Library Library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) LogError("FreeType does not start");
        return made;
    }();
    return library;
}

// Opens the file twice, in FreeType for the outlines and in HarfBuzz for shaping. Ids count up
// from 1 and are given to faces that opened, so that GlyphPictures can build its keys from them.
FontFace* Open(const std::string& path, bool makesBold, bool makesItalic) {
    static int lastId = 0;
    auto face = std::make_unique<FontFace>();
    if (FT_New_Face(Library(), path.c_str(), 0, &face->drawing) != 0 || !FT_IS_SCALABLE(face->drawing)) {
        LogError("the font file " + path + " cannot be read");
        return nullptr;
    }
    hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
    hb_face_t* shaped = hb_face_create(blob, 0);
    face->shaping = hb_font_create(shaped);
    hb_ot_font_set_funcs(face->shaping);
    // The font holds the face and the face holds the blob, so these calls only give up the
    // references taken here.
    hb_face_destroy(shaped);
    hb_blob_destroy(blob);
    // Font units become fractions of the size. With 1000 units per em, an ascender of 800 gives
    // 0.8; a descender of -200 lies below the line and gives 0.2.
    float unit = 1 / float(face->drawing->units_per_EM);
    face->ascent = float(face->drawing->ascender) * unit;
    face->descent = -float(face->drawing->descender) * unit;
    face->isBoldMade = makesBold;
    face->isItalicMade = makesItalic;
    face->id = ++lastId;
    return face.release(); // fonts stay open until the program ends
}

// Several fonts may use one file.
FontFace* Find(const std::string& path, bool makesBold, bool makesItalic) {
    // Made bold and made italic belong to the key, because such a face has flags and an id of its
    // own.
    static auto& open = *new std::map<std::tuple<std::string, bool, bool>, FontFace*>;
    auto [entry, isNew] = open.try_emplace({path, makesBold, makesItalic});
    // A failure is kept as null, so the same file is not tried and logged again.
    if (isNew) entry->second = Open(path, makesBold, makesItalic);
    return entry->second;
}

} // namespace

Ref<Resource> FontFaces::ReadFont(const std::filesystem::path& file) {
    std::optional<std::string> text = ReadText(file);
    if (!text) return nullptr;
    const XmlNode document = XmlNode::Read(*text);
    const XmlNode& root = *document.Root();
    Ref<Font> font = Make<Font>();
    auto read = [&](const char* name) {
        const std::string* value = root.Attribute(name);
        return value ? *value : std::string();
    };
    font->name = read("name");
    FontFaces& faces = *font->faces;
    faces.isScalable = read("scalable") != "false";
    faces.size = ParseInt(read("size")).value_or(faces.size);
    faces.lineHeight = ParseFloat(read("lineHeight")).value_or(0);
    for (const XmlNode& child : root.children) {
        if (!child.IsElement()) continue;
        // Every child element becomes a file, whatever its name, and their order is the order in
        // which FileOf searches.
        File& added = faces.files.emplace_back();
        for (int style = 0; style < 4; ++style) {
            const std::string* path = child.Attribute(styleNames[style]);
            if (!path) continue;
            // Beside the description, unless it is a file of the system.
            added.paths[std::size_t(style)] = (file.parent_path() / *path).string();
        }
    }
    // The settings may be left out and keep their defaults, but a description without child
    // elements is an error.
    if (faces.files.empty()) throw std::runtime_error(file.string() + " names no font file");
    return font;
}

Ref<Resource> FontFaces::ReadFontFile(const std::filesystem::path& file) {
    Ref<Font> font = Make<Font>();
    font->name = file.stem().string();
    // Just the normal style has a path; Face makes the other three from it.
    font->faces->files.push_back({{file.string()}, {}});
    return font;
}

void FontFaces::AddMissing(Font& font) {
    if (font.name.empty()) font.name = "Built-in";
    font.faces->files.push_back({{lastResort}, {}});
}

// Remembers answers for characters below 65536: -2 is not looked up, -1 is in no file, others are
// indexes. Higher characters are searched anew at each call. The files should be complete before
// the first call, since remembered answers are not renewed.
int FontFaces::FileOf(char32_t character) {
    if (fileOf.empty()) fileOf.assign(65536, -2);
    if (character < fileOf.size() && fileOf[character] != -2) return fileOf[character];
    int found = -1;
    for (int i = 0; i < int(files.size()) && found < 0; ++i) {
        const FontFace* face = Face(i, FontStyle::Normal);
        // Glyph 0 stands for a missing character. The normal style decides for all styles, so a
        // character comes from the same file in bold as in normal.
        if (face && FT_Get_Char_Index(face->drawing, character) != 0) found = i;
    }
    if (character < fileOf.size()) fileOf[character] = std::int8_t(found);
    return found;
}

FontFace* FontFaces::Face(int index, FontStyle style) {
    if (index < 0 || index >= int(files.size())) return nullptr;
    File& file = files[std::size_t(index)];
    FontFace*& face = file.faces[std::size_t(style)];
    if (face) return face;
    bool isBold = int(style) & int(FontStyle::Bold);
    bool isItalic = int(style) & int(FontStyle::Italic);
    const std::string& own = file.paths[std::size_t(style)];
    const std::string& bold = file.paths[std::size_t(FontStyle::Bold)];
    // The style's own file comes first, then the bold file for a bold style, then the normal one.
    // BoldItalic with just a bold file is that file slanted; with neither, the normal file is both
    // thickened and slanted.
    if (!own.empty())
        face = Find(own, false, false);
    else if (isBold && !bold.empty())
        face = Find(bold, false, isItalic);
    else
        face = Find(file.paths[0], isBold, isItalic);
    return face;
}

float FontFaces::LineHeight() {
    if (lineHeight > 0) return lineHeight;
    const FontFace* main = Main();
    // The result is kept in lineHeight, so the main face is asked once. Without a main face it is
    // 1.2.
    return lineHeight = main ? main->ascent + main->descent : 1.2f;
}

} // namespace engine
