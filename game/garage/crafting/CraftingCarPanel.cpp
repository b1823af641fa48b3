/*
 * Fills a panel with one car's name, symbol, stars and statistics, and switches it in and out of
 * upgrade mode. SetCar stores the car that the other methods read, so they need it to have run.
 * The mode is a static handle shared by all panels that points to the one that entered last:
 * RefreshUpgradeMode compares itself with it, and the static ReturnFromUpgradeMode uses it to find
 * the panel to close. Listeners learn of a switch through OnUpgradeModeToggle.
 */
#include "game/garage/crafting/CraftingCarPanel.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/garage/crafting/widgets/CarStatisticSlider.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/scene/GaragesInfo.h"
#include "game/garage/ui/StarsBar.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CraftingCarPanel) {
    c.Base<Component>().FIELD(carNameLabel).FIELD(carTypeSymbol).FIELD(starsBar);
    c.FIELD(statsSpeedSlider).FIELD(statsBrakingSlider).FIELD(statsHandlingSlider).FIELD(upgradeButton);
    c.FIELD(upgradeButtonDisabled).FIELD(customizeButton).FIELD(customizeButtonDisabled);
    c.FIELD(craftingParts).FIELD(changeCarButtons).FIELD(effectsToPlayOnCarChange);
    c.METHOD(MoveCarAndEnterUpgradeMode).METHOD(EnterUpgadeMode).METHOD(ExitUpgradeMode);
    c.METHOD(SetCarToCurrent);
}

void CraftingCarPanel::SetCar(const Ref<CraftingCarInfo>& car) {
    // A null car changes nothing; the previous car stays on display.
    if (!car) return;
    displayedCar = car;
    carNameLabel->SetText(car->displayName);
    ShowGarageSymbol();
    SetBaseValues();
    ExitUpgradeMode();
    // Has to follow ExitUpgradeMode, which hides the parts. For a car that is for sale they are
    // shown outside upgrade mode too.
    craftingParts->SetActive(CarStateManager::IsVehicleForSale(car->id));
    for (const auto& effect : effectsToPlayOnCarChange) {
        if (effect->IsActive()) effect->Play();
    }
}

void CraftingCarPanel::ShowGarageSymbol() {
    Ref<GarageInfo> garage = GaragesInfo::GetItem(displayedCar->garage);
    if (!garage) return;
    carTypeSymbol->SetSprite(resources.Load<Sprite>(garage->garageIconResourcePath));
    carTypeSymbol->SetColor(garage->garageColor);
}

void CraftingCarPanel::ShowStars() {
    constexpr int stars = 5;
    starsBar->Object().SetActive(!GarageUtils::IsCarForRent(displayedCar->id)); // which nobody upgrades
    starsBar->SetStars(CarStateManager::GetVehicleUpgradeNumber(displayedCar->id), stars);
}

void CraftingCarPanel::ShowButtons(bool isAllowed) {
    Handle<GarageCarList> cars = GarageCarList::Instance();
    // Without a car list the place does not count as a dealer's, so a bought car still gets its
    // buttons.
    bool isShown =
        isAllowed && CarStateManager::IsVehicleBought(displayedCar->id) && !(cars && cars->isCarDealer);
    for (const Handle<SceneObject>& button :
         {upgradeButton, upgradeButtonDisabled, customizeButton, customizeButtonDisabled}) {
        if (button) button->SetActive(isShown);
    }
}

void CraftingCarPanel::SetBaseValues() {
    UpgradeValues now = CarStateManager::GetVehicleCurrentUpgradesValues(displayedCar->id);
    UpgradeValues most = CarStateManager::GetVehicleMaxValues(displayedCar->id);
    statsSpeedSlider->SetStats(now.speed);
    statsBrakingSlider->SetStats(now.braking);
    statsHandlingSlider->SetStats(now.handling);
    statsSpeedSlider->SetMaxStats(most.speed);
    statsBrakingSlider->SetMaxStats(most.braking);
    statsHandlingSlider->SetMaxStats(most.handling);
}

void CraftingCarPanel::SetUpgradeValues() {
    UpgradeValues next = CarStateManager::GetVehicleValuesSummaryOnNextUpgrade(displayedCar->id);
    UpgradeValues added = CarStateManager::GetVehicleValuesDifferenceAfterNextUpgrade(displayedCar->id);
    statsSpeedSlider->SetStatsUpgrade(next.speed, added.speed);
    statsBrakingSlider->SetStatsUpgrade(next.braking, added.braking);
    statsHandlingSlider->SetStatsUpgrade(next.handling, added.handling);
}

void CraftingCarPanel::HideUpgradeValues() {
    for (const auto& slider : {statsSpeedSlider, statsBrakingSlider, statsHandlingSlider})
        slider->SetStatsUpgrade(0, 0);
}

void CraftingCarPanel::EnableChangeCarButtons(bool state) {
    Handle<GarageCarList> cars = GarageCarList::Instance();
    for (const Handle<Image>& button : changeCarButtons)
        button->SetEnabled(state && cars && cars->GetOccupiedSlotAmount() > 1);
}

void CraftingCarPanel::MoveCarAndEnterUpgradeMode() {
    if (Handle<GarageCarList> cars = GarageCarList::Instance()) cars->MoveCarToCustomizationArea();
    EnterUpgadeMode();
}

void CraftingCarPanel::EnterUpgadeMode() {
    if (!displayedCar) return;
    // Must be set before RefreshUpgradeMode runs, which shows the next level only on the panel
    // that this handle points to.
    upgradePanel = this;
    EnableChangeCarButtons(false);
    ShowButtons(false);
    // Raised before the refresh, so that listeners hear of the mode before a fully upgraded car
    // raises OnUpgradeMaxedShowPanel.
    OnUpgradeModeToggle.Raise(true);
    RefreshUpgradeMode();
}

void CraftingCarPanel::RefreshUpgradeMode() {
    if (!displayedCar) return;
    ShowStars();
    SetBaseValues();
    // Asking upgradeMode() would not be enough, as it is also true while another panel holds the
    // mode. Such a panel stops here, with its stars and present figures updated.
    if (upgradePanel.Get() != this) return;
    // A fully upgraded car has no next level to preview, so the marked star and the added values
    // are left out.
    if (CarStateManager::IsVehicleMaxUpgraded(displayedCar->id)) return SetMaxUpgraded();
    starsBar->SetNextUpgradeStar();
    SetUpgradeValues();
    craftingParts->SetActive(true);
}

void CraftingCarPanel::SetMaxUpgraded() {
    HideUpgradeValues();
    craftingParts->SetActive(false);
    // This method is public and may be called outside upgrade mode; the sliders and parts are then
    // reset without raising the event.
    if (upgradeMode()) OnUpgradeMaxedShowPanel.Raise();
}

void CraftingCarPanel::ExitUpgradeMode() {
    if (!displayedCar) return;
    // The handle is cleared without a comparison, so the mode ends whichever panel held it. SetCar
    // on any panel, given a car, has the same effect.
    upgradePanel = nullptr;
    ShowButtons(true);
    HideUpgradeValues();
    EnableChangeCarButtons(true);
    ShowStars();
    craftingParts->SetActive(false);
    // Raised last, so that listeners find upgradeMode() false and the buttons already restored.
    OnUpgradeModeToggle.Raise(false);
}

void CraftingCarPanel::ReturnFromUpgradeMode() {
    Nembrio::Log::Info("<color=orange>ReturnFromUpgradeMode</color>");
    // Also protects the use of upgradePanel below. Since ExitUpgradeMode clears that handle, a
    // second call in a row ends here and does not move the car again.
    if (!upgradeMode()) return;
    if (Handle<GarageCarList> cars = GarageCarList::Instance()) cars->MoveCarToOrigin();
    upgradePanel->ExitUpgradeMode();
}

} // namespace Lotmark::Garage
