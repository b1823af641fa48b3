#pragma once

#include "engine/ui/EventHandler.h"
#include "pluginmanager/toolkit/ObserverTouchPMGUI.h"

namespace PM {

// Tells what fingers do on its object, which belongs to the overlay. With a `Selectable` beside it, Return
// and A count as a tap.
class ObserverColliderPMGUI : public engine::Component, public engine::EventHandler {
    DESCRIBED(ObserverColliderPMGUI)

public:
    using TouchEvent = engine::Event<ObserverTouchPMGUI&>;

    TouchEvent TouchUp;
    TouchEvent TouchDown;
    TouchEvent TouchCancel;
    TouchEvent Click;
    TouchEvent DoubleClick;
    TouchEvent LongClick;
    TouchEvent BeginMove;
    TouchEvent Moving;
    TouchEvent EndMove;
    TouchEvent FocusOn;
    TouchEvent FocusOff;

    bool registerInAreaOnly = true; // a touch that leaves is cancelled
    bool isMultitouch = false;      // a second finger may touch it too
    std::any userData;              // its owner's

    bool HasFocus() const { return hasFocus; }
    bool TakesTouches() const { return IsEnabled() && Object().IsActiveSelf(); }

    virtual void OnBeginMove(ObserverTouchPMGUI& touch) { BeginMove.Raise(touch); }
    virtual void OnMoving(ObserverTouchPMGUI& touch) { Moving.Raise(touch); }
    virtual void OnEndMove(ObserverTouchPMGUI& touch) { EndMove.Raise(touch); }
    virtual void OnTouchDown(ObserverTouchPMGUI& touch) { TouchDown.Raise(touch); }
    virtual void OnTouchUp(ObserverTouchPMGUI& touch) { TouchUp.Raise(touch); }
    virtual void OnTouchCancel(ObserverTouchPMGUI& touch) { TouchCancel.Raise(touch); }

    // For owners who find these out: the toolkit itself tells only the ones above.
    virtual void OnClick(ObserverTouchPMGUI& touch) { Click.Raise(touch); }
    virtual void OnLongClick(ObserverTouchPMGUI& touch) { LongClick.Raise(touch); }
    virtual void OnDoubleClick(ObserverTouchPMGUI& touch) { DoubleClick.Raise(touch); }
    virtual void OnFocusOn(ObserverTouchPMGUI& touch);
    virtual void OnFocusOff(ObserverTouchPMGUI& touch);

    void OnSubmit(engine::UiEvent& e) override;

private:
    bool hasFocus = false;
};

} // namespace PM
