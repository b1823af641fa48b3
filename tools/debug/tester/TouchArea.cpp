#include "tools/debug/tester/TouchArea.h"

#include "engine/input/Input.h"
#include "engine/render/Screen.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(TouchArea) {
    c.Base<Component>();
}

void TouchArea::SetAreaToMonitor(const Rect& area) {
    if (area.Size() != Vector2()) monitoredArea = area;
}

bool TouchArea::IsTouchInArea(Vector2 place) const {
    return monitoredArea.Contains({place.x, float(Screen::Height()) - place.y});
}

void TouchArea::OnFrame() {
    for (const Touch& touch : input.Touches()) {
        if (touch.phase == TouchPhase::Ended && IsTouchInArea(touch.position)) AreaTouchUpEvent.Raise();
    }
}

} // namespace PM::Testing
