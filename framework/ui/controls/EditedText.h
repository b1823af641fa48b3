#pragma once

#include <string>
#include <string_view>

namespace Nembrio::UI {

std::string ToUtf8(std::u32string_view text);
std::u32string ToUtf32(std::string_view text);

// A text with a selection. Positions count whole characters, as text layouts do, and always lie in the text.
class EditedText {
public:
    const std::u32string& Characters() const { return characters; }
    int Length() const { return int(characters.size()); }
    void Assign(std::string_view text);

    // From a position to 16-bit units, and back; one inside a character falls to its start.
    int UnitsAt(int position) const;
    int PositionOf(int units) const;

    int Anchor() const { return anchor; } // the end of the selection that stays
    int Focus() const { return focus; }   // the end that moves: the caret
    int Low() const { return std::min(anchor, focus); }
    int High() const { return std::max(anchor, focus); }
    bool HasSelection() const { return anchor != focus; }
    std::u32string_view Before() const { return View().substr(0, std::size_t(Low())); }
    std::u32string_view Selected() const {
        return View().substr(std::size_t(Low()), std::size_t(High() - Low()));
    }
    std::u32string_view After() const { return View().substr(std::size_t(High())); }

    void Select(int newAnchor, int newFocus);
    void SelectAll() { Select(Length(), 0); }
    // `extends` leaves the anchor where it is.
    void MoveTo(int position, bool extends = false) { Select(extends ? anchor : position, position); }
    void MoveLeft(bool extends, bool byWords);
    void MoveRight(bool extends, bool byWords);

    void Insert(char32_t character); // in place of the selection
    // Each takes the selection if there is one. False when there was nothing to take.
    bool DeleteSelection();
    bool DeleteBackward();
    bool DeleteForward();

private:
    std::u32string_view View() const { return characters; }
    int PreviousWordStart() const;
    int NextWordStart() const;

    std::u32string characters;
    int anchor = 0;
    int focus = 0;
};

} // namespace Nembrio::UI
