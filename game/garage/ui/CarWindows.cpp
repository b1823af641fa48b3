/*
 * Puts the hall into the state that belongs to each window once that window is shown.
 */
#include "game/garage/ui/CarWindows.h"

#include "game/garage/cars/GarageCarList.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(UICarFocusWindow) {
    c.Base<UICarCraftingCarBase>();
}

DESCRIBE(UICarDealerWindow) {
    c.Base<UICarCraftingCarBase>();
}

void UICarFocusWindow::WarmUp() {
    // Any earlier showing, by the player or by a warm-up, has already done the setup.
    if (firstrun) return;
    isWarmingUp = true;
    ShowWithoutTransition();
}

void UICarFocusWindow::OnShown() {
    UICarCraftingCarBase::OnShown();
    firstrun = true;
    // Returns before the state is set, so a warm-up leaves the hall as it was.
    if (std::exchange(isWarmingUp, false)) return HideWithoutTransition();
    if (Handle<GarageCarList> list = GarageCarList::Instance()) list->SetState(GarageState::FocusCar);
}

void UICarDealerWindow::OnShown() {
    UICarCraftingCarBase::OnShown();
    if (Handle<GarageCarList> list = GarageCarList::Instance()) list->SetState(GarageState::Dealer);
}

} // namespace Lotmark::Garage
