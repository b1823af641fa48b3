#pragma once

#include "framework/ui/localization/ILocalizedLabel.h"

namespace Nembrio::Localization {

// A text as measured words and line ends, in logical order. It looks into the text that it was made from.
// Lengths are whole pixels at the label's full font size.
class Paragraph {
public:
    Paragraph() = default;
    Paragraph(std::string_view text, const engine::Font& font, const LabelBox& box);

    // Fills the other one with the same words, broken greedily into lines no longer than this.
    void Wrap(int targetLineLength, Paragraph& wrapped) const;
    // With single blanks between the words, and marks that keep every line in the direction of the whole.
    std::string BuildText() const;

    int Lines() const { return lines; }
    int LongestLineLength() const { return longestLineLength; }
    int LongestWordLength() const { return longestWordLength; }
    int Width() const;

private:
    enum class Kind { Visible, WhiteSpace, NewLine, WrappedLine };
    struct Word {
        bool EndsLine() const { return kind == Kind::NewLine || kind == Kind::WrappedLine; }

        Kind kind = Kind::Visible;
        std::string_view rawLogicalString = {}; // with its tags
        int advance = 0;
        bool appendSpace = false;
    };

    void AddLine(std::string_view line, const engine::Font& font, const LabelBox& box);

    std::vector<Word> words;
    int lines = 0;
    int longestLineLength = 0;
    int longestWordLength = 0;
    int spaceWidth = 0;
    bool isMixed = false; // some of it runs from right to left
    bool isRightToLeft = false;
};

} // namespace Nembrio::Localization
