/*
 * Remembers the focus before telling listeners of it, and turns a submit from the keys into a
 * complete touch, pressed and released within one call.
 */
#include "pluginmanager/toolkit/ObserverColliderPMGUI.h"

#include "engine/ui/Selectable.h"
#include "pluginmanager/toolkit/DragObserverPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(ObserverColliderPMGUI) {
    c.Base<Component, EventHandler>();
    c.FIELD(registerInAreaOnly).FIELD(isMultitouch);
}

void ObserverColliderPMGUI::OnFocusOn(ObserverTouchPMGUI& touch) {
    hasFocus = true;
    FocusOn.Raise(touch);
}

void ObserverColliderPMGUI::OnFocusOff(ObserverTouchPMGUI& touch) {
    hasFocus = false;
    FocusOff.Raise(touch);
}

// A touch of its own, which takes no slot from the fingers.
void ObserverColliderPMGUI::OnSubmit(UiEvent&) {
    Handle<DragObserverPMGUI> observer = DragObserverPMGUI::Instance();
    Handle<Selectable> control = Get<Selectable>();
    // Keys obey the same lock as fingers. Without an observer or a Selectable, nothing holds the
    // submit back.
    if ((observer && observer->IsBlocked()) || (control && !control->IsInteractable())) return;
    auto* rect = As<RectTransform>(&Transform());
    Vector2 middle = rect ? rect->Bounds().centre.XY() : Transform().Position().XY();
    // This touch lives only until the method returns, so listeners must not keep its address. It
    // begins and ends at the same point, so no move is reported.
    ObserverTouchPMGUI tap;
    tap.BeginTouch(-1, middle, this, {&Object(), nullptr, nullptr, 0});
    tap.EndTouch(middle);
}

} // namespace PM
