#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/UiComponent.h"

namespace Steering {

// When the lock ends, gives its control the pointers that were put on it under the lock, and drags it until
// they lift.
class TouchProcessController : public engine::UiComponent {
    DESCRIBED(TouchProcessController)

public:
    void OnCreated() override;
    void OnFrame() override;

private:
    void OnInputEnableStateChanged(const bool& reset);
    void Press(engine::PointerEvent held);
    void Drag(engine::PointerEvent& press);

    std::vector<engine::PointerEvent> presses; // that it has made
};

} // namespace Steering
