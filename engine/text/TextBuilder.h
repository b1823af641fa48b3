#pragma once

#include "engine/text/RichText.h"
#include "engine/text/ShapedWords.h"

namespace engine {

// Fills a TextLayout: takes the text apart into words and blanks, breaks them into lines and places these.
// There is one builder, reused for its memory.
class TextBuilder {
public:
    static void Build(std::string_view text, const TextSettings& settings, TextLayout& layout);

private:
    enum class Kind { Word, Blank, Feed, Hidden };
    // Characters that are placed together.
    struct Item {
        Kind kind = Kind::Hidden;
        std::uint8_t level = 0; // odd: from right to left
        std::uint16_t look = 0;
        int first = 0;
        int end = 0;
        bool mayBreakAfter = false;
        FontFace* face = nullptr;
        const ShapedWord* word = nullptr;
        float width = 0;
        float x = 0;
    };
    struct Line {
        int firstItem = 0;
        int endItem = 0;
        int firstCharacter = 0;
        int level = 0;
        float width = 0; // without blanks at its end
        int size = 0;    // of its largest letters
    };

    void Read();
    bool Fits(int size);
    void ChooseSize(int smallest, int largest);

    void ReadParagraph(int first, int end);
    void FindLevels(int first, int end);
    int EndOfWord(int first, int end, int file) const;
    int FileOf(int character) const;
    void AddWord(int first, int end, int file);
    void AddBlank(int character);
    void Shape(Item& item);
    bool IsBreak(int character) const; // a line may end before it

    void BreakLines();
    int BreakBefore(int item, int lineStart);
    int SplitWord(int item, float room);
    void EndLine(int firstItem, int endItem);

    void Place(TextLayout& layout);
    void ChooseLines(TextLayout& layout) const;
    float LeftOf(float width) const;
    void PlaceLines(TextLayout& layout);
    void PlaceEnd(TextLayout& layout) const;
    void PlaceLine(const Line& line, float left, TextLayout& layout);
    void PlaceCharacters(const Item& item, TextLayout& layout) const;
    void Draw(const Line& line, float baseline, TextLayout& layout) const;
    void DrawWord(const Item& item, float baseline, TextLayout& layout) const;

    std::string_view text;
    TextSettings settings;
    FontFaces* faces = nullptr;
    RichText rich;
    std::vector<std::size_t> breaks; // bytes, where the script needs rules of its own
    std::u32string codes;
    std::vector<std::uint8_t> codeLevels;
    std::vector<std::uint8_t> levels; // of each character
    std::vector<std::uint8_t> lineLevels;
    std::vector<Item> items;
    std::vector<int> paragraphLevels; // of the items
    std::vector<Line> lines;
    std::vector<int> order;
    bool brokeWord = false;
};

} // namespace engine
