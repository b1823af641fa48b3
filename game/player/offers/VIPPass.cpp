/*
 * Fronts the single timed pass: purchase, price and times come from Instance(), whose base
 * settings hold the price and, in seconds, the length of one pass.
 */
#include "game/player/offers/VIPPass.h"

#include "engine/base/Number.h"
#include "game/store/StoreUtils.h"

namespace Lotmark::Gameplay {

using namespace engine;

DESCRIBE(VIPPass) {
    c.Name("Lotmark.Gameplay.VIPPass").Base<PersistentTimer>();
}

bool VIPPass::TryBuyVIPPass() {
    return Instance().TryBuyingForCurrency([] { VIPPassBought.Raise(); });
}

void VIPPass::ShowShop() {
    Shop::StoreUtils::ShowShop(Shop::StorePanelToShow::Diamonds);
}

float VIPPass::GetRemainingTimeRatio() {
    VIPPass& pass = Instance();
    pass.Save();
    // At least 1, so that a length of zero doesn't divide by zero. More time left than one pass
    // gives still yields 1.
    int whole = std::max(pass.Settings().baseSettings.timeForCurrency, 1);
    return float(std::clamp(pass.RemainingTime().TotalSeconds() / whole, 0.0, 1.0));
}

std::string VIPPass::GetTime() {
    // Halves go to the even minute: 90 s gives 2, and so does 150 s.
    return ToText(ToInt(RoundToEven(Instance().Settings().baseSettings.timeForCurrency / 60.0)));
}

int VIPPass::GetPrice() {
    return Instance().Settings().baseSettings.amount;
}

std::string VIPPass::GetPriceText() {
    return ToText(GetPrice());
}

} // namespace Lotmark::Gameplay
