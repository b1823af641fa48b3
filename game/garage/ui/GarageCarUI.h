#pragma once

#include "engine/base/Event.h"

namespace Lotmark::Garage {

// The panel that floats over a car.
class GarageCarUI {
public:
    inline static engine::Event<bool> OnUpgradeStateChanged;
};

} // namespace Lotmark::Garage
