/*
 * Keeps a range of characters, from drawStart up to but not including drawEnd, and moves it so
 * that the caret stays within the box. Take measures the text, Follow fits the range to the new
 * length and the caret, and Shown cuts it out. Take leaves the range alone, so after a shorter
 * text Follow has to run before Shown, or substr may throw.
 */
#include "framework/ui/controls/TextViewport.h"

#include "framework/ui/controls/EditedText.h"

namespace Nembrio::UI {

using namespace engine;

void TextViewport::Take(std::u32string_view newText, TextSettings newSettings) {
    // Set before the comparison, so a change of colour alone causes no new layout.
    newSettings.beyondBox = true;
    newSettings.measuresOnly = true;
    newSettings.color = {};
    if (layoutCount > 0 && newText == text && newSettings == settings) return;
    text = newText;
    settings = newSettings;
    layout.Build(ToUtf8(text), settings);
    ++layoutCount;
}

void TextViewport::Rewind() {
    drawStart = 0;
    drawEnd = std::numeric_limits<int>::max();
}

std::u32string_view TextViewport::Shown() const {
    return std::u32string_view(text).substr(std::size_t(drawStart), std::size_t(drawEnd - drawStart));
}

void TextViewport::Follow(int caret) {
    int length = Places().Length();
    // The end is cut first and the start against it, which keeps the two in order when the text
    // has shrunk.
    drawEnd = std::min(drawEnd, length);
    drawStart = std::min(drawStart, drawEnd);
    caret = std::min(caret, length);
    if (settings.wraps)
        FollowByLines(caret);
    else
        FollowSideways(caret);
}

void TextViewport::FollowSideways(int caret) {
    CaretPlaces places = Places();
    float room = settings.box.x;
    auto take = [&](int character) {
        if (places.WidthOf(character) > room) return false;
        room -= places.WidthOf(character);
        return true;
    };
    auto growRight = [&] {
        while (drawEnd < places.Length() && take(drawEnd)) ++drawEnd;
    };
    if (caret < drawEnd || (caret == drawEnd && drawStart == 0)) {
        drawEnd = drawStart = std::min(drawStart, caret);
        growRight();
        if (caret <= drawEnd) return;
    }
    // The try above may have spent the room. With characters 10 wide, a box of 50, range 0..5 and
    // caret 7, the walk left gives 2..7.
    room = settings.box.x;
    drawEnd = drawStart = caret;
    while (drawStart > 0 && take(drawStart - 1)) --drawStart;
    growRight();
}

void TextViewport::FollowByLines(int caret) {
    CaretPlaces places = Places();
    int caretLine = places.LineOf(caret);
    int first = std::min(places.LineOf(drawStart), caretLine);
    int last = first;
    float room = settings.box.y - places.Line(first).height;
    // A line that does not fit still uses up the room, so lines above are added only if the text
    // ended first or the caret's line became the last.
    auto take = [&](int line) { return (room -= places.Line(line).height) >= 0; };
    while (last + 1 < places.LineCount() && take(last + 1)) ++last;
    if (last < caretLine) {
        first = last = caretLine;
        room = settings.box.y - places.Line(last).height;
    }
    while (first > 0 && take(first - 1)) --first;
    drawStart = places.StartOf(first);
    drawEnd = places.EndOf(last);
}

} // namespace Nembrio::UI
