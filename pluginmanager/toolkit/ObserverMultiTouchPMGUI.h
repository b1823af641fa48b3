#pragma once

#include "pluginmanager/toolkit/ObserverTouchPMGUI.h"

#include <functional>

namespace PM {

// Several touches that mean something together, such as two fingers that spread. Who forms the group is told
// of each change.
class ObserverMultiTouchPMGUI {
public:
    bool Running = false;
    bool Start = false; // while the group is told that a touch has begun
    int MultiTouchId = 0;
    int ModifiedTouchIdx = 0;                 // the slot of the touch that changed last
    std::vector<ObserverTouchPMGUI*> Touches; // slots of the DragObserverPMGUI, which owns them and this
    std::function<void(ObserverMultiTouchPMGUI&)> TouchDelegate;
    std::any UserData; // of whoever formed the group

    void BeginMultiTouch(int touchId) {
        Start = true;
        MultiTouch(touchId);
        Start = false;
    }
    void MultiTouch(int touchId) {
        ModifiedTouchIdx = touchId;
        if (TouchDelegate) TouchDelegate(*this);
    }
    void EndMultiTouch() {
        TouchDelegate = nullptr;
        Running = false;
        for (ObserverTouchPMGUI* touch : Touches) touch->multiTouch = false;
    }
};

} // namespace PM
