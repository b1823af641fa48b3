#pragma once

#include "pluginmanager/toolkit/ObserverTouchPMGUI.h"

namespace PM {

// Tells what fingers do on its object, which belongs to the overlay. With a `Selectable` beside it, Return
// and A count as a tap.
class ObserverColliderPMGUI : public engine::Component {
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
    bool isMultitouch = false;
};

} // namespace PM
