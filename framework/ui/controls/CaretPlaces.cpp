/*
 * Translates between caret positions, lines and points by reading a finished text layout, and
 * changes nothing in it. Heights grow upwards, so a line reaches from its top down to top minus
 * height. Moves between lines take the caret's x from XOf and look for a place in the other line
 * with FirstFrom.
 */
#include "framework/ui/controls/CaretPlaces.h"

namespace Nembrio::UI {

using namespace engine;

int CaretPlaces::LineOf(int position) const {
    std::span<const TextLine> lines = layout.Lines();
    auto next = std::ranges::upper_bound(lines, position, {}, &TextLine::firstCharacter);
    return std::max(int(next - lines.begin()) - 1, 0);
}

int CaretPlaces::EndOf(int line) const {
    return line + 1 < LineCount() ? StartOf(line + 1) : Length();
}

int CaretPlaces::LastOf(int line) const {
    return line + 1 < LineCount() ? EndOf(line) - 1 : Length();
}

// The caret stands before its character, which in a right-to-left run is the right side.
float CaretPlaces::XOf(int position) const {
    position = std::clamp(position, 0, Length());
    const TextCharacter& character = Character(position);
    // A next character that isn't further right means a right-to-left run: at x 30 and width 10,
    // followed by one at 20, the caret stands at 40. The last position is left out, since its
    // neighbour is in another line.
    bool runsLeft = position < LastOf(LineOf(position)) && Character(position + 1).x <= character.x;
    return runsLeft ? character.x + character.width : character.x;
}

int CaretPlaces::NearestIn(int line, float x) const {
    int nearest = StartOf(line);
    for (int position = nearest + 1; position <= LastOf(line); ++position) {
        // Of two equally near positions the later wins.
        if (std::abs(XOf(position) - x) <= std::abs(XOf(nearest) - x)) nearest = position;
    }
    return nearest;
}

int CaretPlaces::PositionAt(Vector2 point) const {
    if (point.y > Line(0).top) return 0;
    for (int line = 0; line < LineCount(); ++line) {
        if (point.y > Line(line).top - Line(line).height) return NearestIn(line, point.x);
    }
    return Length();
}

Rect CaretPlaces::AreaOf(int line, int first, int end) const {
    float left = std::numeric_limits<float>::max();
    float right = -left;
    for (int i = std::max(first, StartOf(line)); i < std::min(end, EndOf(line)); ++i) {
        left = std::min(left, Character(i).x);
        right = std::max(right, Character(i).x + Character(i).width);
    }
    // No character of the range is in this line, so the limits never met.
    if (left > right) return {};
    return {left, Line(line).top - Line(line).height, right - left, Line(line).height};
}

// Takes the first position at or beyond x, not the nearest: with carets at 0, 8 and 16, an x of 10
// gives the third.
int CaretPlaces::FirstFrom(int line, float x) const {
    int position = StartOf(line);
    while (position < LastOf(line) && XOf(position) < x) ++position;
    return position;
}

int CaretPlaces::Above(int position, bool toEdge) const {
    if (position >= Length()) return 0;
    int line = LineOf(position);
    if (line == 0) return toEdge ? 0 : position;
    return FirstFrom(line - 1, XOf(position));
}

int CaretPlaces::Below(int position, bool toEdge) const {
    if (position >= Length()) return Length();
    int line = LineOf(position);
    if (line + 1 == LineCount()) return toEdge ? Length() : position;
    return FirstFrom(line + 1, XOf(position));
}

} // namespace Nembrio::UI
