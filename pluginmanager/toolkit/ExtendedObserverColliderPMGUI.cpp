/*
 * Filters the raw touch calls of its base, so that a small tremble of the finger still counts as a
 * tap. Each press starts with OnTouchDown, which clears the state that the later calls share. The
 * first step of a drag ends the tap with TouchCancel, and then Moving follows.
 */
#include "pluginmanager/toolkit/ExtendedObserverColliderPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(ExtendedObserverColliderPMGUI) {
    c.Base<ObserverColliderPMGUI>();
    c.FIELD(requirePreciseTap).FIELD(movementDistanceClose);
}

bool ExtendedObserverColliderPMGUI::IsGestureTap(const ObserverTouchPMGUI& touch) {
    if (!requirePreciseTap) return true;
    // Keeps the maximum, so a finger that returns to its start remains a drag. Straying by (3, 4)
    // gives 25, which is not below 5 * 5: a drag.
    sqrDistance = std::max(sqrDistance, (touch.worldPosition - touch.startWorldPosition).LengthSquared());
    return sqrDistance < movementDistanceClose * movementDistanceClose;
}

void ExtendedObserverColliderPMGUI::OnTouchDown(ObserverTouchPMGUI& touch) {
    sqrDistance = 0;
    isMoving = false;
    TouchDown.Raise(touch);
}

void ExtendedObserverColliderPMGUI::OnBeginMove(ObserverTouchPMGUI& touch) {
    if (!IsGestureTap(touch)) BeginMove.Raise(touch);
}

void ExtendedObserverColliderPMGUI::OnMoving(ObserverTouchPMGUI& touch) {
    if (!requirePreciseTap || isMoving) return Moving.Raise(touch);
    if (IsGestureTap(touch)) return;
    isMoving = true;
    BeginMove.Raise(touch);
    TouchCancel.Raise(touch);
}

void ExtendedObserverColliderPMGUI::OnEndMove(ObserverTouchPMGUI& touch) {
    if (!IsGestureTap(touch)) EndMove.Raise(touch);
}

// A swipe may be over before it was told as a move.
void ExtendedObserverColliderPMGUI::OnTouchUp(ObserverTouchPMGUI& touch) {
    // A drag that OnMoving has told of raises nothing here, since its TouchCancel is already out.
    if (IsGestureTap(touch))
        TouchUp.Raise(touch);
    else if (!isMoving)
        TouchCancel.Raise(touch);
}

} // namespace PM
