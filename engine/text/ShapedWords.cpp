/*
 * Shapes words with HarfBuzz and keeps every result in one map for the whole process, keyed by
 * face, size, direction and characters. Get answers from the map, or shapes the word, spreads
 * glyph widths over its characters and stores it. The references it hands out stay valid until
 * ForgetIfMany empties the map, so callers run that before they collect words. The two character
 * tests tell the text builder where direction and word ends need care.
 */
#include "engine/text/ShapedWords.h"

#include <hb.h>

namespace engine {
namespace {

constexpr std::size_t most = 20'000; // remembered words

struct Key {
    int face = 0;
    int size = 0;
    bool rightToLeft = false;
    std::u32string_view word;

    bool operator==(const Key&) const = default;
};

// Owns its characters, while Key only views the caller's. The transparent hash and comparison let
// find take a Key, so a hit copies no text.
struct StoredKey {
    int face = 0;
    int size = 0;
    bool rightToLeft = false;
    std::u32string word;

    operator Key() const { return {face, size, rightToLeft, word}; }
};

struct Hash {
    using is_transparent = void;
    std::size_t operator()(const Key& key) const {
        // Up to size 4095 the three numbers cannot overlap: size 4000 from right to left gives
        // 8001, below the 8192 of the next face.
        return std::hash<std::u32string_view>()(key.word) ^
               std::size_t(key.face * 8192 + key.size * 2 + key.rightToLeft) * 0x9E3779B97F4A7C15u;
    }
};
struct Equal {
    using is_transparent = void;
    bool operator()(const Key& a, const Key& b) const { return a == b; }
};

using Words = std::unordered_map<StoredKey, ShapedWord, Hash, Equal>;

Words& All() {
    static auto& words = *new Words;
    return words;
}

ShapedWord Shape(FontFace& face, int size, std::u32string_view word, bool rightToLeft) {
    static hb_buffer_t* buffer = hb_buffer_create();
    // The reset also drops direction and cluster level, so both are set again for each word.
    hb_buffer_reset(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(word.data()), int(word.size()), 0,
                        int(word.size()));
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_GRAPHEMES);
    hb_buffer_guess_segment_properties(buffer);
    constexpr float unit = 1.0f / 64;
    // The font is shared by all sizes, so the scale is set before each shaping. Positions then
    // come in 64ths of a pixel: 640 means 10 pixels.
    hb_font_set_scale(face.shaping, size * 64, size * 64);
    hb_shape(face.shaping, buffer, nullptr, 0);

    ShapedWord shaped;
    shaped.widths.resize(word.size());
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    shaped.glyphs.reserve(count);
    for (unsigned i = 0; i < count; ++i) {
        ShapedGlyph glyph;
        glyph.glyph = infos[i].codepoint;
        glyph.character = int(infos[i].cluster);
        glyph.advance = float(positions[i].x_advance) * unit;
        // Glyphs without an advance, such as marks, are not widened, or they would push the next
        // letter away.
        if (glyph.advance > 0) glyph.advance += face.BoldWidth(float(size));
        glyph.x = float(positions[i].x_offset) * unit;
        glyph.y = float(positions[i].y_offset) * unit;
        shaped.width += glyph.advance;
        // The cluster is the index of a character in the word, so several glyphs of one character
        // add up.
        shaped.widths[std::size_t(glyph.character)] += glyph.advance;
        shaped.glyphs.push_back(glyph);
    }
    return shaped;
}

bool BeginsGlyph(const ShapedWord& word, std::size_t character) {
    return std::ranges::any_of(word.glyphs,
                               [=](const ShapedGlyph& glyph) { return glyph.character == int(character); });
}

// Letters that share a glyph share its width; marks on a letter keep none.
void ShareWidths(ShapedWord& word, std::u32string_view text) {
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    auto isMark = [&](std::size_t i) {
        hb_unicode_general_category_t category = hb_unicode_general_category(unicode, text[i]);
        return category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
               category == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK ||
               category == HB_UNICODE_GENERAL_CATEGORY_FORMAT;
    };
    for (std::size_t first = 0, next; first < text.size(); first = next) {
        next = first + 1;
        int letters = 1;
        // A ligature of three letters 12 pixels wide arrives as 12, 0, 0 and leaves as 4, 4, 4. A
        // character of width 0 with a glyph of its own ends the group.
        while (next < text.size() && word.widths[next] == 0 && !BeginsGlyph(word, next)) {
            if (!isMark(next)) ++letters;
            ++next;
        }
        if (letters == 1) continue;
        float share = word.widths[first] / float(letters);
        for (std::size_t i = first; i < next; ++i) word.widths[i] = i == first || !isMark(i) ? share : 0;
    }
}

} // namespace

const ShapedWord& ShapedWords::Get(FontFace& face, int size, std::u32string_view word, bool rightToLeft) {
    Words& all = All();
    Key key = {face.id, size, rightToLeft, word};
    if (auto found = all.find(key); found != all.end()) return found->second;
    ShapedWord shaped = Shape(face, size, word, rightToLeft);
    ShareWidths(shaped, word);
    StoredKey stored = {face.id, size, rightToLeft, std::u32string(word)};
    // The map never moves its entries when it grows, so earlier references outlive this insertion.
    return all.emplace(std::move(stored), std::move(shaped)).first->second;
}

bool ShapedWords::IsRightToLeft(char32_t c) {
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF) ||
           (c >= 0x10800 && c < 0x11000) || (c >= 0x1E800 && c < 0x1F000);
}

bool ShapedWords::JoinsPrevious(char32_t c) {
    // This also answers false for the soft hyphen U+00AD, though its category is Format.
    if (c < 0x300) return false;
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), c)) {
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT: return true;
    default: return false;
    }
}

void ShapedWords::ForgetIfMany() {
    if (All().size() > most) All().clear();
}

} // namespace engine
