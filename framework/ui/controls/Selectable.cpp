#include "framework/ui/controls/Selectable.h"

#include "engine/ui/EventDispatcher.h"
#include "framework/ui/controls/UiUtils.h"
#include "framework/ui/windows/FocusableWindow.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(Selectable) {
    c.Base<engine::Selectable>();
    c.FIELD(selectionMark);
}

void Selectable::OnPointerClick(PointerEvent& e) {
    if (auto window = UiUtils::GetComponentInParentExcludingSelf<FocusableWindow>(*this))
        window->OnPointerClick(e);
}

void Selectable::ShowState(SelectionState state, bool atOnce) {
    engine::Selectable::ShowState(state, atOnce);
    if (!selectionMark) return;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    bool isMarked = IsInteractableSelf() && dispatcher && dispatcher->Selected().Get() == &Object();
    selectionMark->CrossFadeAlpha(isMarked ? 1 : 0, atOnce ? 0 : Colors().fadeSeconds);
}

} // namespace Nembrio::UI
