/*
 * Changes the letter case of UTF-8 texts and looks for right-to-left characters. Case changes go
 * through Changed, which decodes the text, maps one code point after the other and encodes the
 * result; the mappings for sentences and titles keep state between calls and rely on that order.
 * Culture matters in one respect only, the two letters i of Turkish and Azeri. Direction is a
 * search in a sorted table of ranges.
 */
#include "framework/core/utilities/TextUtility.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace Nembrio::Utility {

using namespace engine;

namespace {

// In Turkish and Azeri the i with a dot and the one without are two letters.
bool HasTwoKindsOfI(const Culture& culture) {
    return culture.Language() == "tr" || culture.Language() == "az";
}

char32_t Upper(char32_t c, bool twoKindsOfI) {
    return twoKindsOfI && c == U'i' ? U'İ' : ToUpper(c);
}

char32_t Lower(char32_t c, bool twoKindsOfI) {
    if (twoKindsOfI && c == U'I') return U'ı';
    // İ becomes a plain i in other cultures too, not an i with a combining dot, which would be two
    // code points.
    return c == U'İ' ? U'i' : ToLower(c);
}

template <class Change>
std::string Changed(std::string_view text, const Change& change) {
    std::string result;
    result.reserve(text.size());
    for (char32_t c : CodePoints(text)) AppendCodePoint(result, change(c));
    return result;
}

std::string Lowered(std::string_view text, const Culture& culture) {
    return Changed(text, [i = HasTwoKindsOfI(culture)](char32_t c) { return Lower(c, i); });
}

std::string Sentence(std::string_view text, const Culture& culture) {
    bool twoKindsOfI = HasTwoKindsOfI(culture), hasBegun = false;
    return Changed(text, [&](char32_t c) {
        // The exchange tells whether something other than white space came earlier, so the first
        // such character goes to Upper and the rest to Lower. It need not be a letter: "3 APPLES"
        // gives "3 apples".
        if (std::exchange(hasBegun, hasBegun || !IsWhiteSpace(c))) return Lower(c, twoKindsOfI);
        return Upper(c, twoKindsOfI);
    });
}

struct Range {
    char32_t first, last;
};
// Letters and marks that run from right to left.
constexpr Range rightToLeft[] = {
    {0x05BE, 0x05BE},   {0x05C0, 0x05C0},   {0x05C3, 0x05C3},   {0x05C6, 0x05C6},   {0x05D0, 0x05EA},
    {0x05F0, 0x05F4},   {0x0608, 0x0608},   {0x060B, 0x060B},   {0x060D, 0x060D},   {0x061B, 0x061B},
    {0x061E, 0x064A},   {0x066D, 0x066F},   {0x0671, 0x06D5},   {0x06E5, 0x06E6},   {0x06EE, 0x06EF},
    {0x06FA, 0x070D},   {0x0710, 0x0710},   {0x0712, 0x072F},   {0x074D, 0x07A5},   {0x07B1, 0x07B1},
    {0x07C0, 0x07EA},   {0x07F4, 0x07F5},   {0x07FA, 0x07FA},   {0x0800, 0x0815},   {0x081A, 0x081A},
    {0x0824, 0x0824},   {0x0828, 0x0828},   {0x0830, 0x083E},   {0x0840, 0x0858},   {0x085E, 0x085E},
    {0x200F, 0x200F},   {0xFB1D, 0xFB1D},   {0xFB1F, 0xFB28},   {0xFB2A, 0xFB36},   {0xFB38, 0xFB3C},
    {0xFB3E, 0xFB3E},   {0xFB40, 0xFB41},   {0xFB43, 0xFB44},   {0xFB46, 0xFBC1},   {0xFBD3, 0xFD3D},
    {0xFD50, 0xFD8F},   {0xFD92, 0xFDC7},   {0xFDF0, 0xFDFC},   {0xFE70, 0xFE74},   {0xFE76, 0xFEFC},
    {0x10800, 0x10805}, {0x10808, 0x10808}, {0x1080A, 0x10835}, {0x10837, 0x10838}, {0x1083C, 0x1083C},
    {0x1083F, 0x10855}, {0x10857, 0x1085F}, {0x10900, 0x1091B}, {0x10920, 0x10939}, {0x1093F, 0x1093F},
    {0x10A00, 0x10A00}, {0x10A10, 0x10A13}, {0x10A15, 0x10A17}, {0x10A19, 0x10A33}, {0x10A40, 0x10A47},
    {0x10A50, 0x10A58}, {0x10A60, 0x10A7F}, {0x10B00, 0x10B35}, {0x10B40, 0x10B55}, {0x10B58, 0x10B72},
    {0x10B78, 0x10B7F}};

bool IsRightToLeft(char32_t c) {
    // Finds the first range that ends at or after c, which works only while the table is sorted
    // and its ranges don't overlap. 0x05D5 lands in 0x05D0 to 0x05EA; 0x05C1 lands on 0x05C3,
    // which begins after it, so the answer is false.
    const Range* range = std::ranges::lower_bound(rightToLeft, c, {}, &Range::last);
    return range != std::end(rightToLeft) && c >= range->first;
}

} // namespace

std::string TextUtility::ToCase(std::string_view text, TextCaseFormat format, Culture culture) {
    switch (format) {
    case TextCaseFormat::Raw: return std::string(text);
    case TextCaseFormat::UpperCase:
        return Changed(text, [i = HasTwoKindsOfI(culture)](char32_t c) { return Upper(c, i); });
    case TextCaseFormat::LowerCase: return Lowered(text, culture);
    case TextCaseFormat::SentenceCase: return ToSentenceCase(text, '.', culture);
    case TextCaseFormat::TitleCase: return ToTitleCase(text, culture);
    }
    // Reached by a number cast to the enum that is none of its values.
    throw std::out_of_range("format: Unsupported TextCaseFormat");
}

std::string TextUtility::ToTitleCase(std::string_view text, Culture culture) {
    bool twoKindsOfI = HasTwoKindsOfI(Culture::Device()), isInWord = false;
    return Changed(Lowered(text, culture), [&](char32_t c) {
        bool isLetter = IsLetter(c);
        // A word begins with a letter; digits and apostrophes only carry it on. "DON'T" gives
        // "Don't" and "mp3s" gives "Mp3s", but in "3d" the d begins a word and gives "3D".
        bool goesOn = isLetter || (isInWord && (IsDigit(c) || c == U'\'' || c == U'’'));
        bool wasInWord = std::exchange(isInWord, goesOn);
        return isLetter && !wasInWord ? Upper(c, twoKindsOfI) : c;
    });
}

std::string TextUtility::ToSentenceCase(std::string_view text, char delimiter, Culture culture) {
    // Each delimiter counts, even inside a word: "example.com" gives "Example.Com".
    std::vector<std::string> sentences = Split(Trim(text), std::string_view(&delimiter, 1));
    // A trailing delimiter leaves an empty last piece: "one. two." splits into "one", " two" and
    // "", and ends as "One. Two.".
    bool endsWithDelimiter = sentences.size() > 1 && sentences.back().empty();
    if (endsWithDelimiter) sentences.pop_back();
    for (std::string& sentence : sentences) {
        // A blank piece between two delimiters loses its spaces, so "a. . b" gives "A.. B".
        sentence = IsBlank(sentence) ? "" : Sentence(sentence, culture);
    }
    std::string joined = Join(sentences, std::string_view(&delimiter, 1));
    return endsWithDelimiter ? joined + delimiter : joined;
}

bool TextUtility::IsAnyCharacterRightToLeft(std::string_view text) {
    CodePoints codePoints(text);
    return std::any_of(codePoints.begin(), codePoints.end(), IsRightToLeft);
}

} // namespace Nembrio::Utility
