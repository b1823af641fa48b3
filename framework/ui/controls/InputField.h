#pragma once

#include "engine/input/Key.h"
#include "framework/core/events/Event.h"
#include "framework/ui/controls/EditedText.h"
#include "framework/ui/controls/InputRules.h"
#include "framework/ui/controls/Selectable.h"
#include "framework/ui/controls/TextViewport.h"

namespace Nembrio::UI {

class InputCaret;
class Label;

// A text that the player edits, of one line or several. Positions and limits count 16-bit units.
class InputField : public Selectable {
    DESCRIBED(InputField)

public:
    // Answers the character to insert into the text at that position, or 0 to refuse it.
    using OnValidateInput = std::function<char32_t(const std::string& text, int position, char32_t added)>;

    engine::Handle<engine::Graphic> placeholder; // seen while the text is empty
    int characterLimit = 0;                      // for typing; 0 or less: none
    std::string asteriskChar = "*";              // stands for each character of a password
    engine::Color selectionColor = {0.65882355f, 0.80784315f, 1, 0.7529412f};
    float caretBlinkRate = 0.85f;    // per second; 0 or less: a steady caret
    OnValidateInput onValidateInput; // replaces the character validation

    Events::Event<std::string> onValueChange; // after every change
    Events::Event<std::string> onEndEdit;
    engine::Event<const std::string&> ValueChanged; // when an edit has ended, after onEndEdit

    const std::string& Text() const { return text; }
    void SetText(std::string newText); // neither validated nor limited
    engine::Handle<Label> TextComponent() const { return textComponent; }
    void SetTextComponent(engine::Handle<Label> label);

    // Changing one of the settings that a content type fixes makes the type Custom.
    ContentType GetContentType() const { return contentType; }
    void SetContentType(ContentType type);
    LineType GetLineType() const { return lineType; }
    void SetLineType(LineType type);
    bool MultiLine() const { return lineType != LineType::SingleLine; }
    InputType GetInputType() const { return inputType; }
    void SetInputType(InputType type);
    KeyboardType GetKeyboardType() const { return keyboardType; }
    void SetKeyboardType(KeyboardType type);
    CharacterValidation GetCharacterValidation() const { return characterValidation; }
    void SetCharacterValidation(CharacterValidation validation);

    void ActivateInputField(); // the edit begins late in this frame, with all of the text selected
    void DeactivateInputField();
    bool IsFocused() const { return isEditing; }
    bool WasCanceled() const { return wasCanceled; }

    // They count what an input method is composing, and cannot be set meanwhile.
    int CaretPosition() const { return SelectionFocusPosition(); }
    void SetCaretPosition(int position);
    int SelectionAnchorPosition() const;
    void SetSelectionAnchorPosition(int position);
    int SelectionFocusPosition() const;
    void SetSelectionFocusPosition(int position);
    void MoveTextStart(bool shift);
    void MoveTextEnd(bool shift);
    void ProcessEvent(const engine::TypedKey& typed); // as if it was typed, but it never ends the edit

    int LayoutCount() const { return viewport.LayoutCount(); } // how often the whole text was laid out

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void OnBeforeCanvasDrawing() override;
    void OnSelect(engine::UiEvent& e) override;
    void OnDeselect(engine::UiEvent& e) override;
    void OnSubmit(engine::UiEvent& e) override;
    void OnUpdateSelected(engine::UiEvent& e) override;
    void OnPointerDown(engine::PointerEvent& e) override;
    void OnPointerClick(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;
    void OnDragEnd(engine::PointerEvent& e) override;

protected:
    void ShowState(engine::SelectionState state, bool atOnce) override;

private:
    enum class EditState { Continue, Finish };

    // Editing: InputField.cpp
    void EnforceContentType();
    void BeginEdit();
    void SelectByCode(int anchor, int focus);
    EditState KeyPressed(const engine::TypedKey& typed);
    bool ProcessShortcut(engine::Key key);
    void MoveByLine(bool up, bool extends, bool toEdge);
    void Type(char32_t character);
    void Append(char32_t character);
    void TextEdited();

    // Display and pointer: InputFieldDisplay.cpp
    bool HasLabel() const;
    void WatchLabel();
    void UnwatchLabel();
    void LayOutText();
    void UpdateLabel();
    void Blink();
    bool MayDrag(const engine::PointerEvent& e) const;
    std::optional<engine::Vector2> PointInLabel(const engine::PointerEvent& e) const;
    int PositionAt(engine::Vector2 pointInLabel) const;
    void ScrollWithDrag();

    engine::Handle<Label> textComponent;
    ContentType contentType = ContentType::Standard;
    LineType lineType = LineType::SingleLine;
    InputType inputType = InputType::Standard;
    CharacterValidation characterValidation = CharacterValidation::None;
    KeyboardType keyboardType = KeyboardType::Default; // for on-screen keyboards
    std::string text;

    EditedText edited;       // the same text, with the selection
    std::string composition; // of the input method, not yet part of the text
    std::string textBeforeEdit;
    bool isEditing = false;
    bool shouldActivate = false;
    bool wasCanceled = false;
    bool hasShownPress = false;

    TextViewport viewport;
    engine::Handle<InputCaret> caret;
    bool isUpdatingLabel = false;
    double blinkStart = 0;                      // unscaled time
    std::optional<engine::Vector2> dragOutside; // the pointer of a drag that has left the label
    double nextScroll = 0;                      // unscaled time
};

} // namespace Nembrio::UI
