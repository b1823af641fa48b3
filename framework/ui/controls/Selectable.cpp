/*
 * Adds to the engine's control a click passed up to the enclosing window, a sound for presses that
 * make none, and a mark for the selected control. ShowState lets the engine's version run first
 * and then sets scale and mark, the latter from the dispatcher's current selection.
 */
#include "framework/ui/controls/Selectable.h"

#include "engine/ui/EventDispatcher.h"
#include "framework/core/Core.h"
#include "framework/ui/audio/AudioCommands.h"
#include "framework/ui/audio/AudioService.h"
#include "framework/ui/controls/UiUtils.h"
#include "framework/ui/windows/FocusableWindow.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

int SoundsPlayed() {
    auto audio = As<Audio::AudioService>(Core::Audio());
    return audio ? audio->SoundsPlayed() : 0;
}

// By its scale alone, so that no layout moves.
void Shrink(Transform& control, bool isPressed) {
    const Vector3 pressed = {0.95f, 0.95f, 1};
    // Changes only from one of the two known scales to the other, so a control scaled to 1.2 by
    // something else keeps its scale.
    if (control.LocalScale() == (isPressed ? Vector3::One() : pressed))
        control.SetLocalScale(isPressed ? pressed : Vector3::One());
}

} // namespace

DESCRIBE(Selectable) {
    c.Base<engine::Selectable>();
    c.FIELD(selectionMark).FIELD(clicks);
}

void Selectable::OnPointerClick(PointerEvent& e) {
    if (auto window = UiUtils::GetComponentInParentExcludingSelf<FocusableWindow>(*this))
        window->OnPointerClick(e);
}

void Selectable::WithClick(const std::function<void()>& press) const {
    if (!clicks) return press();
    int before = SoundsPlayed();
    press();
    // Uses no member, because the press may have destroyed this control. An unchanged count means
    // that the press was silent.
    if (SoundsPlayed() == before) Audio::AudioCommands::PlayPredefinedButtonSound();
}

void Selectable::ShowState(SelectionState state, bool atOnce) {
    engine::Selectable::ShowState(state, atOnce);
    if (!selectionMark) return;
    // The mark reaches beyond the control, so that a press near the edge does not lose what shrinks under it.
    if (selectionMark->IsHitTarget()) Shrink(Transform(), state == SelectionState::Pressed);
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    bool isMarked = IsInteractableSelf() && dispatcher && dispatcher->Selected().Get() == &Object();
    selectionMark->CrossFadeAlpha(isMarked ? 1 : 0, atOnce ? 0 : Colors().fadeSeconds);
}

} // namespace Nembrio::UI
