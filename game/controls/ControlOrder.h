#pragma once

#include "game/vehicles/physics/HookOrder.h"

namespace Steering {

// Within a frame all that writes an input goes before the car's controller, so a press counts at once.
struct ControlOrder {
    static constexpr int keys = Kordyn::StartOrder::controller - 2;
    static constexpr int controls = Kordyn::StartOrder::controller - 1;
};

} // namespace Steering
