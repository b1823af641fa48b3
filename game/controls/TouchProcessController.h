#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/UiComponent.h"

namespace Steering {

// When the lock ends, presses its control for each pointer that already lies on it, and drags it until that
// one lifts.
class TouchProcessController : public engine::UiComponent {
    DESCRIBED(TouchProcessController)

public:
    void OnCreated() override;
    void OnFrame() override;

private:
    void OnInputEnableStateChanged(const bool& reset);
    void Drag(engine::PointerEvent& press);

    std::vector<engine::PointerEvent> presses; // that it has made
};

} // namespace Steering
