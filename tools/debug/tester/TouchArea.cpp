/*
 * Watches the touches of each frame and raises AreaTouchUpEvent for each one that ends inside the
 * monitored rectangle.
 */
#include "tools/debug/tester/TouchArea.h"

#include "engine/base/Format.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneObject.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(TouchArea) {
    c.Base<Component>();
}

namespace {

std::string TextOf(const Rect& area) {
    return Format("(x:{0:F2}, y:{1:F2}, width:{2:F2}, height:{3:F2})", area.x, area.y, area.width,
                  area.height);
}

} // namespace

void TouchArea::SetAreaToMonitor(const Rect& area) {
    // The same area again returns early, so a caller may repeat it each frame without filling the
    // log.
    if (area.Size() == Vector2() || area == monitoredArea) return;
    monitoredArea = area;
    PMLogger::Info([&] { return "SetMonitoredArea: " + TextOf(area); }, LogPriority::Low);
}

bool TouchArea::IsTouchInArea(Vector2 place) const {
    // Touches count y from the bottom and the area from the top: on a screen 1080 high, y 1000
    // becomes 80.
    return monitoredArea.Contains({place.x, float(Screen::Height()) - place.y});
}

void TouchArea::OnFrame() {
    for (const Touch& touch : input.Touches()) {
        if (touch.phase != TouchPhase::Ended || !IsTouchInArea(touch.position)) continue;
        PMLogger::Info([&] { return "Touch up on " + Object().Name() + ". Area: " + TextOf(monitoredArea); },
                       LogPriority::Low);
        AreaTouchUpEvent.Raise();
    }
}

} // namespace PM::Testing
