#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/UiComponent.h"
#include "framework/core/events/Event.h"

namespace Steering {

// Tells the direction of a swipe that begins on its element, once for each touch.
class SwipeDetector : public engine::UiComponent, public engine::EventHandler {
    DESCRIBED(SwipeDetector)

public:
    float dragDistance = 100; // pixels
    Nembrio::Events::Event<> onSwipeLeftEvent;
    Nembrio::Events::Event<> onSwipeRightEvent;
    Nembrio::Events::Event<> onSwipeUpEvent;
    Nembrio::Events::Event<> onSwipeDownEvent;

    void Reset() { dragStartPosition.reset(); }

    void OnPointerEnter(engine::PointerEvent&) override { isMouseOver = true; }
    void OnPointerExit(engine::PointerEvent&) override { isMouseOver = false; }
    void OnFrame() override;

private:
    const Nembrio::Events::Event<>& EventFor(engine::Vector2 swipe) const;

    bool isMouseOver = false;
    std::optional<engine::Vector2> dragStartPosition; // while it follows a swipe
};

} // namespace Steering
