/*
 * Reads, converts, compares, searches and cuts UTF-8 text. NextCodePoint decodes and
 * AppendCodePoint encodes, and the functions that work by character are built on these two.
 * Malformed input becomes ReplacementCharacter instead of an error, and the reader still moves on,
 * so loops over broken text end. Positions are either bytes or 16-bit units, and ByteIndex leads
 * from the second to the first. ICU answers for characters beyond ASCII. The trimming functions
 * return views into the caller's text, which must outlive them.
 */
#include "engine/base/Text.h"

#include <unicode/uchar.h>

namespace engine {

namespace {

bool IsAscii(char32_t c) {
    return c < 0x80;
}

// Folds one code point to one code point, so ß does not match ss.
char32_t Fold(char32_t c) {
    if (IsAscii(c)) return c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c;
    return static_cast<char32_t>(u_foldCase(static_cast<UChar32>(c), U_FOLD_CASE_DEFAULT));
}

int Units(char32_t c) {
    return c > 0xFFFF ? 2 : 1;
}

// next(start) returns the byte position of the first separator from start on, or npos. A separator
// at the very end leaves one more, empty part: "a," gives "a" and "". With Keep, an empty text
// gives one empty part; with Drop it gives none.
template <class IsSeparator>
std::vector<std::string> SplitWhere(std::string_view text, std::size_t separatorSize, EmptyParts emptyParts,
                                    IsSeparator&& next) {
    std::vector<std::string> parts;
    std::size_t start = 0;
    while (true) {
        std::size_t end = next(start);
        std::string_view part = text.substr(start, end == text.npos ? end : end - start);
        if (!part.empty() || emptyParts == EmptyParts::Keep) parts.emplace_back(part);
        if (end == text.npos) return parts;
        start = end + separatorSize;
    }
}

} // namespace

// The position must lie inside the text. It first moves by one byte and goes further only when the
// whole sequence is valid, so after a bad lead byte the next call looks at the very next byte.
char32_t NextCodePoint(std::string_view text, std::size_t& position) {
    auto first = static_cast<unsigned char>(text[position++]);
    if (first < 0x80) return first;

    // The number of continuation bytes. 0x80 to 0xC1 and 0xF5 and above cannot begin a valid
    // sequence.
    int more = first >= 0xC2 && first < 0xE0   ? 1
               : first >= 0xE0 && first < 0xF0 ? 2
               : first >= 0xF0 && first < 0xF5 ? 3
                                               : 0;
    if (more == 0) return ReplacementCharacter;

    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    // Keeps the payload bits of the first byte. For E2 82 AC that is 2, which grows to 0x82 and
    // then to 0x20AC.
    char32_t c = first & (0x3F >> more);
    std::size_t end = position;
    for (int i = 0; i < more; i++, end++) {
        if (end == text.size() || (text[end] & 0xC0) != 0x80) return ReplacementCharacter;
        c = c << 6 | (text[end] & 0x3F);
    }
    // Rejects forms longer than needed, such as E0 80 80 for 0, as well as surrogates and values
    // beyond Unicode.
    if (c < smallest[more] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) return ReplacementCharacter;
    position = end;
    return c;
}

void AppendCodePoint(std::string& text, char32_t c) {
    // Replaced here so that the text stays valid UTF-8 whatever the caller passes.
    if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = ReplacementCharacter;
    if (c < 0x80) {
        text += static_cast<char>(c);
        return;
    }
    int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    constexpr unsigned char marks[] = {0, 0xC0, 0xE0, 0xF0};
    // The lead byte holds the length mark and the highest bits, and six bits follow in each
    // further byte: 0xE9 becomes C3 A9.
    text += static_cast<char>(marks[more] | c >> (6 * more));
    while (more-- > 0) text += static_cast<char>(0x80 | (c >> (6 * more) & 0x3F));
}

int Utf16Length(std::string_view text) {
    int length = 0;
    for (char32_t c : CodePoints(text)) length += Units(c);
    return length;
}

char16_t Utf16At(std::string_view text, int index) {
    if (index < 0) return 0;
    for (char32_t c : CodePoints(text)) {
        if (index < Units(c)) {
            if (Units(c) == 1) return static_cast<char16_t>(c);
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves subtracting 0x10000 first. U+1F600
            // gives 0xD83D and 0xDE00.
            return static_cast<char16_t>(index == 0 ? 0xD7C0 + (c >> 10) : 0xDC00 + (c & 0x3FF));
        }
        index -= Units(c);
    }
    return 0;
}

std::string Utf16Slice(std::string_view text, int start, int count) {
    std::string slice;
    long end = count < 0 ? std::numeric_limits<long>::max() : static_cast<long>(start) + count;
    long position = 0;
    for (char32_t c : CodePoints(text)) {
        if (position >= end) break;
        long next = position + Units(c);
        if (next > start) {
            // A character of two units with only one inside the slice is not whole. A negative
            // start uses up part of count: from -1, a count of 3 takes the first two units.
            bool whole = position >= start && next <= end;
            AppendCodePoint(slice, whole ? c : ReplacementCharacter);
        }
        position = next;
    }
    return slice;
}

// An index between the two units of a character gives the position behind that character; a
// negative one gives 0.
std::size_t ByteIndex(std::string_view text, int utf16Index) {
    CodePoints points(text);
    for (auto i = points.begin(); i != points.end(); ++i) {
        if (utf16Index <= 0) return i.Position();
        utf16Index -= Units(*i);
    }
    return text.size();
}

int Utf16IndexOf(std::string_view text, std::string_view part, int start) {
    std::size_t found = text.find(part, ByteIndex(text, start));
    // The match is found in bytes, so the text before it is counted again to get the position in
    // units.
    return found == text.npos ? -1 : Utf16Length(text.substr(0, found));
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    // Enough for any input, since no sequence yields more units than it has bytes.
    units.reserve(text.size());
    for (char32_t c : CodePoints(text)) {
        if (Units(c) == 1) {
            units += static_cast<char16_t>(c);
        } else {
            units += static_cast<char16_t>(0xD7C0 + (c >> 10));
            units += static_cast<char16_t>(0xDC00 + (c & 0x3FF));
        }
    }
    return units;
}

std::string FromUtf16(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (std::size_t i = 0; i < units.size(); i++) {
        char32_t c = units[i];
        bool leads = c >= 0xD800 && c < 0xDC00;
        // Only a leading half followed by a trailing one is joined. A lone half goes on unchanged
        // and AppendCodePoint replaces it.
        if (leads && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000) {
            c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00);
        }
        AppendCodePoint(text, c);
    }
    return text;
}

std::vector<std::byte> ToUtf16Bytes(std::string_view text) {
    std::vector<std::byte> bytes;
    bytes.reserve(2 * text.size());
    for (char16_t unit : ToUtf16(text)) {
        // Taken apart by value, so the byte order does not depend on the machine.
        bytes.push_back(static_cast<std::byte>(unit & 0xFF));
        bytes.push_back(static_cast<std::byte>(unit >> 8));
    }
    return bytes;
}

std::string FromUtf16Bytes(const void* bytes, std::size_t size) {
    auto* source = static_cast<const unsigned char*>(bytes);
    std::u16string units(size / 2, u'\0');
    for (std::size_t i = 0; i < units.size(); i++) {
        // Put together byte by byte, so the source needs no alignment.
        units[i] = static_cast<char16_t>(source[2 * i] | source[2 * i + 1] << 8);
    }
    return FromUtf16(units);
}

bool IsWhiteSpace(char32_t c) {
    if (IsAscii(c)) return c == ' ' || (c >= 9 && c <= 13);
    return u_isUWhiteSpace(static_cast<UChar32>(c));
}

bool IsLetter(char32_t c) {
    // Setting bit 0x20 turns capitals into small letters and moves no other ASCII character into a
    // to z: @ becomes 0x60, just below a.
    if (IsAscii(c)) return (c | 0x20) >= 'a' && (c | 0x20) <= 'z';
    return u_isalpha(static_cast<UChar32>(c));
}

bool IsDigit(char32_t c) {
    if (IsAscii(c)) return c >= '0' && c <= '9';
    // Decimal digits of other scripts count too, so a true result does not mean that c - '0' is
    // the value.
    return u_isdigit(static_cast<UChar32>(c));
}

bool IsUpper(char32_t c) {
    return u_isupper(static_cast<UChar32>(c));
}

bool IsLower(char32_t c) {
    return u_islower(static_cast<UChar32>(c));
}

char32_t ToUpper(char32_t c) {
    // Maps one code point to one, so ß stays as it is.
    return static_cast<char32_t>(u_toupper(static_cast<UChar32>(c)));
}

char32_t ToLower(char32_t c) {
    return static_cast<char32_t>(u_tolower(static_cast<UChar32>(c)));
}

// Each text has its own position, because letters that fold alike can differ in bytes: the Kelvin
// sign takes three, k one. The order is that of the folded code points.
int CompareIgnoringCase(std::string_view a, std::string_view b) {
    std::size_t i = 0;
    std::size_t j = 0;
    while (i < a.size() && j < b.size()) {
        char32_t left = Fold(NextCodePoint(a, i));
        char32_t right = Fold(NextCodePoint(b, j));
        if (left != right) return left < right ? -1 : 1;
    }
    // When one text begins with the other, the shorter comes first: "ab" against "abc" gives -1.
    return static_cast<int>(i < a.size()) - static_cast<int>(j < b.size());
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return CompareIgnoringCase(a, b) == 0;
}

// Tries a match at each code point from start on. A start past the end gives npos, and an empty
// part matches right at start, even at the end of the text.
std::size_t FindIgnoringCase(std::string_view text, std::string_view part, std::size_t start) {
    while (start <= text.size()) {
        std::size_t i = start;
        std::size_t j = 0;
        while (i < text.size() && j < part.size()) {
            if (Fold(NextCodePoint(text, i)) != Fold(NextCodePoint(part, j))) break;
            // Tested right after a matching pair, because after the loop a mismatch on the last
            // character would look the same as success.
            if (j == part.size()) return start;
        }
        if (part.empty()) return start;
        // NextCodePoint must not be called at the end of the text.
        if (start == text.size()) break;
        NextCodePoint(text, start);
    }
    return text.npos;
}

std::string_view TrimStart(std::string_view text) {
    std::size_t start = 0;
    while (start < text.size()) {
        std::size_t next = start;
        if (!IsWhiteSpace(NextCodePoint(text, next))) break;
        start = next;
    }
    return text.substr(start);
}

std::string_view TrimEnd(std::string_view text) {
    while (!text.empty()) {
        // Steps back over continuation bytes to where the last character begins.
        std::size_t last = text.size() - 1;
        while (last > 0 && (text[last] & 0xC0) == 0x80) last--;
        std::size_t next = last;
        // If the character ends before the text does, stray continuation bytes follow it, and
        // these are no white space.
        if (!IsWhiteSpace(NextCodePoint(text, next)) || next != text.size()) break;
        text = text.substr(0, last);
    }
    return text;
}

std::string_view Trim(std::string_view text) {
    return TrimEnd(TrimStart(text));
}

bool IsBlank(std::string_view text) {
    return TrimStart(text).empty();
}

bool Contains(std::string_view text, std::string_view part) {
    return text.find(part) != text.npos;
}

std::string Replace(std::string_view text, std::string_view old, std::string_view replacement) {
    std::string result;
    std::size_t start = 0;
    // An empty old is found everywhere and would never move start on, so the text is returned
    // unchanged.
    while (!old.empty()) {
        std::size_t found = text.find(old, start);
        if (found == text.npos) break;
        result += text.substr(start, found - start);
        result += replacement;
        // Goes on behind the match in the source, so replacements are not searched again: "aaa"
        // with "aa" replaced by "b" gives "ba".
        start = found + old.size();
    }
    result += text.substr(start);
    return result;
}

std::vector<std::string> Split(std::string_view text, std::string_view separator, EmptyParts emptyParts) {
    return SplitWhere(text, separator.size(), emptyParts, [&](std::size_t start) {
        // An empty separator would be found at start again and again; npos makes the whole text
        // one part instead.
        return separator.empty() ? text.npos : text.find(separator, start);
    });
}

std::vector<std::string> SplitAtAny(std::string_view text, std::string_view separators,
                                    EmptyParts emptyParts) {
    // Each separator found is one byte long, so two in a row have an empty part between them: "a,
    // b" split at ", " gives "a", "" and "b" under Keep.
    return SplitWhere(text, 1, emptyParts,
                      [&](std::size_t start) { return text.find_first_of(separators, start); });
}

} // namespace engine
