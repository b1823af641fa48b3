/*
 * Edits a line or a block of text with keys, clipboard and input method. `edited` holds the
 * characters and the selection, `text` the same content as UTF-8; SetText carries changes one way,
 * TextEdited the other. Selecting, clicking or submitting only asks for an edit, which OnLateFrame
 * begins. From then on OnUpdateSelected passes typed keys to KeyPressed, and characters go through
 * Type and Append into `edited`. DeactivateInputField ends the edit, puts the old text back after
 * a cancel, and reports the result.
 */
#include "framework/ui/controls/InputField.h"

#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "framework/ui/controls/InputCaret.h"
#include "framework/ui/localization/Label.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

// The settings that a content type brings along. The table is indexed by the type's number, so a
// new type needs its row at the same place.
struct Preset {
    InputType input;
    KeyboardType keyboard;
    CharacterValidation validation;
};

// In the order of ContentType.
constexpr Preset Presets[] = {
    {InputType::Standard, KeyboardType::Default, CharacterValidation::None},
    {InputType::AutoCorrect, KeyboardType::Default, CharacterValidation::None},
    {InputType::Standard, KeyboardType::NumberPad, CharacterValidation::Integer},
    {InputType::Standard, KeyboardType::NumbersAndPunctuation, CharacterValidation::Decimal},
    {InputType::Standard, KeyboardType::ASCIICapable, CharacterValidation::Alphanumeric},
    {InputType::Standard, KeyboardType::Default, CharacterValidation::Name},
    {InputType::Standard, KeyboardType::EmailAddress, CharacterValidation::EmailAddress},
    {InputType::Password, KeyboardType::Default, CharacterValidation::None},
    {InputType::Password, KeyboardType::NumberPad, CharacterValidation::Integer},
};

// Every other type is held to a single line by EnforceContentType.
bool AllowsLines(ContentType type) {
    return type == ContentType::Standard || type == ContentType::Autocorrected || type == ContentType::Custom;
}

} // namespace

DESCRIBE(InputField) {
    c.Base<Selectable>();
    c.FIELD(textComponent).FIELD(placeholder).FIELD(contentType).FIELD(inputType).FIELD(asteriskChar);
    c.FIELD(keyboardType).FIELD(lineType).FIELD(characterValidation);
    c.FIELD(characterLimit).FIELD(onEndEdit).FIELD(onValueChange).FIELD(selectionColor).FIELD(text);
    c.FIELD(caretBlinkRate).FIELD(caret); // a copy of the field goes on with the copy of its caret
    c.METHOD(SetText).METHOD(ActivateInputField).METHOD(DeactivateInputField);
}

void InputField::OnCreated() {
    Selectable::OnCreated();
    bool hasOwnSettings = inputType != InputType::Standard || keyboardType != KeyboardType::Default ||
                          characterValidation != CharacterValidation::None;
    // Has to come before EnforceContentType, which would overwrite the field's own settings with
    // the row for Standard.
    if (contentType == ContentType::Standard && hasOwnSettings) contentType = ContentType::Custom;
    EnforceContentType();
    edited.Assign(text);
}

void InputField::OnEnabled() {
    Selectable::OnEnabled();
    WatchLabel();
}

void InputField::OnDisabled() {
    // Comes first, while the label is still watched, because ending the edit updates it.
    DeactivateInputField();
    UnwatchLabel();
    if (caret) caret->ShowNothing();
    Selectable::OnDisabled();
}

void InputField::SetText(std::string newText) {
    if (newText == text) return;
    text = std::move(newText);
    // Done before the handlers run, so that they find both forms of the text in agreement.
    edited.Assign(text);
    onValueChange.Execute(text);
    UpdateLabel();
}

void InputField::SetContentType(ContentType type) {
    contentType = type;
    EnforceContentType();
    UpdateLabel();
}

void InputField::EnforceContentType() {
    // A type beyond the table keeps the settings as they are. The setters below count on this when
    // they change to Custom.
    if (std::size_t(contentType) >= std::size(Presets)) return;
    const Preset& preset = Presets[int(contentType)];
    inputType = preset.input;
    keyboardType = preset.keyboard;
    characterValidation = preset.validation;
    if (!AllowsLines(contentType)) lineType = LineType::SingleLine;
}

void InputField::SetLineType(LineType type) {
    if (std::exchange(lineType, type) == type) return;
    // A type that allows no lines would set lineType back to SingleLine, so it gives way to
    // Custom; the others stay.
    SetContentType(AllowsLines(contentType) ? contentType : ContentType::Custom);
}

void InputField::SetInputType(InputType type) {
    // The new value is stored first and survives, as Custom brings no settings of its own.
    if (std::exchange(inputType, type) != type) SetContentType(ContentType::Custom);
}

void InputField::SetKeyboardType(KeyboardType type) {
    if (std::exchange(keyboardType, type) != type) SetContentType(ContentType::Custom);
}

void InputField::SetCharacterValidation(CharacterValidation validation) {
    if (std::exchange(characterValidation, validation) != validation) SetContentType(ContentType::Custom);
}

// Only notes the wish. A click that also selects the field asks twice in a frame and still begins
// one edit.
void InputField::ActivateInputField() {
    if (HasLabel() && IsUsable()) shouldActivate = true;
}

void InputField::OnSelect(UiEvent& e) {
    Selectable::OnSelect(e);
    ActivateInputField();
}

void InputField::OnSubmit(UiEvent&) {
    ActivateInputField();
}

void InputField::OnPointerClick(PointerEvent& e) {
    Selectable::OnPointerClick(e);
    if (e.button == PointerButton::Left) ActivateInputField();
}

void InputField::OnDeselect(UiEvent& e) {
    DeactivateInputField();
    // Handlers of the finished edit may have closed the window.
    if (IsActive()) Selectable::OnDeselect(e);
}

void InputField::OnLateFrame() {
    if (shouldActivate && !isEditing && IsUsable()) BeginEdit();
    // Cleared after BeginEdit, whose Select can ask again through OnSelect, and also when no edit
    // could begin, so that no old wish starts one later.
    shouldActivate = false;
    if (!isEditing) return;
    ScrollWithDrag();
    Blink();
}

void InputField::BeginEdit() {
    Select();
    if (!IsActive()) return; // the end of another field's edit has closed the window
    input.SetCompositionMode(CompositionMode::On);
    // With everything selected, the first character typed replaces the old text.
    edited.SelectAll();
    isEditing = true;
    textBeforeEdit = text;
    wasCanceled = false;
    UpdateLabel();
}

void InputField::DeactivateInputField() {
    shouldActivate = false;
    // Marked as ended before any handler runs, so a handler that deactivates the field again
    // changes nothing and isn't told twice.
    if (!std::exchange(isEditing, false)) return;
    hasShownPress = false;
    dragOutside.reset();
    composition.clear();
    input.SetCompositionMode(CompositionMode::Automatic);
    edited.MoveTo(0);
    UpdateLabel();
    // Without a label, or when the field can't be used, the edit ends quietly: the text stays as
    // typed, even after a cancel, and neither end handler runs.
    if (!textComponent || !IsInteractable()) return;
    // This reports a value change of its own if the text differs, before the end of the edit is
    // reported.
    if (wasCanceled) SetText(textBeforeEdit);
    std::string result = text; // handlers may change the text, or destroy the field
    if (!IsDestroyed()) onEndEdit.Execute(result);
    if (!IsDestroyed()) ValueChanged.Raise(result);
}

void InputField::ShowState(SelectionState state, bool atOnce) {
    // Chosen before the flag is set, so the first press is shown as such. Until the edit ends,
    // every later state appears as highlighted.
    SelectionState shownState = hasShownPress ? SelectionState::Highlighted : state;
    if (state == SelectionState::Pressed) hasShownPress = true;
    Selectable::ShowState(shownState, atOnce);
}

int InputField::SelectionAnchorPosition() const {
    // In 16-bit units, with the input method's unfinished text counted as if it lay before this
    // end.
    return edited.UnitsAt(edited.Anchor()) + Utf16Length(composition);
}

int InputField::SelectionFocusPosition() const {
    return edited.UnitsAt(edited.Focus()) + Utf16Length(composition);
}

void InputField::SetCaretPosition(int position) {
    SelectByCode(edited.PositionOf(position), edited.PositionOf(position));
}

void InputField::SetSelectionAnchorPosition(int position) {
    SelectByCode(edited.PositionOf(position), edited.Focus());
}

void InputField::SetSelectionFocusPosition(int position) {
    SelectByCode(edited.Anchor(), edited.PositionOf(position));
}

void InputField::MoveTextStart(bool shift) {
    SelectByCode(shift ? edited.Anchor() : 0, 0);
}

void InputField::MoveTextEnd(bool shift) {
    SelectByCode(shift ? edited.Anchor() : edited.Length(), edited.Length());
}

// While an input method is composing, the selection stays where it is.
void InputField::SelectByCode(int anchor, int focus) {
    if (!composition.empty()) return;
    edited.Select(anchor, focus);
    UpdateLabel();
}

void InputField::OnUpdateSelected(UiEvent& e) {
    if (!isEditing) return;
    if (!IsInteractable()) return DeactivateInputField(); // a dialog has come up and needs the keys
    e.isUsed = true;
    // Compared before the next line overwrites the old composition.
    bool hasChanged = composition != input.Composition() || !input.TypedKeys().empty();
    composition = input.Composition();
    for (const TypedKey& typed : input.TypedKeys()) {
        if (KeyPressed(typed) == EditState::Finish) DeactivateInputField();
        // The edit may have been ended by the key itself or by a handler it set off. The remaining
        // keys are dropped, and the label has already been updated.
        if (!isEditing) return;
    }
    if (hasChanged) UpdateLabel();
}

// Ignores the returned state: Return doesn't end the edit here, and Escape only marks it as
// canceled.
void InputField::ProcessEvent(const TypedKey& typed) {
    KeyPressed(typed);
    UpdateLabel();
}

InputField::EditState InputField::KeyPressed(const TypedKey& typed) {
    auto [shift, ctrl, alt] = typed.modifiers;
    // Control with a key that is no shortcut goes on to the switch, where it makes the arrows move
    // by words.
    if (ctrl && !shift && !alt && ProcessShortcut(typed.key)) return EditState::Continue;
    switch (typed.key) {
    case Key::Escape: wasCanceled = true; return EditState::Finish;
    case Key::Return:
    case Key::KeypadEnter:
        // In every other line type Return ends the edit, even where the text may wrap.
        if (lineType != LineType::MultiLineNewline) return EditState::Finish;
        if (!ctrl) Type('\n');
        break;
    case Key::Backspace:
        if (edited.DeleteBackward()) TextEdited();
        break;
    case Key::Delete:
        if (edited.DeleteForward()) TextEdited();
        break;
    case Key::Left: edited.MoveLeft(shift, ctrl); break;
    case Key::Right: edited.MoveRight(shift, ctrl); break;
    case Key::Up: MoveByLine(true, shift, true); break;
    case Key::Down: MoveByLine(false, shift, true); break;
    case Key::Home: edited.MoveTo(0, shift); break;
    case Key::End: edited.MoveTo(edited.Length(), shift); break;
    default:
        if (!ctrl) Type(typed.character);
    }
    return EditState::Continue;
}

bool InputField::ProcessShortcut(Key key) {
    if (key == Key('a')) {
        edited.SelectAll();
    } else if (key == Key('c') || key == Key('x')) {
        // The characters of a password don't reach the clipboard, though cutting still deletes
        // them.
        input.SetClipboard(inputType == InputType::Password ? "" : ToUtf8(edited.Selected()));
        if (key == Key('c')) return true;
        edited.DeleteSelection();
        TextEdited();
    } else if (key == Key('v')) {
        for (char32_t character : ToUtf32(input.Clipboard())) {
            // Line breaks, tabs and other control characters are left out. Each character is
            // appended singly and reported, so pasting three can run the handlers three times; one
            // of them may close the window midway.
            if (character >= ' ' && IsActive()) Append(character);
        }
    } else {
        return false;
    }
    return true;
}

void InputField::MoveByLine(bool up, bool extends, bool toEdge) {
    // Without extending, a selection collapses first: up starts from its beginning, down from its
    // end.
    if (!extends) edited.MoveTo(up ? edited.Low() : edited.High());
    if (!MultiLine() || !HasLabel()) return edited.MoveTo(up ? 0 : edited.Length(), extends);
    // Earlier keys of this frame may have changed the text while the label waits for the end of
    // the loop; places from the old layout wouldn't fit it.
    LayOutText();
    CaretPlaces places = viewport.Places();
    edited.MoveTo(up ? places.Above(edited.Focus(), toEdge) : places.Below(edited.Focus(), toEdge), extends);
}

void InputField::Type(char32_t character) {
    constexpr char32_t EndOfText = 3;
    constexpr char32_t Rubout = 127;
    if (character == '\r' || character == EndOfText) character = '\n';
    if (character == '\n' || character == '\t') {
        // Line breaks and tabs skip the font check below, but need a field with several lines.
        if (MultiLine()) Append(character);
    } else if (character != 0 && character != Rubout && HasLabel() && textComponent->Font()->Has(character)) {
        Append(character);
    }
}

void InputField::Append(char32_t character) {
    if (character > 0xFFFF) return; // only code may put in characters of two units
    // A validator set by code replaces the built-in rules entirely. Either may exchange the
    // character for another, or refuse it with 0.
    if (onValidateInput)
        character = onValidateInput(text, edited.UnitsAt(edited.Anchor()), character);
    else if (IsEnabled())
        character = Validate(characterValidation, edited.Before(), edited.After(), character);
    // Returns before the selection is deleted, so a refused character leaves it untouched.
    if (character == 0) return;
    bool hadSelection = edited.DeleteSelection();
    // Measured after the deletion: with a limit of 5, a full text with two units selected has 3
    // left and takes the character. A limit of 0 or less means none.
    bool hasRoom = characterLimit <= 0 || edited.UnitsAt(edited.Length()) < characterLimit;
    if (hasRoom) edited.Insert(character);
    // Even without room the deletion has changed the text, as when one of six characters is
    // replaced under a limit of 3.
    if (hasRoom || hadSelection) TextEdited();
}

// Leaves the label alone; OnUpdateSelected and ProcessEvent update it once their keys are done.
void InputField::TextEdited() {
    text = ToUtf8(edited.Characters());
    onValueChange.Execute(text);
}

} // namespace Nembrio::UI
