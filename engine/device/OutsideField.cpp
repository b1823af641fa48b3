/*
 * Edits one line of UTF-8 text and draws it into the text element below. While the field is
 * selected, each update passes the typed keys through Type and Insert, then ShowText builds the
 * shown text anew. The caret is a byte offset that must stay on the start of a code point or at
 * the end.
 */
#include "engine/device/OutsideField.h"

#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/TextElement.h"

namespace engine {

DESCRIBE(OutsideField) {
    c.Name("OutsideField").Base<Selectable>();
    c.FIELD(placeholder);
}

void OutsideField::OnSelect(UiEvent& e) {
    Selectable::OnSelect(e);
    input.SetCompositionMode(CompositionMode::On);
    ShowText();
}

void OutsideField::OnDeselect(UiEvent& e) {
    Selectable::OnDeselect(e);
    // Before ShowText, which draws the caret as long as the mode is On.
    input.SetCompositionMode(CompositionMode::Automatic);
    ShowText();
}

void OutsideField::OnDisabled() {
    Selectable::OnDisabled();
    input.SetCompositionMode(CompositionMode::Automatic);
}

void OutsideField::OnUpdateSelected(UiEvent& e) {
    e.isUsed = true;
    bool isSubmitted = false;
    for (const TypedKey& typed : input.TypedKeys()) {
        isSubmitted |= typed.key == Key::Return || typed.key == Key::KeypadEnter;
        // Keys typed after Return in the same frame are dropped, so the listeners get the line as
        // it was at Return.
        if (!isSubmitted) Type(typed);
    }
    ShowText();
    if (isSubmitted) submitted.Raise();
}

void OutsideField::Type(const TypedKey& typed) {
    if (typed.modifiers.ctrl && typed.key == Key('v')) return Insert(input.Clipboard());
    switch (typed.key) {
    case Key::Left: caret = Before(caret); return;
    case Key::Right: caret = After(caret); return;
    case Key::Home: caret = 0; return;
    case Key::End: caret = text.size(); return;
    case Key::Delete: text.erase(caret, After(caret) - caret); return;
    case Key::Backspace: {
        std::size_t start = Before(caret);
        text.erase(start, caret - start);
        caret = start;
        return;
    }
    default: break;
    }
    if (typed.character < ' ') return;
    std::string letter;
    AppendCodePoint(letter, typed.character);
    Insert(letter);
}

void OutsideField::Insert(std::string_view added) {
    // Only the first line goes in: of "ab\ncd" the field takes "ab", and the caret moves on by 2.
    std::string line(added.substr(0, added.find_first_of("\r\n")));
    text.insert(caret, line);
    caret += line.size();
}

std::size_t OutsideField::Before(std::size_t position) const {
    // Steps over the continuation bytes (10xxxxxx). In "aé", 3 bytes long, it goes from 3 over 2
    // to 1; 0 stays 0, so Backspace there erases nothing.
    if (position > 0) --position;
    while (position > 0 && (text[position] & 0xc0) == 0x80) --position;
    return position;
}

std::size_t OutsideField::After(std::size_t position) const {
    if (position < text.size()) NextCodePoint(text, position);
    return position;
}

void OutsideField::ShowText() {
    Handle<TextElement> element = GetBelow<TextElement>();
    if (!element) return;
    bool isEdited = State() == SelectionState::Selected || input.GetCompositionMode() == CompositionMode::On;
    std::string shown = text;
    // Goes into the copy only; text never holds the composition or the caret mark.
    if (isEdited) shown.insert(caret, input.Composition() + "|");
    bool isEmpty = text.empty() && input.Composition().empty();
    element->SetText(isEmpty ? placeholder : shown);
    element->SetColor(element->Color().WithAlpha(isEmpty ? 0.4f : 1));
}

} // namespace engine
