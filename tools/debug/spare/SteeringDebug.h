#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Gui.h"

namespace Steering {

// For developers: Alt+I changes the hand, Alt+D begins or ends editing, Alt+T chooses a steering type.
class SteeringDebug : public engine::Component, public engine::GuiHook {
    DESCRIBED(SteeringDebug)

public:
    std::string steeringType;

    void OnGui(engine::Gui& gui) override;
};

} // namespace Steering
