/*
 * Decides whether a part of a car is free, owned or affordable, and buys it. Ownership is not kept
 * in the part but in a flag of the data service, whose key is the car's id followed directly by
 * the part's. TryBuying takes the whole path: check, pay, set the flag, save, then report to
 * CarStateManager.
 */
#include "game/garage/customizing/CustomizePartInfo.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/cars/CarStateManager.h"

namespace Lotmark::Garage {

DESCRIBE(CustomizePartInfo) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(vehicleID).FIELD(typeS).FIELD(costs);
}

namespace {

auto BoughtFlagOf(const CustomizePartInfo& part) {
    return Core::Data()->GetProperty<bool>(part.vehicleID + part.id);
}

} // namespace

// An empty cost list counts as free too.
bool CustomizePartInfo::IsFree() const {
    return std::ranges::none_of(costs, [](const CraftingCost& cost) { return cost.currencyValue > 0; });
}

bool CustomizePartInfo::IsBought() const {
    return BoughtFlagOf(*this)->Value();
}

void CustomizePartInfo::CheckIfFree() {
    if (IsFree()) BoughtFlagOf(*this)->SetValue(true);
}

bool CustomizePartInfo::IsAffordable() const {
    CraftingCosts missing = Unaffordable(costs);
    if (missing.empty()) return true;

    if (std::ranges::count(missing, MiscConfigNode::Config()->DefaultCurrency, &CraftingCost::currencyId) > 0)
        CarStateManager::ShowPopupBuyCash();
    else
        CarStateManager::ShowPopupBuyMissing(missing);
    return false;
}

bool CustomizePartInfo::Buy() {
    if (!PayAll(costs)) return false;
    BoughtFlagOf(*this)->SetValue(true);
    Core::Data()->SaveAllImmediately();
    return true;
}

bool CustomizePartInfo::TryBuying() {
    // The order matters: IsAffordable may open a popup, which must not happen for a part already
    // bought.
    if (IsBought() || !IsAffordable() || !Buy()) return false;
    CarStateManager::OnCustomizationCrafted(*this);
    return true;
}

} // namespace Lotmark::Garage
