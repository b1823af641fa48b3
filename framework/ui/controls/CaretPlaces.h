#pragma once

#include "engine/base/Rect.h"
#include "engine/text/TextLayout.h"

namespace Nembrio::UI {

// Where a caret can stand in a laid-out text. A position is the number of characters before it; measures are
// the layout's pixels.
class CaretPlaces {
public:
    explicit CaretPlaces(const engine::TextLayout& layout) : layout(layout) {}

    int Length() const { return layout.VisibleCount(); }
    int LineCount() const { return int(layout.Lines().size()); }
    const engine::TextLine& Line(int line) const { return layout.Lines()[std::size_t(line)]; }
    int LineOf(int position) const;
    int StartOf(int line) const { return Line(line).firstCharacter; }
    int EndOf(int line) const; // where the next one starts
    float WidthOf(int character) const { return Character(character).width; }

    float XOf(int position) const;
    int NearestIn(int line, float x) const;
    int PositionAt(engine::Vector2 point) const; // 0 above the first line, the length below the last
    // What the characters from `first` to before `end` cover in one line.
    engine::Rect AreaOf(int line, int first, int end) const;

    // The position one line away. Where there is no such line: the text's start or end if `toEdge`.
    int Above(int position, bool toEdge) const;
    int Below(int position, bool toEdge) const;

private:
    const engine::TextCharacter& Character(int index) const {
        return layout.Characters()[std::size_t(index)];
    }
    int LastOf(int line) const; // the last position that is drawn in this line
    int FirstFrom(int line, float x) const;

    const engine::TextLayout& layout;
};

} // namespace Nembrio::UI
