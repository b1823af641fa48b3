/*
 * Keeps a text as whole code points with an anchor and a focus, and carries out the moves and
 * deletions of a text field on them. Every change of the selection ends in Select, which clamps
 * both ends, so callers may ask for a position one beyond the text.
 */
#include "framework/ui/controls/EditedText.h"

#include "engine/base/Text.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

constexpr std::u32string_view Separators = U" .,";

int UnitsOf(char32_t character) {
    return character > 0xFFFF ? 2 : 1;
}

} // namespace

std::string ToUtf8(std::u32string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (char32_t character : text) AppendCodePoint(bytes, character);
    return bytes;
}

std::u32string ToUtf32(std::string_view text) {
    CodePoints characters(text);
    return {characters.begin(), characters.end()};
}

// The selection stays where it was as far as the new text reaches: a caret at 8 goes to 5 in a
// text of 5.
void EditedText::Assign(std::string_view text) {
    characters = ToUtf32(text);
    Select(anchor, focus);
}

int EditedText::UnitsAt(int position) const {
    int units = 0;
    for (char32_t character : View().substr(0, std::size_t(position))) units += UnitsOf(character);
    return units;
}

// Takes off each character's units until they run out. With units 2 in a text of one, two and one
// units, the first leaves 1, the second would leave -1, and the result is position 1.
int EditedText::PositionOf(int units) const {
    int position = 0;
    while (position < Length() && (units -= UnitsOf(characters[std::size_t(position)])) >= 0) ++position;
    return position;
}

void EditedText::Select(int newAnchor, int newFocus) {
    anchor = std::clamp(newAnchor, 0, Length());
    focus = std::clamp(newFocus, 0, Length());
}

void EditedText::MoveLeft(bool extends, bool byWords) {
    if (HasSelection() && !extends) return MoveTo(Low());
    MoveTo(byWords ? PreviousWordStart() : focus - 1, extends);
}

void EditedText::MoveRight(bool extends, bool byWords) {
    if (HasSelection() && !extends) return MoveTo(High());
    MoveTo(byWords ? NextWordStart() : focus + 1, extends);
}

int EditedText::PreviousWordStart() const {
    if (focus < 2) return 0;
    // Starts two back, to pass over a separator right before the caret: in "ab cd" position 5
    // leads to 3, and 3 to 0.
    std::size_t found = characters.find_last_of(Separators, std::size_t(focus - 2));
    return found == characters.npos ? 0 : int(found) + 1;
}

int EditedText::NextWordStart() const {
    std::size_t found = characters.find_first_of(Separators, std::size_t(focus + 1));
    return found == characters.npos ? Length() : int(found) + 1;
}

void EditedText::Insert(char32_t character) {
    DeleteSelection();
    characters.insert(std::size_t(focus), 1, character);
    MoveTo(focus + 1);
}

bool EditedText::DeleteSelection() {
    if (!HasSelection()) return false;
    characters.erase(std::size_t(Low()), std::size_t(High() - Low()));
    // Low still holds after the erasure, as nothing before it has moved.
    MoveTo(Low());
    return true;
}

bool EditedText::DeleteBackward() {
    // At the start of the text the clamped selection stays empty, so nothing is deleted and the
    // result is false.
    if (!HasSelection()) MoveTo(focus - 1, true);
    return DeleteSelection();
}

bool EditedText::DeleteForward() {
    if (!HasSelection()) MoveTo(focus + 1, true);
    return DeleteSelection();
}

} // namespace Nembrio::UI
