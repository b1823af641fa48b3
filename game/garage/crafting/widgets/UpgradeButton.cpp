/*
 * Puts the button into one of three states by asking CarStateManager about the car: maxed,
 * upgradable at a price, or hidden. SetUpgradeButton picks the state and calls Init first, since
 * the methods below it use label and button without a check.
 */
#include "game/garage/crafting/widgets/UpgradeButton.h"

#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarInfo.h"

namespace Lotmark::Garage {

DESCRIBE(UpgradeButton) {
    c.Base<engine::Component>().FIELD(label).FIELD(button).FIELD(upgradePriceLabel);
}

void UpgradeButton::Init() {
    if (!button) button = Get<Nembrio::UI::Button>();
    if (!label) label = GetBelow<Nembrio::UI::Label>(true);
}

void UpgradeButton::SetUpgradeButton(const CraftingCarInfo& car) {
    SetUpgradeButton(car.vehicle);
}

void UpgradeButton::SetUpgradeButton(const std::string& carID) {
    Init();
    // Tested before ownership, so for a maxed car the button is shown but cannot be pressed, and
    // no price is asked for.
    if (CarStateManager::IsVehicleMaxUpgraded(carID)) {
        TurnButtonOn(false);
        SetMaxed();
    } else if (CarStateManager::IsVehicleBought(carID)) {
        SetUpgrade(carID);
    } else {
        TurnButtonOff();
    }
}

void UpgradeButton::SetUpgrade(const std::string& carId) {
    label->SetText("Upgrade!");
    Object().SetActive(true);
    upgradePriceLabel->SetContent(CarStateManager::GetVehicleUpgradeCurrencyCost(carId).currencyValue);
    // An upgrade that the player cannot afford still shows its price, but cannot be pressed.
    TurnButtonOn(CarStateManager::IsVehicleUpgradeAffordable(carId));
}

void UpgradeButton::SetMaxed() {
    label->SetText("Maxed!");
}

void UpgradeButton::TurnButtonOn(bool interactable) {
    button->Object().SetActive(true);
    button->SetInteractable(interactable);
}

void UpgradeButton::TurnButtonOff() {
    button->Object().SetActive(false);
}

} // namespace Lotmark::Garage
