#pragma once

#include "engine/ui/EventDispatcher.h"

#include <any>

namespace PM {

class DragObserverPMGUI;
class ObserverColliderPMGUI;

// Where a touch has got to.
enum class FingerState : std::int32_t {
    Disabled = -1,
    Idle = 0,
    FingerDown = 1,
    Ended = 2,
    FingerMove = 3,
    Canceled = 4
};

// One finger, or the mouse, from its press to its release: tells what it does to the observer that it began
// on, or else to the DragObserverPMGUI. Positions are pixels, from the lower left of the screen or from its
// middle.
class ObserverTouchPMGUI {
public:
    bool running = false;
    int fingerId = 0;
    int touchId = 0; // its slot
    engine::Vector2 startPosition;
    engine::Vector2 position;
    engine::Vector2 startWorldPosition; // from the middle, as places on the overlay are
    engine::Vector2 worldPosition;
    engine::Vector2 deltaWorldPosition; // since the last change
    engine::Handle<ObserverColliderPMGUI> touchCollider;
    engine::UiHit hit; // what it began on
    FingerState currentState = FingerState::Idle;
    bool isWithinCollider = false; // it ended where it began
    std::any userData;             // of whoever follows it

    bool multiTouch = false; // together with others, in the group of this number
    int multiTouchId = 0;
    bool sendMessagesWhileMultiTouch = true;
    bool SendMessage() const { return !multiTouch || sendMessagesWhileMultiTouch; }

    void BeginTouch(int finger, engine::Vector2 place, engine::Handle<ObserverColliderPMGUI> collider,
                    const engine::UiHit& began);
    void MoveTouch(engine::Vector2 place);
    void EndTouch(engine::Vector2 place, bool isWithin = true); // not within: it has left what it began on
    void CancelTouch();                                         // never a tap, whatever it began on

private:
    using Told = void (ObserverColliderPMGUI::*)(ObserverTouchPMGUI&);
    using ToldElsewhere = engine::Event<ObserverTouchPMGUI&> DragObserverPMGUI::*;

    void End(bool isCancelled);
    void Deliver(Told hook, ToldElsewhere event);
    void TellGroup();
    void FollowTo(engine::Vector2 place);
};

} // namespace PM
