/*
 * Turns the press, moves and release of one touch into calls on the collider it began on. Deliver
 * chooses the receiver: without a collider, or while a group mutes the touch, the event of
 * DragObserverPMGUI is raised instead. BeginTouch resets what an earlier touch left in the slot,
 * and currentState then decides which message comes next. A touch in a group also reports each
 * change to that group.
 */
#include "pluginmanager/toolkit/ObserverTouchPMGUI.h"

#include "engine/render/Screen.h"
#include "pluginmanager/toolkit/DragObserverPMGUI.h"

namespace PM {

using namespace engine;

namespace {

// On a screen of 1920 x 1080 the point (960, 540) becomes (0, 0) and the lower left corner (-960,
// -540).
Vector2 FromMiddle(Vector2 place) {
    return place - Vector2{float(Screen::Width()), float(Screen::Height())} / 2;
}

} // namespace

void ObserverTouchPMGUI::BeginTouch(int finger, Vector2 place, Handle<ObserverColliderPMGUI> collider,
                                    const UiHit& began) {
    fingerId = finger;
    running = true;
    currentState = FingerState::FingerDown;
    touchCollider = collider;
    hit = began;
    startPosition = position = place;
    startWorldPosition = worldPosition = FromMiddle(place);
    deltaWorldPosition = {};
    multiTouch = false;
    sendMessagesWhileMultiTouch = isWithinCollider = true;

    Handle<DragObserverPMGUI> observer = DragObserverPMGUI::Instance();
    if (observer && observer->DispatchDelegate) observer->DispatchDelegate();
    Deliver(&ObserverColliderPMGUI::OnTouchDown, &DragObserverPMGUI::NCTouchDown);
    // The flag was cleared above, so it is set here only if DispatchDelegate or a listener of the
    // press has just put the touch into a group.
    if (multiTouch && observer) observer->MultiTouches[std::size_t(multiTouchId)].BeginMultiTouch(touchId);
}

void ObserverTouchPMGUI::MoveTouch(Vector2 place) {
    FollowTo(place);
    if (currentState == FingerState::FingerMove) {
        Deliver(&ObserverColliderPMGUI::OnMoving, &DragObserverPMGUI::NCMoving);
    } else {
        currentState = FingerState::FingerMove;
        Deliver(&ObserverColliderPMGUI::OnBeginMove, &DragObserverPMGUI::NCBeginMove);
    }
    TellGroup();
}

void ObserverTouchPMGUI::EndTouch(Vector2 place, bool isWithin) {
    FollowTo(place);
    isWithinCollider = isWithin;
    // Leaving the collider cancels the touch only if registerInAreaOnly is set; otherwise it is an
    // ordinary release with isWithinCollider false.
    End(!isWithin && touchCollider && touchCollider->registerInAreaOnly);
}

void ObserverTouchPMGUI::CancelTouch() {
    FollowTo(position);
    isWithinCollider = false;
    End(true);
}

void ObserverTouchPMGUI::End(bool isCancelled) {
    // Read before currentState is overwritten, or a touch without a collider would lose its
    // EndMove.
    bool hasMoved = currentState == FingerState::FingerMove;
    if (!touchCollider) currentState = FingerState::Ended;
    if (SendMessage()) {
        if (hasMoved) Deliver(&ObserverColliderPMGUI::OnEndMove, &DragObserverPMGUI::NCEndMove);
        // Without a collider there is nobody to call OnTouchCancel on, so even a cancelled touch
        // ends in NCTouchUp, with isWithinCollider false.
        isCancelled = isCancelled && touchCollider;
        currentState = isCancelled ? FingerState::Canceled : FingerState::Ended;
        if (isCancelled)
            touchCollider->OnTouchCancel(*this);
        else
            Deliver(&ObserverColliderPMGUI::OnTouchUp, &DragObserverPMGUI::NCTouchUp);
    }
    TellGroup();
    // Cleared last, so that the listeners and the group still see the touch as running.
    running = false;
}

void ObserverTouchPMGUI::Deliver(Told hook, ToldElsewhere event) {
    if (touchCollider && SendMessage())
        (touchCollider.Get()->*hook)(*this);
    else if (Handle<DragObserverPMGUI> observer = DragObserverPMGUI::Instance())
        (observer.Get()->*event).Raise(*this);
}

void ObserverTouchPMGUI::TellGroup() {
    Handle<DragObserverPMGUI> observer = DragObserverPMGUI::Instance();
    if (multiTouch && observer) observer->MultiTouches[std::size_t(multiTouchId)].MultiTouch(touchId);
}

void ObserverTouchPMGUI::FollowTo(Vector2 place) {
    position = place;
    // Has to be taken before worldPosition is overwritten: from x = 100 to x = 130 it gives 30.
    deltaWorldPosition = FromMiddle(place) - worldPosition;
    worldPosition = FromMiddle(place);
}

} // namespace PM
