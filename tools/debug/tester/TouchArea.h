#pragma once

#include "engine/base/Rect.h"
#include "engine/scene/Component.h"

namespace PM::Testing {

// Tells when a finger or the mouse lets go inside a rectangle of the screen, wherever it began.
class TouchArea : public engine::Component {
    DESCRIBED(TouchArea)

public:
    engine::Event<> AreaTouchUpEvent;

    // In pixels from the upper left. One without a size changes nothing; before the first, nothing is
    // watched.
    void SetAreaToMonitor(const engine::Rect& area);
    const engine::Rect& MonitoredArea() const { return monitoredArea; }
    bool IsTouchInArea(engine::Vector2 place) const; // pixels of the screen from the lower left

    void OnFrame() override;

private:
    engine::Rect monitoredArea;
};

} // namespace PM::Testing
