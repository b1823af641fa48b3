/*
 * Cuts a text into measured words once, so that it can be broken into lines at many widths without
 * measuring again. The constructor splits at line ends, and AddLine cuts each line at blanks and
 * at the breaks of scripts that write without them. Wrap copies the words into another paragraph
 * with new line ends, and BuildText joins them into a string. The words are views, so the source
 * text has to outlive the paragraph and its wrapped copies.
 */
#include "framework/ui/localization/Paragraph.h"

#include "engine/base/LineBreaks.h"
#include "engine/base/Text.h"
#include "engine/text/Directions.h"
#include "framework/core/utilities/TextUtility.h"

namespace Nembrio::Localization {

using namespace engine;

namespace {

constexpr std::string_view leftToRightMark = "\u200E";
constexpr std::string_view rightToLeftMark = "\u200F";

bool IsSplitChar(char character) {
    return character == ' ' || character == '\f';
}

// Bytes of a tag such as <b>, </b>, <size=20> or <color="#fff"> at the start of the text; 0 without one.
std::size_t TagLength(std::string_view text) {
    std::size_t position = 0;
    // Moves on only over the wanted character; the incremented position is at least 1 and so
    // counts as true.
    auto skip = [&](char wanted) { return position < text.size() && text[position] == wanted && ++position; };
    auto skipName = [&] {
        std::size_t start = position;
        while (position < text.size() && std::isalnum(static_cast<unsigned char>(text[position]))) ++position;
        return position > start;
    };
    if (!skip('<')) return 0;
    bool closes = skip('/');
    if (!skipName()) return 0;
    // Quote and hash are optional here: <color="#fff"> gives 14. A closing tag takes no value, so
    // </b=1> gives 0.
    if (!closes && skip('=')) {
        skip('"');
        skip('#');
        if (!skipName()) return 0;
        skip('"');
    }
    return skip('>') ? position : 0;
}

std::string WithoutTags(std::string_view text) {
    std::string shown;
    while (!text.empty()) {
        std::size_t tag = TagLength(text);
        // A '<' that opens no tag is kept as text, and one byte is still consumed so that the loop
        // ends.
        if (tag == 0) shown += text.front();
        text.remove_prefix(std::max<std::size_t>(tag, 1));
    }
    return shown;
}

int Measure(std::string_view word, const engine::Font& font, const LabelBox& box) {
    auto width = [&](std::string_view shown) { return font.Width(shown, box.fontSize, box.fontStyle); };
    return int(std::lround(box.supportRichText ? width(WithoutTags(word)) : width(word)));
}

// Ends of words that no blank follows, as in Japanese.
std::vector<std::size_t> BreaksWithoutBlanks(std::string_view line, bool hasTags) {
    std::vector<std::size_t> breaks;
    if (std::ranges::none_of(CodePoints(line), HasOwnLineBreaks)) return breaks;
    std::string shown;
    // For "<b>日本</b>" this becomes 0, 4, 5, 6, 7, 8, 9, so a break after the first letter, at
    // shown byte 3, maps to byte 6 of the line. A tag at a break goes to the following word.
    std::vector<std::size_t> ends = {0}; // in the line, of what is shown up to each byte
    for (std::size_t i = 0; i < line.size();) {
        if (std::size_t tag = hasTags ? TagLength(line.substr(i)) : 0) {
            i += tag;
            continue;
        }
        shown += line[i];
        ends.push_back(++i);
    }
    FindLineBreaks(shown, breaks);
    // Breaks after letters of other scripts are dropped, since AddLine cuts those at their blanks.
    std::erase_if(breaks, [&](std::size_t position) {
        std::size_t last = position - 1;
        while ((shown[last] & 0xC0) == 0x80) --last; // to the first byte of the letter
        return !HasOwnLineBreaks(NextCodePoint(shown, last));
    });
    // The order stays ascending, which the binary search in AddLine needs.
    for (std::size_t& position : breaks) position = ends[position];
    return breaks;
}

// A blank that ends no line: before marks that French sets apart, and after a word of one letter.
bool IsKept(std::string_view line, std::size_t start, std::size_t blank) {
    std::string_view after = line.substr(blank + 1);
    if (after.empty() || IsSplitChar(after.front())) return false;
    if (Contains("!?:;%", after.substr(0, 1)) || after.starts_with("»")) return true;
    std::string_view before = line.substr(start, blank - start);
    // Earlier blanks may have been kept in this word, so only the piece after the last of them is
    // judged.
    before.remove_prefix(before.rfind(' ') + 1); // npos + 1 is 0
    std::size_t next = 0;
    // True for exactly one letter, however many bytes it has: "a cat" stays one word, while "an
    // owl" becomes two.
    return !before.empty() && IsLetter(NextCodePoint(before, next)) && next == before.size();
}

// By its first letter, whatever line feeds, digits or signs stand before that.
bool StartsRightToLeft(std::string_view text) {
    std::u32string line;
    for (char32_t character : CodePoints(text)) line += IsWhiteSpace(character) ? U' ' : character;
    std::vector<std::uint8_t> levels;
    return FindDirections(line, levels) % 2 == 1;
}

} // namespace

// Members are set in the order of their declaration, so isMixed is ready when isRightToLeft reads
// it, and the search for a direction is left out for text without right-to-left characters. "\r\n"
// counts as one line end, and an empty text still makes one line.
Paragraph::Paragraph(std::string_view text, const engine::Font& font, const LabelBox& box)
    : spaceWidth(font.Advance(' ', box.fontSize, box.fontStyle)),
      isMixed(Utility::TextUtility::IsAnyCharacterRightToLeft(text)),
      isRightToLeft(isMixed && StartsRightToLeft(box.supportRichText ? WithoutTags(text) : text)) {
    while (true) {
        std::size_t end = text.find_first_of("\r\n");
        AddLine(text.substr(0, end), font, box);
        if (end == text.npos) return;
        words.push_back({Kind::NewLine});
        text.remove_prefix(end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
    }
}

void Paragraph::AddLine(std::string_view line, const engine::Font& font, const LabelBox& box) {
    int length = 0;
    int pendingSpace = 0;
    auto add = [&](std::string_view text, bool appendSpace) {
        // Runs of blanks leave empty pieces, which are dropped here, so "a  b" gives just two
        // words.
        if (text.empty()) return;
        bool isVisible = !IsBlank(text);
        int advance = isVisible ? Measure(text, font, box) : 0;
        words.push_back({isVisible ? Kind::Visible : Kind::WhiteSpace, text, advance, appendSpace});
        // The blank is counted only once another word follows: advances of 30 and 20 with a blank
        // of 5 make 55, and a blank at the end adds nothing.
        length += pendingSpace + advance;
        pendingSpace = appendSpace ? spaceWidth : 0;
        longestWordLength = std::max(longestWordLength, advance);
    };
    const std::vector<std::size_t> breaks = BreaksWithoutBlanks(line, box.supportRichText);
    std::size_t start = 0;
    for (std::size_t next = 0; next < line.size();) {
        std::size_t position = next;
        NextCodePoint(line, next);
        bool isSplitChar = IsSplitChar(line[position]);
        if (isSplitChar ? IsKept(line, start, position) : !std::ranges::binary_search(breaks, next)) continue;
        // A split character is left out of the word and remembered as appendSpace; at a break
        // without a blank the word includes the last letter.
        add(line.substr(start, (isSplitChar ? position : next) - start), isSplitChar);
        start = next;
    }
    add(line.substr(start), true);
    ++lines;
    longestLineLength = std::max(longestLineLength, length);
}

// The target must not be less than LongestWordLength, and the result has to be another object,
// since its words are cleared before these are read.
void Paragraph::Wrap(int targetLineLength, Paragraph& wrapped) const {
    wrapped = *this; // reuses its memory
    wrapped.words.clear();
    wrapped.lines = 1;
    wrapped.longestLineLength = 0;
    int length = 0;
    int pendingSpace = 0;
    auto endLine = [&](Kind kind) {
        wrapped.words.push_back({kind});
        ++wrapped.lines;
        length = pendingSpace = 0;
    };
    for (const Word& word : words) {
        if (word.EndsLine()) endLine(word.kind);
        if (word.kind != Kind::Visible) continue;
        // With a target of 100 and a blank of 5, words of 60 and 30 share a line of 95; a further
        // 20 would make 120 and starts the next line.
        if (length + pendingSpace + word.advance > targetLineLength) endLine(Kind::WrappedLine);
        wrapped.words.push_back(word);
        length += pendingSpace + word.advance;
        pendingSpace = word.appendSpace ? spaceWidth : 0;
        wrapped.longestLineLength = std::max(wrapped.longestLineLength, length);
    }
}

// Skips words of mere white space, whose gaps AddLine does count: 10, white space, 10 with a blank
// of 5 is 25 here but 30 in longestLineLength.
int Paragraph::Width() const {
    int longest = 0;
    int length = 0;
    int pendingSpace = 0;
    for (const Word& word : words) {
        if (word.EndsLine()) length = pendingSpace = 0;
        if (word.kind != Kind::Visible) continue;
        length += pendingSpace + word.advance;
        pendingSpace = word.appendSpace ? spaceWidth : 0;
        longest = std::max(longest, length);
    }
    return longest;
}

std::string Paragraph::BuildText() const {
    std::string text;
    bool needsBlank = false;
    for (const Word& word : words) {
        if (!word.EndsLine()) {
            if (needsBlank) text += ' ';
            text += word.rawLogicalString;
        } else {
            text += '\n';
            // A line that begins with a word of the other direction could otherwise be laid out in
            // that direction. In left-to-right text only the wrapped lines get a mark; a line that
            // the text itself begins keeps its own direction.
            if (isRightToLeft)
                text += rightToLeftMark;
            else if (isMixed && word.kind == Kind::WrappedLine)
                text += leftToRightMark;
        }
        // No blank follows a line end, nor a word that was cut without one, so Japanese is joined
        // again unchanged.
        needsBlank = word.appendSpace && !word.EndsLine();
    }
    return text;
}

} // namespace Nembrio::Localization
