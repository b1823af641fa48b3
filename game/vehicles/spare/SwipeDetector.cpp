/*
 * Follows the first touch and raises one of four events as soon as it has moved further than
 * dragDistance, without waiting for the finger to lift. The start point is set only when a touch
 * begins on the element, and dropping it ends the pursuit.
 */
#include "game/vehicles/spare/SwipeDetector.h"

#include "engine/input/Input.h"

namespace Steering {

using namespace engine;

DESCRIBE(SwipeDetector) {
    c.Base<UiComponent>().FIELD(dragDistance);
    c.FIELD(onSwipeLeftEvent).FIELD(onSwipeRightEvent).FIELD(onSwipeUpEvent).FIELD(onSwipeDownEvent);
}

void SwipeDetector::OnFrame() {
    if (input.Touches().empty() || input.Touches().front().IsOver()) return Reset();
    const Touch& touch = input.Touches().front();
    if (touch.phase == TouchPhase::Began && isMouseOver) dragStartPosition = touch.position;
    if (!dragStartPosition) return;
    Vector2 swipe = touch.position - *dragStartPosition;
    if (swipe.Length() <= dragDistance) return;
    // Forgetting the start before the event keeps the rest of this touch from raising another.
    Reset();
    EventFor(swipe).Execute();
}

const Nembrio::Events::Event<>& SwipeDetector::EventFor(Vector2 swipe) const {
    // The longer axis decides and a tie counts as vertical: (-120, 40) is left, (-80, 90) is up.
    if (std::abs(swipe.x) > std::abs(swipe.y)) return swipe.x < 0 ? onSwipeLeftEvent : onSwipeRightEvent;
    return swipe.y < 0 ? onSwipeDownEvent : onSwipeUpEvent;
}

} // namespace Steering
