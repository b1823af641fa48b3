/*
 * Offers a car that a mission asks for: its price and part costs are laid out, and one button
 * either crafts it or leads to the shop. Both Populate overloads store the mission, the follow-up
 * action and the car's id, then call Repopulate, which reads the car's info afresh and hands it to
 * ShowSlots and ShowActions. ShowActions also stores the shop panel that GoToTheShop opens later.
 * After a successful craft the window hides, and its callback either goes on to the mission panel
 * or swaps the player into the car.
 */
#include "game/missions/ui/UIMissionReqNotMetPanel.h"

#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/localization/Label.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/garage/crafting/CraftingConfigNode.h"
#include "game/garage/crafting/widgets/CraftingPartSlot.h"
#include "game/garage/ui/UICarPanel.h"
#include "game/missions/requirements/MultiVehiclesRequirement.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/progression/crates/shelf/MissingPartsCrate.h"
#include "game/store/StoreUtils.h"
#include "game/ui/panels/SlideInEffect.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;

using Garage::CarStateManager;

DESCRIBE(UIMissionReqNotMetPanel) {
    c.Base<Nembrio::UI::ModalWindow>();
    c.FIELD(headerLabel).FIELD(goToShopMessage).FIELD(carPrice).FIELD(carPriceTop).FIELD(carPanel);
    c.FIELD(details).FIELD(priceOKIcon).FIELD(craftingPartSlotsParent).FIELD(goToShopGroup);
    c.FIELD(craftGroup).FIELD(missingPartsCrate).FIELD(notEnoughtParts).FIELD(notEnoughtCash);
    c.FIELD(notEnoughtPartsAndCash).FIELD(missingCarHeaderKey).FIELD(changingCarHeaderKey).FIELD(noCarKey);
    c.FIELD(cashCurrency);
    c.METHOD(CraftVehicle).METHOD(GoToTheShop);
}

void UIMissionReqNotMetPanel::OnWillShow() {
    ModalWindow::OnWillShow();
    for (const Handle<SlideInEffect>& effect : Object().GetAllBelow<SlideInEffect>(true))
        effect->StartEffect();
}

// The mission must not be null here, as it is dereferenced at once; the other overload accepts
// null.
void UIMissionReqNotMetPanel::Populate(Ref<LotmarkMission> wantedFor, int multiSlot,
                                       Delegate<void()> actionAfterBuy) {
    // The parameter is moved from, so the rest of the method has to read the member.
    mission = std::move(wantedFor);
    ActionAfterBuy = std::move(actionAfterBuy);
    std::vector<std::string> candidates;
    if (auto roles = MissionFacts::Requirement<MultiVehiclesRequirement>(*mission))
        candidates = roles->GetSlotVehicles(multiSlot >= 0 ? multiSlot : roles->FirstFreeSlot());
    // The mission's general list serves when it has no role requirement or when the slot names no
    // cars.
    if (candidates.empty()) candidates = MissionFacts::RequiredVehicles(*mission);

    Car cheapest = GetCheapestCar(candidates);
    displayedCarId = cheapest ? cheapest->id : "";
    headerLabel->SetText(missingCarHeaderKey);
    Repopulate();
}

void UIMissionReqNotMetPanel::Populate(const std::string& carStoreKey, Ref<LotmarkMission> wantedFor) {
    mission = std::move(wantedFor);
    // The window is reused, so an action kept from an earlier call would otherwise run for this
    // mission too.
    ActionAfterBuy = nullptr;
    displayedCarId = carStoreKey;
    Car car = CarStateManager::GetCraftingCarInfo(carStoreKey);
    // Without info on the car its raw key stands in the header, and Repopulate then shows the
    // state without a car.
    headerLabel->SetText(changingCarHeaderKey,
                         car ? Core::Localization()->GetString(car->DisplayNameKey()) : carStoreKey);
    Repopulate();
}

UIMissionReqNotMetPanel::Car UIMissionReqNotMetPanel::GetCheapestCar(const std::vector<std::string>& cars) {
    Car cheapest;
    for (const std::string& id : cars) {
        Car car = CarStateManager::GetCraftingCarInfo(id);
        // A negative price takes a car out of the choice. Prices of -1, 500, 300 and 300 give the
        // last car: the first is skipped, 500 is taken, and each 300 replaces what came before it.
        if (!car || car->Price().currencyValue < 0) continue;
        if (!cheapest || car->Price().currencyValue <= cheapest->Price().currencyValue) cheapest = car;
    }
    return cheapest;
}

bool UIMissionReqNotMetPanel::IsEnoughCurrencyForCar(const Garage::CraftingCarInfo& car) const {
    return Core::Store()->GetCurrencyCount(cashCurrency) >= car.Price().currencyValue;
}

// Also runs when the crate panel calls back and when the object is patched, so it has to cope with
// no car being chosen.
void UIMissionReqNotMetPanel::Repopulate() {
    Car car = displayedCarId.empty() ? nullptr : CarStateManager::GetCraftingCarInfo(displayedCarId);
    details->SetActive(bool(car));
    // Done before the early return, so that the crate panel hears of a missing car as well.
    if (missingPartsCrate)
        missingPartsCrate->SetCrate(displayedCarId, {this, &UIMissionReqNotMetPanel::Repopulate}, !car);
    // With no car there is nothing to craft or to shop for, so both buttons go and the message
    // explains why.
    if (!car) {
        craftGroup->Object().SetActive(false);
        goToShopGroup->Object().SetActive(false);
        return goToShopMessage->SetText(noCarKey);
    }
    carPanel->UpdateCar(displayedCarId);
    for (const auto& label : {carPrice, carPriceTop}) label->SetContent(int(car->Price().currencyValue));
    // The icon speaks of money alone; it can show while parts are missing and the shop button is
    // offered.
    priceOKIcon->SetActive(IsEnoughCurrencyForCar(*car));
    ShowSlots(*car);
    ShowActions(*car);
}

void UIMissionReqNotMetPanel::ShowSlots(const Garage::CraftingCarInfo& car) {
    // The exchange empties the member first, so the loop below fills a list that holds none of the
    // destroyed slots.
    for (const Handle<SceneObject>& slot : std::exchange(slots, {})) {
        slot->SetActive(false);
        slot->Destroy();
    }
    Ref<Template> made = resources.Load<Template>(Garage::CraftingConfigNode::Read()->craftingSlotTemplate);
    // A car that is already owned lists the parts of its upgrade instead of those for crafting it.
    for (const Garage::CraftingCost& cost : CarStateManager::IsVehicleBought(car.id)
                                                ? CarStateManager::GetVehicleUpgradePartsCosts(car.id)
                                                : CarStateManager::GetVehicleCraftPartsCosts(car.id)) {
        slots.push_back(made->Create(craftingPartSlotsParent));
        slots.back()->SetLayer(craftingPartSlotsParent->Layer(), true);
        slots.back()->Get<Garage::CraftingPartSlot>()->ShowCraftingCost(cost);
    }
}

void UIMissionReqNotMetPanel::ShowActions(const Garage::CraftingCarInfo& car) {
    using enum Shop::StorePanelToShow;
    bool canCraft = CarStateManager::IsVehicleCraftAffordable(car.id);
    craftGroup->Object().SetActive(canCraft);
    goToShopGroup->Object().SetActive(!canCraft);
    // The default selection has to follow the visible button, or it would point at the hidden one.
    Get<Nembrio::UI::DefaultSelection>()->first = canCraft ? craftGroup : goToShopGroup;
    // The message is set in this case too, since one from an earlier call would otherwise stay.
    if (canCraft) return goToShopMessage->SetTextDirectly("");

    Garage::CraftingCosts missing = CarStateManager::GetVehicleCraftInsufficientParts(car.id);
    // Missing parts decide the panel, whatever the cash. With 300 of 500 cash and all parts it is
    // Cash; with parts missing it is Parts if the shop has a required one, else Packs, and the
    // cash merely selects the text.
    storePanelToShow = missing.empty() ? Cash : CarStateManager::RequiredPartInShop(missing) ? Parts : Packs;
    goToShopMessage->SetText(missing.empty()               ? notEnoughtCash
                             : IsEnoughCurrencyForCar(car) ? notEnoughtParts
                                                           : notEnoughtPartsAndCash);
}

// The location is set before crafting, so that a purchase reported during it already carries it.
void UIMissionReqNotMetPanel::CraftVehicle() {
    Analytics::ExponeaReporterModule::Current().virtualCurrencyPurchaseData.location = "mission_panel";
    // On failure the window stays open and is filled again from the current state.
    if (!CarStateManager::CraftVehicle(displayedCarId)) {
        if (auto car = CarStateManager::GetCraftingCarInfo(displayedCarId))
            Analytics::ExponeaReporterModule::ReportRunOutOfMoney(car->Price().currencyId, displayedCarId);
        return Repopulate();
    }
    // The callback reads the mission and the car id when it runs, so a Populate before that would
    // change where it leads.
    Hide({this, [this] { mission ? GoOnToMission() : ChangeCarOnGameplay::SwapFor(displayedCarId); }},
         nullptr);
}

void UIMissionReqNotMetPanel::GoOnToMission() {
    Handle<UIMissionPanel> panel = Core::UI()->GetWindow<UIMissionPanel>();
    if (!panel) return;
    // The stored action comes before the choice of car: for a joint mission it moves the player
    // into the slot for which the car was crafted.
    Delegate<void()> choose = {this, [this, panel] {
                                   if (ActionAfterBuy) ActionAfterBuy();
                                   panel->SelectCarToPlay(displayedCarId);
                               }};
    // A visible panel gets the car at once, a hidden one through the callback of its Show.
    panel->IsVisible() ? choose() : panel->Show(choose, nullptr);
}

void UIMissionReqNotMetPanel::GoToTheShop() {
    Hide();
    if (auto map = Core::UI()->GetWindow<MapWindow>(); map && map->IsVisible()) map->Close();
    // Uses the panel that the last ShowActions stored, which is why that runs on every refresh
    // with a car.
    Shop::StoreUtils::ShowShopWithinMeans(storePanelToShow);
}

} // namespace Lotmark
