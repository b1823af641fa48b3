/*
 * Fills in its missing handles on each SetCraftButton call, then sets the button's visibility and
 * pressability from what CarStateManager says of the car.
 */
#include "game/garage/crafting/widgets/CraftButton.h"

#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarInfo.h"

namespace Lotmark::Garage {

DESCRIBE(CraftButton) {
    c.Base<engine::Component>().FIELD(label).FIELD(button);
}

void CraftButton::Init() {
    if (!button) button = Get<Nembrio::UI::Button>();
    if (!label) label = GetBelow<Nembrio::UI::Label>(true);
}

void CraftButton::SetCraftButton(const CraftingCarInfo& car) {
    SetCraftButton(car.vehicle);
}

void CraftButton::SetCraftButton(const std::string& carID) {
    Init();
    bool isBought = CarStateManager::IsVehicleBought(carID);
    button->Object().SetActive(!isBought);
    // Affordability is asked only for a car not yet bought; for a bought one the hidden button
    // keeps its earlier pressable state.
    if (!isBought) button->SetInteractable(CarStateManager::IsVehicleCraftAffordable(carID));
}

} // namespace Lotmark::Garage
