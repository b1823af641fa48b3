/*
 * Turns a text into lines, character places and glyph quads. Read strips the tags, finds the
 * direction levels, cuts each paragraph into items and breaks these into lines; Place then
 * measures, positions and draws them into the layout. Every character belongs to exactly one item,
 * and items, levels and lines refer to characters by index, tags included. With best fit, Read
 * runs once for each size tried and once more for the chosen one. All calls share one builder,
 * whose vectors are overwritten each time.
 */
#include "engine/text/TextBuilder.h"

#include "engine/base/LineBreaks.h"
#include "engine/base/Text.h"
#include "engine/render/PictureAtlas.h"
#include "engine/text/Directions.h"
#include "engine/text/GlyphPictures.h"

namespace engine {
namespace {

constexpr int tabBlanks = 4;

// The tab is left out because it has a width. The last two are Unicode's line and paragraph
// separators, which are hidden here and begin no new line.
bool IsControl(char32_t c) {
    return (c < ' ' && c != '\t') || (c >= 0x7F && c < 0xA0) || c == 0x2028 || c == 0x2029;
}

// Besides letters from right to left, these are the right-to-left mark and the embedding, override
// and isolate controls. Without one of them a paragraph skips the search for directions.
bool MaySteerOrder(char32_t c) {
    return ShapedWords::IsRightToLeft(c) || c == 0x200F || (c >= 0x202A && c <= 0x202E) ||
           (c >= 0x2066 && c <= 0x2069);
}

} // namespace

void TextLayout::Build(std::string_view text, const TextSettings& settings) {
    TextBuilder::Build(text, settings, *this);
}

bool TextLayout::IsOutdated() const {
    // The quads hold pages and coordinates of glyph pictures, which only hold for the generation
    // noted in Place.
    return generation != PictureAtlas::Generation();
}

void TextBuilder::Build(std::string_view text, const TextSettings& settings, TextLayout& layout) {
    static auto& builder = *new TextBuilder;
    // This must come before any word is looked up. Items left from the last text may still point
    // to forgotten words, but Read clears them before they are used.
    ShapedWords::ForgetIfMany();
    builder.text = text;
    builder.settings = settings;
    TextSettings& own = builder.settings;
    if (!own.font) own.font = Font::BuiltIn();
    builder.faces = &FontFaces::Of(*own.font);
    // A font with a single size ignores both the wanted size and best fit.
    if (!own.font->IsScalable())
        own.size = own.font->NativeSize();
    else if (own.bestFit)
        builder.ChooseSize(own.smallestSize, own.largestSize);
    own.size = std::clamp(own.size, 1, 4000);
    builder.Read();
    builder.Place(layout);
}

// Halves the range, taking for granted that a text which fits at one size also fits at smaller
// ones. From 10 to 40 it tries 40, then 25, then 32 or 17. The smallest size is never tried: it is
// the answer when nothing else fits.
void TextBuilder::ChooseSize(int smallest, int largest) {
    smallest = std::max(smallest, 1);
    if (Fits(largest)) return;
    while (largest - smallest > 1) {
        int middle = (smallest + largest) / 2;
        (Fits(middle) ? smallest : largest) = middle;
    }
    settings.size = smallest;
}

// Leaves its size in the settings and its lines in the builder, so Build has to read again after
// the search.
bool TextBuilder::Fits(int size) {
    settings.size = std::max(size, 1);
    Read();
    float height = 0;
    for (const Line& line : lines) {
        // Rounded for each line just as in ChooseLines, so that the size found here matches the
        // height laid out later.
        height += std::round(float(line.size) * faces->LineHeight() * settings.lineSpacing);
        if (line.width > settings.box.x + 0.5f) return false;
    }
    // A size at which a word would have to be split counts as too large, even if the pieces would
    // fit.
    return !brokeWord && height <= settings.box.y + 0.5f;
}

void TextBuilder::Read() {
    rich.Read(text, settings);
    int count = int(rich.characters.size());
    breaks.clear();
    // One character of a script with its own rules is enough to have breaks found for the whole
    // text. Otherwise the list stays empty, and IsBreak uses its simple rules.
    if (settings.wraps && std::ranges::any_of(rich.characters, [](const RichCharacter& character) {
            return HasOwnLineBreaks(character.code);
        }))
        FindLineBreaks(text, breaks);
    items.clear();
    paragraphLevels.clear();
    // Level 0 is from left to right. FindLevels overwrites it only in paragraphs that may change
    // direction.
    levels.assign(std::size_t(count), 0);
    for (int first = 0; first < count;) {
        int end = first;
        while (end < count && (rich.characters[std::size_t(end)].code != '\n')) ++end;
        ReadParagraph(first, end);
        if (end < count) {
            Item feed;
            feed.kind = Kind::Feed;
            feed.first = end;
            feed.end = end + 1;
            feed.look = rich.characters[std::size_t(end)].look;
            items.push_back(feed);
            // A feed takes the level of the item before it, so an empty line after a right-to-left
            // paragraph keeps that side.
            paragraphLevels.push_back(paragraphLevels.empty() ? 0 : paragraphLevels.back());
        }
        first = end + 1;
    }
    BreakLines();
}

// Directions are found on the text without its tags, as their letters would otherwise influence
// the order. The answers are then spread back over the characters, tags getting the level of the
// paragraph.
void TextBuilder::FindLevels(int first, int end) {
    codes.clear();
    bool isMixed = false;
    for (int i = first; i < end; ++i) {
        const RichCharacter& character = rich.characters[std::size_t(i)];
        if (character.isTag) continue;
        codes += character.code;
        isMixed = isMixed || MaySteerOrder(character.code);
    }
    int level = isMixed ? FindDirections(codes, codeLevels) : 0;
    std::size_t next = 0;
    for (int i = first; i < end && isMixed; ++i) {
        bool isTag = rich.characters[std::size_t(i)].isTag;
        levels[std::size_t(i)] = isTag ? std::uint8_t(level) : codeLevels[next++];
    }
    paragraphLevels.push_back(level); // of the first item; ReadParagraph fills the rest
}

void TextBuilder::ReadParagraph(int first, int end) {
    if (first == end) return;
    FindLevels(first, end);
    int level = paragraphLevels.back();
    paragraphLevels.pop_back();
    for (int i = first; i < end;) {
        const RichCharacter& character = rich.characters[std::size_t(i)];
        if (character.isTag || IsControl(character.code)) {
            Item hidden;
            hidden.first = i;
            hidden.end = ++i;
            hidden.look = character.look;
            hidden.level = levels[std::size_t(hidden.first)];
            items.push_back(hidden);
        } else if (IsWhiteSpace(character.code) && character.code != 0xA0) {
            // A no-break space does not come here but stays inside its word, so no line can end at
            // it.
            AddBlank(i++);
        } else {
            int file = FileOf(i);
            int wordEnd = EndOfWord(i, end, file);
            AddWord(i, wordEnd, file);
            i = wordEnd;
        }
    }
    // Fills only the entries of the items just added, which keeps this vector as long as the
    // items.
    paragraphLevels.resize(items.size(), level);
}

int TextBuilder::FileOf(int character) const {
    return std::max(faces->FileOf(rich.characters[std::size_t(character)].code), 0);
}

// Needs a character before the given one, and the given one must exist. The breaks are searched as
// a sorted list of byte positions.
bool TextBuilder::IsBreak(int character) const {
    const RichCharacter& next = rich.characters[std::size_t(character)];
    if (!breaks.empty()) return std::ranges::binary_search(breaks, std::size_t(next.byte));
    char32_t before = rich.characters[std::size_t(character) - 1].code;
    // A line may end after a zero width space, or after a hyphen before a letter: \"well-known\"
    // can be parted, \"3-4\" cannot.
    return before == 0x200B || (before == '-' && IsLetter(next.code));
}

int TextBuilder::EndOfWord(int first, int end, int file) const {
    const RichCharacter& start = rich.characters[std::size_t(first)];
    int i = first + 1;
    for (; i < end; ++i) {
        const RichCharacter& next = rich.characters[std::size_t(i)];
        if (next.isTag || next.look != start.look || levels[std::size_t(i)] != levels[std::size_t(first)])
            break;
        if (IsControl(next.code) || (IsWhiteSpace(next.code) && next.code != 0xA0)) break;
        // Asked before font file and breaks, so a mark stays with its letter even if another file
        // would be chosen for it.
        if (ShapedWords::JoinsPrevious(next.code)) continue;
        if (FileOf(i) != file || IsBreak(i)) break;
    }
    return i;
}

void TextBuilder::AddWord(int first, int end, int file) {
    Item item;
    item.kind = Kind::Word;
    item.first = first;
    item.end = end;
    item.look = rich.characters[std::size_t(first)].look;
    item.level = levels[std::size_t(first)];
    // A word may also end just because look, level or font file changes. Where no break is allowed
    // there, the pieces stay together on a line if BreakBefore finds an earlier place.
    item.mayBreakAfter = end < int(rich.characters.size()) && IsBreak(end);
    item.face = faces->Face(file, rich.looks[item.look].style);
    Shape(item);
    items.push_back(item);
}

void TextBuilder::Shape(Item& item) {
    // Without a face the word stays null and the width 0. Drawing and placing both check for that.
    if (!item.face) return;
    codes.clear();
    for (int i = item.first; i < item.end; ++i) codes += rich.characters[std::size_t(i)].code;
    item.word = &ShapedWords::Get(*item.face, rich.looks[item.look].size, codes, item.level & 1);
    item.width = item.word->width;
}

void TextBuilder::AddBlank(int character) {
    Item item;
    item.kind = Kind::Blank;
    item.first = character;
    item.end = character + 1;
    item.look = rich.characters[std::size_t(character)].look;
    item.level = levels[std::size_t(character)];
    item.mayBreakAfter = true;
    const TextLook& look = rich.looks[item.look];
    char32_t code = rich.characters[std::size_t(character)].code;
    bool isTab = code == '\t';
    item.face = faces->Face(std::max(faces->FileOf(isTab ? U' ' : code), 0), look.style);
    if (item.face) {
        codes.assign(1, isTab ? U' ' : code);
        // A tab is four blanks wide wherever it stands, with no tab stops: blanks of 4 pixels make
        // it 16. The item keeps no word, so nothing is drawn for it.
        item.width = ShapedWords::Get(*item.face, look.size, codes, false).width * (isTab ? tabBlanks : 1);
    }
    items.push_back(item);
}

void TextBuilder::EndLine(int firstItem, int endItem) {
    Line line;
    line.firstItem = firstItem;
    line.endItem = endItem;
    line.firstCharacter =
        firstItem < int(items.size()) ? items[std::size_t(firstItem)].first : int(rich.characters.size());
    line.level = firstItem < int(items.size()) ? paragraphLevels[std::size_t(firstItem)] : 0;
    float width = 0;
    for (int i = firstItem; i < endItem; ++i) {
        const Item& item = items[std::size_t(i)];
        width += item.width;
        // Taking the sum only at words leaves out blanks at the end: a word of 20 and a blank of 5
        // give 20, but another word of 20 makes it 45.
        if (item.kind == Kind::Word) line.width = width;
        if (item.kind != Kind::Hidden || endItem == firstItem + 1)
            line.size = std::max(line.size, rich.looks[item.look].size);
    }
    // A line without items, from an empty text or behind a last feed, still needs a height.
    if (line.size == 0) line.size = settings.size;
    lines.push_back(line);
}

// Fills each line until a word passes the edge. Blanks never cause a break, so they may hang over
// it. The last EndLine runs even without items, so there is at least one line.
void TextBuilder::BreakLines() {
    lines.clear();
    brokeWord = false;
    int start = 0;
    float width = 0;
    for (int i = 0; i < int(items.size()); ++i) {
        const Item& item = items[std::size_t(i)];
        if (item.kind == Kind::Feed) {
            EndLine(start, i + 1);
            start = i + 1;
            width = 0;
            continue;
        }
        bool isTooWide =
            settings.wraps && item.kind == Kind::Word && width + item.width > settings.box.x + 0.5f;
        if (!isTooWide) {
            width += item.width;
            continue;
        }
        // A place between items is preferred, and only a word without one in its line is split.
        int next = BreakBefore(i, start);
        if (next == start) next = SplitWord(i, settings.box.x - width);
        if (next == start || next == int(items.size())) { // not even one character fits, but a line needs one
            width += item.width;
            continue;
        }
        EndLine(start, next);
        start = next;
        width = 0;
        // The loop goes on with the first item of the new line. Items that BreakBefore moved down
        // are measured again there.
        i = next - 1;
    }
    EndLine(start, int(items.size()));
}

// The item with which the next line begins so that this one leaves the line; the line's own start when there
// is no such place.
int TextBuilder::BreakBefore(int item, int lineStart) {
    for (int i = item; i > lineStart; --i) {
        if (items[std::size_t(i) - 1].mayBreakAfter) return i;
    }
    return lineStart;
}

// Cuts a word that is longer than a line. Answers the item behind the cut, or the line's start when nothing
// is to be cut.
int TextBuilder::SplitWord(int index, float room) {
    brokeWord = true;
    // A copy, because the insertion below may move the items.
    Item item = items[std::size_t(index)];
    if (!item.word) return index;
    float width = 0;
    int cut = item.first;
    for (int i = item.first; i < item.end; ++i) {
        width += item.word->widths[std::size_t(i - item.first)];
        // With room for 13 pixels and letters of 6, the third reaches 18 and the cut stays behind
        // the second. The test on cut keeps at least one character on the line, which also makes
        // sure that breaking moves forward.
        if (width > room + 0.5f && cut > item.first) break;
        bool endsGlyph = i + 1 == item.end || item.word->widths[std::size_t(i + 1 - item.first)] > 0;
        if (endsGlyph) cut = i + 1; // the first one stays with its marks, however wide it is
    }
    if (cut >= item.end) return index + 1;
    // Copied before the item is shortened, so the rest keeps the end of the word and its own
    // permission to break.
    Item rest = item;
    rest.first = cut;
    item.end = cut;
    item.mayBreakAfter = true;
    // Both parts are shaped anew, since letters at the cut may join or share glyphs differently
    // now.
    Shape(item);
    Shape(rest);
    items[std::size_t(index)] = item;
    items.insert(items.begin() + index + 1, rest);
    paragraphLevels.insert(paragraphLevels.begin() + index + 1, paragraphLevels[std::size_t(index)]);
    return index + 1;
}

void TextBuilder::Place(TextLayout& layout) {
    int count = int(rich.characters.size());
    layout.lines.clear();
    layout.quads.clear();
    // The additional entry is the end of the text, filled by PlaceEnd.
    layout.characters.assign(std::size_t(count) + 1, {});
    for (int i = 0; i < count; ++i)
        layout.characters[std::size_t(i)].byte = rich.characters[std::size_t(i)].byte;
    layout.characters.back().byte = std::uint32_t(text.size());
    layout.fontSize = settings.size;
    layout.generation = PictureAtlas::Generation();
    ChooseLines(layout);
    std::size_t shown = layout.lines.size();
    // If lines are left out, the first character of the first such line is the count of those
    // before it.
    layout.visibleCount = shown == lines.size() ? count : lines[shown].firstCharacter;
    PlaceLines(layout);
    PlaceEnd(layout);
}

// Measures the whole text, and takes the lines that are shown.
void TextBuilder::ChooseLines(TextLayout& layout) const {
    bool cuts = settings.cutsOff && !settings.beyondBox;
    layout.size = {};
    for (const Line& line : lines) {
        float height = std::round(float(line.size) * faces->LineHeight() * settings.lineSpacing);
        layout.size.x = std::max(layout.size.x, line.width);
        layout.size.y += height;
        // The first line is kept even if the box is too low for it. The height also grows by lines
        // left out, so size covers the whole text, and the lines shown are the first ones, with
        // the same indices in both vectors.
        bool isCut = cuts && !layout.lines.empty() && layout.size.y > settings.box.y + 0.5f;
        if (!isCut) layout.lines.push_back({line.firstCharacter, height, 0});
    }
}

// Where a text or line of this width begins.
float TextBuilder::LeftOf(float width) const {
    int column = int(settings.alignment) % 3;
    // A line of 50 centred in a box of 200 with its pivot in the middle begins at 150 / 2 - 100 =
    // -25.
    return std::round((settings.box.x - width) * float(column) / 2 - settings.pivot.x * settings.box.x);
}

void TextBuilder::PlaceLines(TextLayout& layout) {
    int row = int(settings.alignment) / 3;
    float total = 0;
    for (const TextLine& line : layout.lines) total += line.height;
    // The top of the first line: a box of 100 with its pivot in the middle and lines of 40 in the
    // middle row give 50 - 60 / 2 = 20, so the text reaches from 20 to -20.
    float y = std::round((1 - settings.pivot.y) * settings.box.y - (settings.box.y - total) * float(row) / 2);
    const FontFace* main = faces->Main();
    float ascent = main ? main->ascent : 1;
    float descent = main ? main->descent : 0;
    // What the line height has beyond ascent and descent is split evenly above and below the
    // letters. These measures are for size 1.
    float leading = (faces->LineHeight() - ascent - descent) / 2;
    for (std::size_t i = 0; i < layout.lines.size(); ++i) {
        const Line& line = lines[i];
        layout.lines[i].top = y;
        PlaceLine(line, LeftOf(line.width), layout);
        if (!settings.measuresOnly) Draw(line, std::round(y - (leading + ascent) * float(line.size)), layout);
        y -= layout.lines[i].height;
    }
}

// The place behind the last character, where a caret may stand.
void TextBuilder::PlaceEnd(TextLayout& layout) const {
    std::size_t count = rich.characters.size();
    TextCharacter& end = layout.characters.back();
    // An empty last line has no character to stand behind, so the caret goes where a line of width
    // 0 would begin.
    if (count == 0 || lines[layout.lines.size() - 1].firstItem >= int(items.size())) {
        end.x = LeftOf(0);
    } else {
        const TextCharacter& last = layout.characters[count - 1];
        end.x = levels[count - 1] & 1 ? last.x : last.x + last.width;
    }
}

// Gives the items of a line their places from left to right.
void TextBuilder::PlaceLine(const Line& line, float left, TextLayout& layout) {
    int count = line.endItem - line.firstItem;
    order.resize(std::size_t(count));
    lineLevels.resize(std::size_t(count));
    int highest = 0;
    int lastWord = -1;
    float trailing = 0;
    for (int i = 0; i < count; ++i) {
        const Item& item = items[std::size_t(line.firstItem + i)];
        order[std::size_t(i)] = i;
        lineLevels[std::size_t(i)] = item.level;
        highest = std::max(highest, int(item.level));
        trailing += item.width;
        if (item.kind == Kind::Word) lastWord = i, trailing = 0;
    }
    // Blanks at the end follow the line's own direction.
    for (int i = lastWord + 1; i < count; ++i) lineLevels[std::size_t(i)] = std::uint8_t(line.level);
    highest = std::max(highest, line.level);
    // Reverses each run of at least this level, from the highest down to 1. Levels 1, 2, 2 first
    // give the order 0, 2, 1 and then 1, 2, 0: the inner pair reads from left to right, left of
    // the first item.
    for (int level = highest; level > 0; --level) {
        for (int i = 0; i < count; ++i) {
            if (lineLevels[std::size_t(order[std::size_t(i)])] < level) continue;
            int end = i;
            while (end < count && lineLevels[std::size_t(order[std::size_t(end)])] >= level) ++end;
            std::reverse(order.begin() + i, order.begin() + end);
            i = end;
        }
    }
    // In a right-to-left line the last blanks stand leftmost. Starting further left by their width
    // puts the words where the alignment wants them.
    float x = line.level & 1 ? left - trailing : left;
    for (int i : order) {
        Item& item = items[std::size_t(line.firstItem + i)];
        item.x = x;
        x += item.width;
        PlaceCharacters(item, layout);
    }
}

void TextBuilder::PlaceCharacters(const Item& item, TextLayout& layout) const {
    bool isRightToLeft = item.level & 1;
    // Widths are in text order, so a right-to-left item is walked from its right edge, and x is
    // still the left side of each character.
    float x = isRightToLeft ? item.x + item.width : item.x;
    for (int i = item.first; i < item.end; ++i) {
        TextCharacter& character = layout.characters[std::size_t(i)];
        character.width = item.word ? item.word->widths[std::size_t(i - item.first)] : item.width;
        if (isRightToLeft) x -= character.width;
        character.x = x;
        if (!isRightToLeft) x += character.width;
    }
}

void TextBuilder::Draw(const Line& line, float baseline, TextLayout& layout) const {
    for (int i = line.firstItem; i < line.endItem; ++i) {
        const Item& item = items[std::size_t(i)];
        if (item.word) DrawWord(item, baseline, layout);
    }
}

void TextBuilder::DrawWord(const Item& item, float baseline, TextLayout& layout) const {
    const TextLook& look = rich.looks[item.look];
    std::span<const ShapedGlyph> glyphs = item.word->Glyphs();
    bool isRightToLeft = item.level & 1;
    float pen = isRightToLeft ? item.x + item.width : item.x;
    for (std::size_t i = 0; i < glyphs.size(); ++i) {
        // HarfBuzz gives glyphs from left to right, so a right-to-left word is read from the back,
        // with the pen starting at its right edge.
        const ShapedGlyph& glyph = glyphs[isRightToLeft ? glyphs.size() - 1 - i : i]; // in text order
        if (isRightToLeft) pen -= glyph.advance;
        // Rounds to the steps for which there are pictures. With 4 steps, 10.3 becomes 10.25,
        // which is pixel 10 and step 1, while 10.9 becomes 11 and step 0. The floor below keeps
        // the step from being negative left of zero.
        float x = std::round((pen + glyph.x) * GlyphPictures::steps) / GlyphPictures::steps;
        if (!isRightToLeft) pen += glyph.advance;
        float whole = std::floor(x);
        int step = int((x - whole) * GlyphPictures::steps);
        GlyphPicture picture = GlyphPictures::Get(*item.face, look.size, glyph.glyph, step);
        // The pen has already moved, so a glyph without a picture still keeps its room.
        if (picture.page < 0) continue;
        float left = whole + picture.area.x;
        float right = left + picture.area.width;
        float bottom = baseline + std::round(glyph.y) + picture.area.y;
        float top = bottom + picture.area.height;
        const Rect& part = picture.coordinates;
        float u = part.x + float(picture.page);
        TextQuad& quad = layout.quads.emplace_back();
        quad.character = item.first + glyph.character;
        quad.corners = {CanvasVertex{{left, top, 0}, {u, part.y + part.height}, look.color},
                        CanvasVertex{{right, top, 0}, {u + part.width, part.y + part.height}, look.color},
                        CanvasVertex{{right, bottom, 0}, {u + part.width, part.y}, look.color},
                        CanvasVertex{{left, bottom, 0}, {u, part.y}, look.color}};
    }
}

} // namespace engine
