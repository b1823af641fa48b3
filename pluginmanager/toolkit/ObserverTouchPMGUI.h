#pragma once

#include "engine/scene/SceneObject.h"

namespace PM {

class ObserverColliderPMGUI;

// What a touch is about to do.
enum class FingerState : std::int32_t {
    Disabled = -1,
    Idle = 0,
    FingerDown = 1,
    Ended = 2,
    FingerMove = 3,
    Canceled = 4
};

// One finger, or the mouse, on something of the overlay. Positions are pixels from the lower left.
struct ObserverTouchPMGUI {
    bool running = false;
    int fingerId = 0;
    int touchId = 0; // its slot
    engine::Vector2 startPosition;
    engine::Vector2 position;
    engine::Vector2 startWorldPosition; // from the middle of the screen
    engine::Vector2 worldPosition;
    engine::Vector2 deltaWorldPosition; // since the last change
    engine::Handle<ObserverColliderPMGUI> touchCollider;
    FingerState currentState = FingerState::Idle;
    bool isWithinCollider = false; // it ended where it began
};

} // namespace PM
