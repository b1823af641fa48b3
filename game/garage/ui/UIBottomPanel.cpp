/*
 * Decides which garage buttons are up for the car on show, writes their prices and gives keys and
 * gamepad a control to start from. HandleStateChanged lays out the buttons anew from the state of
 * the garage; ToggleUpgradeButton and ShowMaxedButton then alter that layout for a car that is
 * being upgraded. ShowPrices and ShowWhatHeCanPay fill in only the buttons that are up, so they
 * come after the layout. OnLateFrame makes the selection follow.
 */
#include "game/garage/ui/UIBottomPanel.h"

#include "engine/base/Format.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/audio/AudioCommands.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/kit/MainButton.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "game/common/Moment.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingCarPanel.h"
#include "game/garage/crafting/UICarCraftingCarBase.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/CarPageBar.h"
#include "game/garage/ui/UITopPanel.h"

namespace Lotmark::Garage {

using namespace engine;

using Nembrio::UI::Button;

DESCRIBE(UIBottomPanel) {
    c.Base<Nembrio::UI::HudWindow>();
    c.Order(Hook::LateFrame, -1); // before any window selects its first control
    c.FIELD(garageButton).FIELD(carDealerButton).FIELD(driveOutButton).FIELD(hallButton).FIELD(craftButton);
    c.FIELD(craftButtonPrice).FIELD(upgradeButton).FIELD(upgradeButtonPrice).FIELD(driveButton);
    c.FIELD(maxedButton).FIELD(selectButton).FIELD(rentButton).FIELD(tapToChange).FIELD(navigationDots);
    c.FIELD(upgradeSoundKey).METHOD(ForceRefresh).METHOD(CheckMaxUpgraded).METHOD(PlayUpgradeSound);
}

namespace {

// Empty when there is no list or nothing on show.
std::string IdOfCarOnShow() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    return list && list->CurrentGarageObject() ? list->CurrentGarageObject()->GarageObjectType() : "";
}

std::string WrittenPrice(std::int64_t price) {
    return Format(Nembrio::Localization::PlayersCulture(), "{0:N0}", price);
}

// A selected control that has been hidden or turned off counts as none, which makes OnLateFrame
// choose another.
bool IsUsableControlSelected() {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    auto control = dispatcher && dispatcher->Selected() ? dispatcher->Selected()->Get<Selectable>() : nullptr;
    return control && control->IsActive() && control->IsInteractable();
}

} // namespace

void UIBottomPanel::OnWillShow() {
    HudWindow::OnWillShow();
    // Cleared here too, so that a showing without a hiding before it does not leave each handler
    // subscribed twice.
    following.clear();
    following.push_back(GarageCarList::OnStateChanged.Add({this, &UIBottomPanel::HandleStateChanged}));
    following.push_back(GarageCarList::OnCarChanged.Add({this, &UIBottomPanel::HandleStateChanged}));
    following.push_back(GarageCarList::OnCarUpgraded.Add({this, &UIBottomPanel::ShowPrices}));
    following.push_back(
        CraftingCarPanel::OnUpgradeModeToggle.Add({this, &UIBottomPanel::ToggleUpgradeButton}));
    // The player's money changes what can be paid but not the prices, so the texts are left alone.
    following.push_back(Core::Store()->CurrencyCountChanged.Add([this](auto&&...) { ShowWhatHeCanPay(); }));
    following.push_back(
        CraftingCarPanel::OnUpgradeMaxedShowPanel.Add({this, &UIBottomPanel::ShowMaxedButton}));
}

void UIBottomPanel::OnShown() {
    HudWindow::OnShown();
    // Changes made while the panel was hidden were not heard, so the state is read once here.
    HandleStateChanged();
}

void UIBottomPanel::OnWillHide() {
    HudWindow::OnWillHide();
    following.clear();
}

void UIBottomPanel::HandleStateChanged() {
    std::string car = IdOfCarOnShow();
    // With nothing on show the last layout stays. An id also proves that there is a list, which is
    // why it is used below without a check.
    if (car.empty()) return;
    Handle<GarageCarList> list = GarageCarList::Instance();
    GarageState state = GarageCarList::State();
    bool isBought = CarStateManager::IsVehicleBought(car), isRental = GarageUtils::IsCarForRent(car);
    bool atDealer = list->isCarDealer, isInFocus = state == GarageState::FocusCar;

    ShowNavigationDots(atDealer);
    if (garageButton) garageButton->SetActive(false);
    selectButton->SetActive(atDealer && isBought);
    rentButton->SetActive(atDealer && isRental);
    // The label is asked for with true because its button may just have been hidden. While a
    // rental is running the button offers to drive, otherwise to rent.
    rentButton->GetBelow<Nembrio::UI::Label>(true)->SetText(
        Gameplay::RentCarTimer::Instance().IsActive() ? "garage.drive" : "carChange.rent");
    const bool isInHall = state == GarageState::Overview;
    carDealerButton->SetActive(isInHall && list->OutsideCarDealer());
    carDealerButton->GetBelow<Nembrio::UI::Label>(true)->SetText(
        GarageModule::CurrentGarage()->RentsOut() ? "carChange.rent" : "map.dealer");
    // Both this way out and the one to the hall are closed during a lesson, so that the player
    // cannot walk away from it.
    driveOutButton->SetActive(isInHall && !atDealer && !Moment::IsLesson());
    hallButton->SetActive(atDealer && !GarageModule::CurrentGarage()->RentsOut() && !Moment::IsLesson());
    driveButton->SetActive(!atDealer && isBought && isInFocus);
    tapToChange->SetActive(state == GarageState::SlotSelect);
    // These two begin hidden at each layout and are put up only by ToggleUpgradeButton and
    // ShowMaxedButton. Any change of state or car therefore ends the upgrade view of this panel.
    upgradeButton->SetActive(false);
    maxedButton->SetActive(false);
    craftButton->SetActive(CarStateManager::IsVehicleForSale(car) && (atDealer || isInFocus));
    // Has to follow the last SetActive, since it skips the buttons that are not up.
    ShowPrices();
    hasNewMainButton = true;
}

void UIBottomPanel::ShowWhatHeCanPay() {
    using Nembrio::UI::MainButton;
    const std::string car = IdOfCarOnShow();
    if (craftButton->IsActiveSelf())
        craftButton->Get<MainButton>()->SetLeading(CarStateManager::IsVehicleCraftAffordable(car));
    if (upgradeButton->IsActiveSelf())
        upgradeButton->Get<MainButton>()->SetLeading(CarStateManager::IsVehicleUpgradeAffordable(car));
}

void UIBottomPanel::ShowNavigationDots(bool state) {
    state ? navigationDots->Show() : navigationDots->Hide();
}

void UIBottomPanel::ToggleUpgradeButton(bool state) {
    // Leaving the upgrade mode needs no steps of its own: the full layout hides the upgrade button
    // and brings back the drive button where it belongs.
    if (!state) return HandleStateChanged();
    upgradeButton->SetActive(true);
    driveButton->SetActive(false);
    ShowPrices();
    hasNewMainButton = true;
}

// Also runs after each upgrade, when the next one may have another price or be out of reach. A
// craft is priced by the store in gold, an upgrade by CarStateManager.
void UIBottomPanel::ShowPrices() {
    const std::string car = IdOfCarOnShow();
    if (craftButton->IsActiveSelf())
        craftButtonPrice->SetTextDirectly(WrittenPrice(Core::Store()->GetItemCurrencyCost(car, "Gold")));
    if (upgradeButton->IsActiveSelf())
        upgradeButtonPrice->SetTextDirectly(
            WrittenPrice(CarStateManager::GetVehicleUpgradeCurrencyCost(car).currencyValue));
    ShowWhatHeCanPay();
}

// Leaves hasNewMainButton alone: if the upgrade button was selected, it is no longer usable once
// hidden, and OnLateFrame notices that by itself.
void UIBottomPanel::ShowMaxedButton() {
    upgradeButton->SetActive(false);
    driveButton->SetActive(false);
    maxedButton->SetActive(true);
}

void UIBottomPanel::CheckMaxUpgraded() {
    if (CarStateManager::IsVehicleMaxUpgraded(IdOfCarOnShow())) ShowMaxedButton();
}

// Whether the upgrade can be paid is asked at the moment of the call, so the order of this call
// and the payment matters.
void UIBottomPanel::PlayUpgradeSound() {
    if (CarStateManager::IsVehicleUpgradeAffordable(IdOfCarOnShow()))
        Core::Audio()->Play(upgradeSoundKey);
    else
        Nembrio::Audio::AudioCommands::PlayPredefinedButtonSound();
}

// The panel never has the focus, so it gives keys and gamepad their start itself while a car's window has.
void UIBottomPanel::OnLateFrame() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    // Only the opacity changes here, as whether the hint is active belongs to HandleStateChanged.
    if (list) tapToChange->GetOrAdd<engine::CanvasGroup>()->SetOpacity(list->IsMouseBlocked() ? 0 : 1);
    // The panel acts only when it is enabled, the focus has settled and the focused window is one
    // of a car. In any other case the selection is left to others.
    bool isInCharge = IsEnabled() && !Core::UI()->IsFocusInTransition() &&
                      As<UICarCraftingCarBase>(Core::UI()->GetCurrentFocusedWindow());
    hasNewMainButton |= !isInCharge; // meanwhile the top panel may take the selection
    if (!isInCharge) return;
    // The exchange stands first so that the mark is used up in this frame whatever is selected.
    // Without a mark, a usable control that the player has moved to keeps the selection.
    if (std::exchange(hasNewMainButton, false) || !IsUsableControlSelected()) SelectMainButton();
}

void UIBottomPanel::SelectMainButton() {
    // The order is the rank: the first that is active and has a usable button wins. In the upgrade
    // view that is the upgrade button if it can be used, and at the dealer selecting a bought car
    // goes before renting or crafting.
    for (const Part& part : {upgradeButton, driveButton, selectButton, rentButton, craftButton}) {
        Handle<Button> button = part->IsActive() ? part->GetBelow<Button>() : nullptr;
        if (!button || !button->IsUsable()) continue;
        button->Rest(); // a key that is pressed just now was meant for something else
        return button->Select();
    }
    // Who has pressed twice for the last upgrade is not led out by it.
    if (upgradeButton->GetBelow<Button>(true)->IsResting()) return;
    // Nothing here can be used, so keys and gamepad get the way back in the top panel, if that
    // window exists.
    if (auto top = Core::UI()->GetWindow<UITopPanel>()) top->backButton->Select();
}

} // namespace Lotmark::Garage
