#pragma once

#include "game/common/timers/TimerItem.h"

namespace Lotmark::Gameplay {

// A pass that spares the player his penalties for a while: VIPPass::Instance().IsActive().
class VIPPass : public TimerItem<VIPPass> {
    DESCRIBED(VIPPass)

public:
    static bool TryBuyVIPPass(); // a popup leads a player who can't pay to the shop
    static void ShowShop();
    inline static engine::Event<> VIPPassBought;

    static float GetRemainingTimeRatio(); // of one pass, 0 to 1; also saves the timer
    static std::string GetTime();         // the minutes of one pass
    static int GetPrice();
    static std::string GetPriceText();
};

} // namespace Lotmark::Gameplay
