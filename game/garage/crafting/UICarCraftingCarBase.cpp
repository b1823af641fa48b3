/*
 * Shows the selected car's next costs in a row of slots and starts its crafting or upgrade. Events
 * from the garage's car list and car panels lead to SetSelectedCar, SetUpgradeSelectedCar or
 * HandleUpgradeStateChanged, which refill the slots, switch their area on or off, or do both. The
 * selection is a static id, so the static craft and upgrade calls work on the same car as the
 * windows. CarStateManager supplies costs and ownership and carries out the purchase.
 */
#include "game/garage/crafting/UICarCraftingCarBase.h"

#include "engine/ui/Layout.h"
#include "framework/core/logging/Log.h"
#include "game/common/Moment.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/garage/crafting/CraftingCarPanel.h"
#include "game/garage/crafting/widgets/CraftingPartSlot.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/GarageCarUI.h"
#include "game/progression/crates/shelf/MissingPartsCrate.h"

namespace Lotmark::Garage {

using namespace engine;
using Nembrio::Log;

DESCRIBE(UICarCraftingCarBase) {
    c.Base<Nembrio::UI::StandardWindow>();
    c.FIELD(carPanel).FIELD(craftingPartSlotsParent).FIELD(craftingPartSlots).FIELD(missingPartsCrate);
}

namespace {

bool WaitsToBeCrafted(const Ref<CraftingCarInfo>& car) {
    return car && CarStateManager::IsVehicleForSale(car->id);
}

Ref<CraftingCarInfo> CarOnShow() {
    return CarStateManager::GetCraftingCarInfo(GarageModule::Config()->CurrentGarageObjectType());
}

} // namespace

void UICarCraftingCarBase::OnCreated() {
    StandardWindow::OnCreated();
    // The cast picks the overload without arguments, as the name alone would be ambiguous.
    GarageCarList::OnCarChanged.Add(
        this, static_cast<void (UICarCraftingCarBase::*)()>(&UICarCraftingCarBase::SetSelectedCar));
    GarageCarList::OnCarUpgraded.Add(this, &UICarCraftingCarBase::SetUpgradeSelectedCar);
    GarageCarList::OnStoreExit.Add(this, &UICarCraftingCarBase::SetUpgradeSelectedCar);
    GarageCarUI::OnUpgradeStateChanged.Add(this, &UICarCraftingCarBase::HandleUpgradeStateChanged);
}

void UICarCraftingCarBase::OnWillShow() {
    StandardWindow::OnWillShow();
    // In upgrade mode the earlier choice stays; otherwise each showing goes back to the garage's
    // car.
    if (!CraftingCarPanel::upgradeMode()) SetSelectedCar();
}

// Looks the car up by id at every call instead of holding on to its entry. The result may be null,
// so callers check it.
Ref<CraftingCarInfo> UICarCraftingCarBase::SelectedCar() {
    return selectedCarId.empty() ? CarOnShow() : CarStateManager::GetCraftingCarInfo(selectedCarId);
}

void UICarCraftingCarBase::SetSelectedCar(const Ref<CraftingCarInfo>& car) {
    // Stored before anything else, because RefreshCraftingSlots asks SelectedCar() which car it is
    // dealing with.
    selectedCarId = car ? car->id : "";
    if (carPanel) carPanel->Object().SetActive(bool(car));
    if (!car) return RefreshCraftingSlots(false);
    RegisterCraftingCarSlots(*car);
    RefreshCraftingSlots(WaitsToBeCrafted(car));
    if (carPanel) carPanel->SetCar(car);
}

void UICarCraftingCarBase::SetSelectedCar() {
    SetSelectedCar(CarOnShow());
}

void UICarCraftingCarBase::SetUpgradeSelectedCar() {
    RegisterCraftingCarSlotsForSelectedCar();
    RefreshCraftingSlots(WaitsToBeCrafted(SelectedCar()));
    if (carPanel) carPanel->RefreshUpgradeMode();
}

// Every panel that floats over a car says "closed" whenever it is redrawn. That must not take away the slots
// that this window shows of its own accord.
void UICarCraftingCarBase::HandleUpgradeStateChanged(bool isOpen) {
    RefreshCraftingSlots(isOpen || CraftingCarPanel::upgradeMode() || WaitsToBeCrafted(SelectedCar()));
}

// A car at its maximum level keeps the area hidden even when state is true, as there is no next
// step to pay for.
void UICarCraftingCarBase::RefreshCraftingSlots(bool state) {
    FindSlots();
    Ref<CraftingCarInfo> car = SelectedCar();
    Handle<SceneObject> area = craftingPartSlotsParent->Parent();
    // When the slots' parent sits directly under this window, hiding the area would hide the whole
    // window, so the slots' parent is switched instead.
    if (area.Get() == &Object()) area = craftingPartSlotsParent;
    area->SetActive(state && !(car && CarStateManager::IsVehicleMaxUpgraded(car->id)));
}

// Fills in what the scene left unset, and does nothing once both the parent and the list are
// there. Methods that touch either call it first.
void UICarCraftingCarBase::FindSlots() {
    if (!craftingPartSlotsParent) craftingPartSlotsParent = Object().FindBelow("CraftingPartSlots");
    if (!craftingPartSlotsParent) {
        craftingPartSlotsParent = Object().CreateChild("CraftingPartSlots");
        craftingPartSlotsParent->Add<HorizontalLayout>();
    }
    if (craftingPartSlots.empty())
        craftingPartSlots = craftingPartSlotsParent->GetAllBelow<CraftingPartSlot>(true);
}

void UICarCraftingCarBase::RegisterCraftingCarSlots(const CraftingCarInfo& car) {
    FindSlots();
    // Cleared before the check for rented cars, so that such a car leaves no slots of the previous
    // one in use.
    slots.clear();
    if (GarageUtils::IsCarForRent(car.id)) return RefreshCraftingSlots(false);
    // The crate gets a callback that runs this registration again for the selected car, which
    // reads the costs afresh.
    if (missingPartsCrate)
        missingPartsCrate->SetCrate(car.id,
                                    {this, &UICarCraftingCarBase::RegisterCraftingCarSlotsForSelectedCar},
                                    Moment::IsLesson());

    // A bought car shows the parts for its next upgrade, any other the parts for crafting it.
    CraftingCosts costs = CarStateManager::IsVehicleBought(car.id)
                              ? CarStateManager::GetVehicleUpgradePartsCosts(car.id)
                              : CarStateManager::GetVehicleCraftPartsCosts(car.id);
    for (const Handle<CraftingPartSlot>& slot : craftingPartSlots) {
        // The number of slots filled so far is also the index of the next cost. With three costs
        // and five slots, the first three take costs 0, 1 and 2, and the last two are switched
        // off.
        bool isNeeded = slots.size() < costs.size();
        slot->Object().SetActive(isNeeded);
        if (!isNeeded) continue;
        slot->ShowCraftingCost(costs[slots.size()]);
        slots.push_back(slot);
    }
}

void UICarCraftingCarBase::RegisterCraftingCarSlotsForSelectedCar() {
    if (Ref<CraftingCarInfo> car = SelectedCar()) RegisterCraftingCarSlots(*car);
}

void UICarCraftingCarBase::ClearSlots() {
    // Each slot leaves craftingPartSlots before its object is destroyed, so that a later
    // registration does not reach a dead one. Once that list is empty, FindSlots searches the
    // scene again.
    for (const Handle<CraftingPartSlot>& slot : std::exchange(slots, {})) {
        std::erase(craftingPartSlots, slot);
        slot->Object().Destroy();
    }
}

bool UICarCraftingCarBase::CraftVehicle() {
    Ref<CraftingCarInfo> car = SelectedCar();
    if (!car) return false;
    // Only a car that is still for sale and can't be afforded goes on to the popup. In all other
    // cases the result is that of CarStateManager.
    if (!WaitsToBeCrafted(car) || CarStateManager::IsVehicleCraftAffordable(car->id)) {
        GarageUtils::SavePurchaseSourceForExponea("UICarCraftingCarBase");
        return CarStateManager::CraftVehicle(car->vehicle);
    }
    Analytics::ExponeaReporterModule::ReportRunOutOfMoney(car->Price().currencyId, car->id);
    Log::InfoFormat("Vehicle: {0} -can't afford", car->vehicle);
    ShowNotEnoughCurrencyPopup(false);
    return false;
}

bool UICarCraftingCarBase::UpgradeVehicle() {
    Ref<CraftingCarInfo> car = SelectedCar();
    if (!car) return false;
    // This refusal is only logged; the popup is kept for a lack of means.
    if (!CarStateManager::IsVehicleBought(car->id) || CarStateManager::IsVehicleMaxUpgraded(car->id)) {
        Log::InfoFormat("Vehicle: {0} is not bought,  or fully upgraded, cannot upgrade", car->vehicle);
        return false;
    }
    if (CarStateManager::IsVehicleUpgradeAffordable(car->id))
        return CarStateManager::UpgradeVehicle(car->vehicle);
    Log::InfoFormat("Vehicle: {0} -can't afford upgrade", car->vehicle);
    ShowNotEnoughCurrencyPopup(true);
    return false;
}

void UICarCraftingCarBase::ShowNotEnoughCurrencyPopup(bool upgrade) {
    Ref<CraftingCarInfo> car = SelectedCar();
    if (!car) return;
    CraftingCosts missing = upgrade ? CarStateManager::GetVehicleUpgradeInsufficientParts(car->id)
                                    : CarStateManager::GetVehicleCraftInsufficientParts(car->id);
    // The price currency is taken out, leaving just parts. If a gearbox and cash are both short,
    // the popup offers the gearbox; if only the price currency is short, the list ends up empty
    // and the cash popup opens.
    std::erase_if(missing,
                  [&](const CraftingCost& cost) { return cost.currencyId == car->Price().currencyId; });
    if (missing.empty())
        CarStateManager::ShowPopupBuyCash();
    else
        CarStateManager::ShowPopupBuyMissing(missing);
}

} // namespace Lotmark::Garage
