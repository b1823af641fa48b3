#pragma once

#include "pluginmanager/toolkit/ObserverColliderPMGUI.h"

namespace PM {

// Tells taps from drags by how far the finger has strayed: whoever drags never taps.
class ExtendedObserverColliderPMGUI : public ObserverColliderPMGUI {
    DESCRIBED(ExtendedObserverColliderPMGUI)

public:
    bool requirePreciseTap = true;
    float movementDistanceClose = 5; // pixels, from which on it is a drag

    void OnBeginMove(ObserverTouchPMGUI& touch) override;
    void OnMoving(ObserverTouchPMGUI& touch) override;
    void OnEndMove(ObserverTouchPMGUI& touch) override;
    void OnTouchDown(ObserverTouchPMGUI& touch) override;
    void OnTouchUp(ObserverTouchPMGUI& touch) override;

private:
    bool IsGestureTap(const ObserverTouchPMGUI& touch); // so far

    bool isMoving = false; // the press was cancelled, because it is a drag
    float sqrDistance = 0; // the farthest from where the touch began
};

} // namespace PM
