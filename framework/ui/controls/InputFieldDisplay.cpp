/*
 * Turns the edited text into what the label shows, and pointer positions back into text positions.
 * UpdateLabel lays out the whole text, lets the viewport pick the part around the caret, writes
 * that part to the label and asks for OnBeforeCanvasDrawing, which places the caret or the
 * selection over it. Both directions share viewport.DrawStart() as the offset between text and
 * label positions. The pointer handlers move the selection in edited, and dragOutside carries a
 * drag that has left the label over to ScrollWithDrag.
 */
#include "framework/ui/controls/InputField.h"

#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasUpdate.h"
#include "framework/ui/controls/InputCaret.h"
#include "framework/ui/localization/Label.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

// Seconds between the steps of a drag that has left the label.
constexpr double HScrollSpeed = 0.05;
constexpr double VScrollSpeed = 0.1;

// Has the input method's window open at the caret.
void PlaceComposition(const InputCaret& caret) {
    // front() needs at least one area; the only caller gets here after ShowCaret.
    Vector2 corner = caret.Areas().front().Max();
    Vector3 point = caret.Transform().ToWorld({corner.x, corner.y, 0});
    Handle<Canvas> canvas = caret.Canvas();
    if (Handle<Camera> camera = canvas ? canvas->PointerCamera() : nullptr)
        point = camera->WorldToScreen(point);
    // The height is flipped: on a screen 1080 high, a point at 300 is passed on as 780.
    input.SetCompositionPlace({point.x, float(Screen::Height()) - point.y});
}

} // namespace

bool InputField::HasLabel() const {
    return textComponent && textComponent->Font();
}

void InputField::SetTextComponent(Handle<Label> label) {
    // Comes before the assignment, because it unsubscribes from the label that textComponent still
    // holds.
    UnwatchLabel();
    textComponent = label;
    // The caret was created for the former label; OnBeforeCanvasDrawing creates another once an
    // edit needs it.
    if (caret) std::exchange(caret, nullptr)->Object().Destroy();
    if (IsActive()) WatchLabel();
}

void InputField::WatchLabel() {
    if (!textComponent) return;
    textComponent->SetUseNonLocalizedTextInput(true);
    textComponent->SetFitToTransform(false);
    textComponent->SetRich(false);
    textComponent->meshMarked.Add(this, &InputField::UpdateLabel);
    UpdateLabel();
}

void InputField::UnwatchLabel() {
    if (textComponent) textComponent->meshMarked.Remove(this, &InputField::UpdateLabel);
}

// All that the player would see in a label without bounds.
void InputField::LayOutText() {
    std::u32string full = edited.Characters();
    // For display only, edited stays as it is: "abcd" with the anchor at 2 and "xy" being composed
    // shows "abxycd".
    full.insert(std::size_t(edited.Anchor()), ToUtf32(composition));
    if (placeholder) placeholder->SetEnabled(full.empty());
    // The added star keeps front() valid when asteriskChar is empty. Filling in place keeps the
    // length, so positions hold for the masked text too.
    if (inputType == InputType::Password) std::ranges::fill(full, ToUtf32(asteriskChar + "*").front());
    textComponent->SetWraps(MultiLine());
    viewport.Take(full, textComponent->LayoutSettings(textComponent->Rect().Size()));
}

void InputField::UpdateLabel() {
    // New label text can mark the mesh and lead back here through meshMarked; the flag ends that
    // inner call. It is set last in the condition, so that a return for an inactive field or a
    // missing font does not leave it on.
    if (!IsActive() || !HasLabel() || std::exchange(isUpdatingLabel, true)) return;
    LayOutText();
    if (!isEditing) viewport.Rewind();
    // The caret stands behind the composition: focus 2 with two composed characters is followed at
    // 4.
    viewport.Follow(edited.Focus() + int(ToUtf32(composition).size()));
    textComponent->SetTextDirectly(ToUtf8(viewport.Shown()));
    blinkStart = Clock::UnscaledTime();
    CanvasUpdate::CallBeforeDrawing(*this);
    isUpdatingLabel = false;
}

void InputField::OnBeforeCanvasDrawing() {
    if (!isEditing || !HasLabel()) {
        if (caret) caret->ShowNothing();
        return;
    }
    if (!caret) caret = InputCaret::CreateBehind(*textComponent, Object().Name() + " Input Caret");
    // With no composition and a draw start of 10, text position 12 becomes label position 2.
    int shift = int(ToUtf32(composition).size()) - viewport.DrawStart(); // from the text to the label
    if (edited.HasSelection()) {
        caret->ShowSelection(*textComponent, edited.Low() + shift, edited.High() + shift, selectionColor);
    } else {
        caret->ShowCaret(*textComponent, edited.Focus() + shift);
    }
    Blink();
    if (!edited.HasSelection()) PlaceComposition(*caret);
}

void InputField::Blink() {
    if (!caret || !textComponent) return;
    caret->AlignWith(*textComponent);
    bool isSteady = caretBlinkRate <= 0 || edited.HasSelection();
    // At a rate of 0.85 a cycle lasts about 1.18 seconds, and the caret is seen for its first
    // half. UpdateLabel restarts the cycle, so the caret shows right after a change.
    bool isSeen = isSteady || std::fmod((Clock::UnscaledTime() - blinkStart) * caretBlinkRate, 1) < 0.5;
    caret->CrossFadeAlpha(isSeen ? 1 : 0, 0);
}

bool InputField::MayDrag(const PointerEvent& e) const {
    return IsUsable() && e.button == PointerButton::Left && HasLabel();
}

std::optional<Vector2> InputField::PointInLabel(const PointerEvent& e) const {
    return textComponent->Rect().ToLocal(e.position, e.pressCamera);
}

int InputField::PositionAt(Vector2 pointInLabel) const {
    CaretPlaces places(textComponent->Layout());
    Vector2 pixel = pointInLabel * textComponent->PixelsPerUnit();
    return viewport.DrawStart() + (MultiLine() ? places.PositionAt(pixel) : places.NearestIn(0, pixel.x));
}

void InputField::OnPointerDown(PointerEvent& e) {
    if (!MayDrag(e)) return;
    Select();
    Selectable::OnPointerDown(e);
    if (std::optional<Vector2> point = PointInLabel(e); point && isEditing) edited.MoveTo(PositionAt(*point));
    UpdateLabel();
    e.isUsed = true;
}

void InputField::OnDrag(PointerEvent& e) {
    std::optional<Vector2> point = MayDrag(e) && isEditing ? PointInLabel(e) : std::nullopt;
    if (!point) return;
    edited.MoveTo(PositionAt(*point), true);
    // The text is the same and only the selection has moved, so the label is not laid out again.
    CanvasUpdate::CallBeforeDrawing(*this);
    dragOutside = textComponent->Rect().Area().Contains(*point) ? std::nullopt : point;
    e.isUsed = true;
}

void InputField::OnDragEnd(PointerEvent&) {
    dragOutside.reset();
}

void InputField::ScrollWithDrag() {
    if (!dragOutside || !HasLabel() || Clock::UnscaledTime() < nextScroll) return;
    nextScroll = Clock::UnscaledTime() + (MultiLine() ? VScrollSpeed : HScrollSpeed);
    int axis = int(MultiLine() ? Axis::Vertical : Axis::Horizontal);
    engine::Rect area = textComponent->Rect().Area();
    // 1 beyond the upper or right edge, -1 beyond the lower or left one, and 0 between them, as
    // when a drag over several lines has left only sideways.
    int way = ((*dragOutside)[axis] > area.Max()[axis]) - ((*dragOutside)[axis] < area.Min()[axis]);
    if (way == 0) return;
    if (MultiLine())
        MoveByLine(way > 0, true, true);
    else
        edited.MoveTo(edited.Focus() + way, true);
    // Has the viewport follow the moved focus, so that the next step continues from there.
    UpdateLabel();
}

} // namespace Nembrio::UI
