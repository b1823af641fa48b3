/*
 * Checks late in each frame whether the window takes input and whether a usable control is
 * selected, and selects one where needed. While the player is on a control of this window, it is
 * remembered together with the frame, so that the window can return there and windows can be
 * ranked by how recently they were used. Disabling forgets all but the frame, so a reopened window
 * starts afresh.
 */
#include "framework/ui/controls/DefaultSelection.h"

#include "engine/base/Clock.h"
#include "engine/device/OutsideScreen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventDispatcher.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

bool IsUsable(const Handle<engine::Selectable>& control) {
    return control && control->IsActive() && control->IsInteractable() && control->CanBeSelected();
}

Handle<engine::Selectable> SelectedControl() {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    return dispatcher && dispatcher->Selected() ? dispatcher->Selected()->Get<engine::Selectable>() : nullptr;
}

// The first press after a control has gone only shows where the player is. The one that made it go is none.
bool KeyWentDown() {
    return std::ranges::any_of(std::array{"MoveLeft", "MoveRight", "MoveUp", "MoveDown", "Submit"},
                               [](const char* name) { return input.ButtonWentDown(name); });
}

} // namespace

DESCRIBE(DefaultSelection) {
    c.Base<Component>();
    c.FIELD(first).FIELD(otherwise);
}

void DefaultSelection::OnDisabled() {
    // Only a dispatcher can have supplied the selected control, so there is one here.
    if (IsOwn(SelectedControl())) EventDispatcher::Current()->SetSelected(nullptr);
    last = standIn = nullptr;
    tookInput = false;
}

// A screen from outside has the keys, and its own control is selected.
bool DefaultSelection::TakesInput() const {
    return CanvasGroup::IsInteractableAbove(Object()) && !OutsideScreen::IsAnyOpen();
}

// Of several windows that lay below one dialog, the player goes on in the one where he was last.
bool DefaultSelection::IsLatestOfNew() const {
    return std::ranges::none_of(scenes.FindAll<DefaultSelection>(), [this](const auto& other) {
        // Only those whose turn in this frame is still to come count; one that has had it has
        // already selected its control. If this window was last used in frame 100 and another in
        // 250, this one holds back.
        return other->lastFrame > lastFrame && !other->tookInput && other->IsEnabled() &&
               other->TakesInput() && IsUsable(other->last);
    });
}

void DefaultSelection::OnLateFrame() {
    bool takesInput = TakesInput();
    bool isNew = !std::exchange(tookInput, takesInput);
    if (!takesInput) return;
    Handle<engine::Selectable> selected = SelectedControl();
    // True only if the frame before was without a usable control too, which leaves out the key
    // that caused the loss.
    const bool isLost = std::exchange(wasLost, !IsUsable(selected));
    if (IsUsable(selected) && selected == standIn) {
        if (IsUsable(first)) first->Select();
    } else if (IsUsable(selected)) {
        standIn = nullptr;
        if (!IsOwn(selected)) return;
        last = selected;
        lastFrame = Clock::FrameCount();
    } else if (isNew ? IsLatestOfNew() : isLost && KeyWentDown()) {
        Handle<engine::Selectable> chosen = Choose();
        if (chosen) chosen->Select();
        standIn = first && chosen != first && chosen != last ? chosen : nullptr;
    }
}

bool DefaultSelection::IsOwn(const Handle<engine::Selectable>& control) const {
    return control && control->Object().IsBelow(Object());
}

Handle<engine::Selectable> DefaultSelection::Choose() const {
    if (IsUsable(last)) return last;
    if (IsUsable(first)) return first;
    if (IsUsable(otherwise)) return otherwise;
    std::vector<Handle<engine::Selectable>> controls = Object().GetAllBelow<engine::Selectable>();
    auto found = std::ranges::find_if(controls, IsUsable);
    return found != controls.end() ? *found : nullptr;
}

} // namespace Nembrio::UI
