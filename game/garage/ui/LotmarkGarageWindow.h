#pragma once

namespace Lotmark::Garage {

// What the garage shows when it is entered.
class LotmarkGarageWindow {
public:
    inline static bool forceDealerFromTrigger = false; // the next time, its dealer
};

} // namespace Lotmark::Garage
