/*
 * Runs FriBidi's form of the Unicode bidirectional algorithm to two depths. FindDirections stops
 * at the levels and leaves the order of the characters to its caller, while ToVisualOrder goes on
 * to join Arabic letters and reorder, line by line. Both go through FindLevels, which fills a
 * Line. Each path keeps one static Line for its memory, so calls must not overlap on two threads.
 */
#include "engine/text/Directions.h"

#include "engine/base/Text.h"
#include "engine/text/VisualOrder.h"

#include <fribidi/fribidi.h>

namespace engine {
namespace {

// What one line needs on its way; kept for its memory.
struct Line {
    std::vector<FriBidiCharType> types;
    std::vector<FriBidiBracketType> brackets;
    std::vector<FriBidiLevel> levels;
    FriBidiParType direction = FRIBIDI_PAR_ON;
};

// Both character types are 32 bits wide, so the text is read in place without a copy.
const FriBidiChar* Characters(std::u32string_view text) {
    return reinterpret_cast<const FriBidiChar*>(text.data());
}

void FindLevels(std::u32string_view text, Line& line) {
    auto count = FriBidiStrIndex(text.size());
    line.types.resize(text.size());
    line.brackets.resize(text.size());
    line.levels.resize(text.size());
    // The library reads the direction as a request and overwrites it with its answer. A reused
    // Line must start neutral again, or the line before would decide this one.
    line.direction = FRIBIDI_PAR_ON;
    fribidi_get_bidi_types(Characters(text), count, line.types.data());
    fribidi_get_bracket_types(Characters(text), count, line.types.data(), line.brackets.data());
    // A result of 0 is a failure; the text then counts as running left to right throughout.
    if (fribidi_get_par_embedding_levels_ex(line.types.data(), line.brackets.data(), count, &line.direction,
                                            line.levels.data()) == 0)
        std::ranges::fill(line.levels, FriBidiLevel(0));
}

// Characters that only steer the order, and the filler that joining leaves behind.
bool IsMark(char32_t c) {
    return c == 0x200E || c == 0x200F || c == 0x61C || (c >= 0x202A && c <= 0x202E) ||
           (c >= 0x2066 && c <= 0x2069) || c == 0xFEFF;
}

// Takes its own copy of the line, because shaping and reordering write into it.
void AppendVisual(std::u32string line, std::string& result) {
    static Line work;
    auto count = FriBidiStrIndex(line.size());
    if (count == 0) return;
    FindLevels(line, work);
    auto* characters = reinterpret_cast<FriBidiChar*>(line.data());
    std::vector<FriBidiArabicProp> joining(line.size());
    fribidi_get_joining_types(characters, count, joining.data());
    // Joining looks at neighbours in reading order, so it and the shaping must come before the
    // reordering.
    fribidi_join_arabic(work.types.data(), count, work.levels.data(), joining.data());
    fribidi_shape(FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, work.levels.data(), count, joining.data(),
                  characters);
    if (fribidi_reorder_line(FRIBIDI_FLAGS_DEFAULT, work.types.data(), count, 0, work.direction,
                             work.levels.data(), characters, nullptr) == 0)
        return;
    // The marks had to take part in finding the levels, so they are dropped only now.
    for (char32_t character : line) {
        if (!IsMark(character)) AppendCodePoint(result, character);
    }
}

} // namespace

int FindDirections(std::u32string_view text, std::vector<std::uint8_t>& levels) {
    static Line line;
    levels.assign(text.size(), 0);
    if (text.empty()) return 0;
    FindLevels(text, line);
    std::ranges::copy(line.levels, levels.begin());
    // A line without strong characters, such as "12", answers 0.
    return line.direction == FRIBIDI_PAR_RTL || line.direction == FRIBIDI_PAR_WRTL ? 1 : 0;
}

std::string ToVisualOrder(std::string_view text) {
    std::string result;
    std::u32string line;
    for (char32_t character : CodePoints(text)) {
        if (character != '\n') {
            line += character;
            continue;
        }
        // Lines are ordered apart, so each finds its own direction and the line break keeps its
        // place.
        AppendVisual(std::exchange(line, {}), result);
        result += '\n';
    }
    AppendVisual(std::move(line), result);
    return result;
}

} // namespace engine
