#pragma once

#include "game/garage/crafting/UICarCraftingCarBase.h"

namespace Lotmark::Garage {

// Shown beside one car of the garage.
class UICarFocusWindow final : public UICarCraftingCarBase {
    DESCRIBED(UICarFocusWindow)

public:
    void WarmUp(); // its first showing only sets it up, and ends at once

protected:
    void OnShown() override;

private:
    bool firstrun = false; // that showing is over
    bool isWarmingUp = false;
};

// Shown beside the car on the dealer's stand.
class UICarDealerWindow final : public UICarCraftingCarBase {
    DESCRIBED(UICarDealerWindow)

protected:
    void OnShown() override;
};

} // namespace Lotmark::Garage
