/*
 * Answers what the cars cost, which parts and levels they have and what they earn, and carries out
 * crafting and upgrading. Ownership is asked of the store, the level is loaded from
 * PropertyManager, and prices and values come from the config nodes. A paid change checks the
 * costs first, then pays, then records the result, raises its events and saves at once. The popups
 * at the end lead a player who lacks something to the matching panel of the shop.
 */
#include "game/garage/cars/CarStateManager.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/Translation.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/garage/crafting/CarsBuyOrderConfigNode.h"
#include "game/garage/crafting/CraftingCarsInfo.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"
#include "game/garage/crafting/UpgradesConfigNode.h"
#include "game/garage/crafting/VehicleUpgradesConfigNode.h"
#include "game/garage/customizing/CustomizeConfigNode.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/store/StoreOfferedItems.h"
#include "game/store/UIStoreWindow.h"
#include "game/ui/windows/UIPopup.h"
#include "game/ui/windows/UIWindowsManager.h"

#include <ranges>

namespace Lotmark::Garage {

using namespace engine;
using Nembrio::Log;

namespace {

constexpr int levelOfMaxValues = 14;

// A car for rent may stand in the crafting catalogue and still cannot be crafted, so both
// conditions are needed.
bool CanBeCrafted(const std::string& vehicleId) {
    return CraftingCarsInfo::ContainsItem(vehicleId) && !GarageUtils::IsCarForRent(vehicleId);
}

// The Refuse helpers return true when the caller has to stop, and log the reason themselves.
bool RefuseBought(const std::string& vehicleId) {
    if (!CarStateManager::IsVehicleBought(vehicleId)) return false;
    Log::InfoFormat("Vehicle: {0} is already bought", vehicleId);
    return true;
}

bool RefuseUnbought(const std::string& vehicleId) {
    if (CarStateManager::IsVehicleBought(vehicleId)) return false;
    Log::InfoFormat("Vehicle: {0} is not bought, cannot upgrade", vehicleId);
    return true;
}

bool RefuseUnaffordableUpgrade(const std::string& vehicleId) {
    if (CarStateManager::IsVehicleUpgradeAffordable(vehicleId)) return false;
    Log::Info("CarStateManager.UpgradeVehicle, cannot afford upgrade:");
    return true;
}

// The cause is kept in the current reporter and not passed along with a payment, so callers set it
// before they pay.
void SetCauseOfPurchase(const char* cause) {
    Analytics::ExponeaReporterModule::Current().virtualCurrencyPurchaseData.cause = cause;
}

// The save comes after the event, so that what the listeners change in the saved data is written
// too.
void FinishCrafting(const std::string& vehicleId) {
    CarStateManager::VehicleInfoCrafted.Raise(CarStateManager::GetVehicleInfo(vehicleId));
    Core::Data()->SaveAllImmediately();
}

// Goes one step up from the clamped level. The parts of level n lie at index n - 1, so going from
// 2 to 3 saves partsToInstall[2]. When the config has fewer sets than levels, the level still
// rises but no parts are saved.
void RaiseLevel(const std::string& vehicleId, bool wasPaid) {
    int level = CarStateManager::GetVehicleUpgradeNumber(vehicleId) + 1;
    Ref<VehicleUpgradesConfigNode> config = VehicleUpgradesConfigNode::Read();
    const VehicleUpgradeItem* item = config->GetVehicleToUpgrade(vehicleId);
    if (item && level <= std::ssize(item->partsToInstall)) item->partsToInstall[level - 1]->Save(vehicleId);
    PropertyManager::Save(vehicleId + CarStateManager::starsPrefix, level);
    // GetSummaryIdleIncome counts a car only once its stored level is the highest, so the level
    // has to be saved before any total is made.
    PlayerProfileManager::UpdateIdleIncomeTotal();

    // The first event comes with every upgrade, the second only with a paid one. The third relies
    // on the level saved above, so it already comes with the step that reaches the maximum.
    CarStateManager::VehicleUpgraded.Raise();
    if (wasPaid) CarStateManager::VehicleInfoUpgraded.Raise(CarStateManager::GetVehicleInfo(vehicleId));
    if (CarStateManager::IsVehicleMaxUpgraded(vehicleId)) CarStateManager::VehicleMaxUpgraded.Raise();
    Core::Data()->SaveAllImmediately();
}

// The tab is chosen only when the player goes: after "Cancel" the shop opens as usual.
void ShowPopupThatLeadsTo(const std::string& popup, Shop::StorePanelToShow panel) {
    // The panel is captured by value, as the lambda may run after this function has returned.
    UIPopup::Show(popup, true, [panel] {
        if (Handle<Shop::UIStoreWindow> shop = Core::UI()->GetWindow<Shop::UIStoreWindow>())
            shop->PanelToShow = panel;
        CarStateManager::GoToTheShop();
    });
}

// A currency that the store does not know is named by its raw id, so the message never lacks a
// name for the part.
std::string NameOf(const CraftingCost& part) {
    auto currency = Core::Store()->GetCurrency(part.currencyId);
    return currency ? Core::Localization()->GetString(currency->CurrencyNameLocaleKey()) : part.currencyId;
}

} // namespace

std::vector<Ref<VehicleInfo>> CarStateManager::Vehicles() {
    return CraftingCarsInfo::CrossCheckWithCrafting(VehiclesInfo::GetAllItems());
}

// Gives null for a car outside the crafting catalogue, even if VehiclesInfo has it, so callers
// must check the result.
Ref<VehicleInfo> CarStateManager::GetVehicleInfo(Id vehicleId) {
    return CraftingCarsInfo::ContainsItem(vehicleId) ? VehiclesInfo::GetItem(vehicleId) : nullptr;
}

Ref<CraftingCarInfo> CarStateManager::GetCraftingCarInfo(Id vehicleId) {
    return CraftingCarsInfo::GetItem(vehicleId);
}

// An unknown car gives an empty list, and IsPartAvailableForVehicle is therefore false for each of
// its parts.
std::vector<std::string> CarStateManager::GetAvailablePartsIDs(Id vehicleId) {
    Ref<VehicleInfo> vehicle = GetVehicleInfo(vehicleId);
    return vehicle ? vehicle->availableParts : std::vector<std::string>();
}

std::vector<Ref<CustomizePartInfo>> CarStateManager::GetAvailablePartsInfos(Id vehicleId) {
    return CustomizeConfigNode::GetAvailableVehiclesParts(vehicleId);
}

bool CarStateManager::IsPartAvailableForVehicle(Id vehicleId, std::string_view partId) {
    return std::ranges::count(GetAvailablePartsIDs(vehicleId), partId) > 0;
}

bool CarStateManager::IsVehicleBought(Id vehicleId) {
    std::string storeKey = VehiclesInfoConfigNode::GetVehicleStoreKey(vehicleId);
    if (!storeKey.empty()) return Core::Store()->IsItemPurchased(storeKey);
    Log::InfoFormat(
        "CarStateManager.IsVehicleBought: Cannot find store key for vehicle with id: {0}, returning false.",
        vehicleId);
    return false;
}

// A price of 0 still counts as for sale, while a negative one does not. A bought car is ruled out
// before its price is asked for.
bool CarStateManager::IsVehicleForSale(Id vehicleId) {
    return !IsVehicleBought(vehicleId) && CanBeCrafted(vehicleId) &&
           Core::Store()->GetItemCurrencyCost(VehiclesInfo::GetVehicleStoreKey(vehicleId)) >= 0;
}

int CarStateManager::GetCraftedVehiclesNumber() {
    return int(std::ranges::count_if(Vehicles(), [](const auto& car) { return IsVehicleBought(car->id); }));
}

// Free parts do not count, even when they report themselves as bought. Without the config the
// count is 0.
int CarStateManager::CraftedCustomizationsTotalCount() {
    Ref<CustomizeConfigNode> config = ReadCatalogueNode<CustomizeConfigNode>();
    if (!config) return 0;
    return int(std::ranges::count_if(config->items,
                                     [](const auto& part) { return !part->IsFree() && part->IsBought(); }));
}

// An index outside the order gives an empty id instead of failing. With five cars, 0 to 4 are
// valid, and -1 and 5 are not.
std::string CarStateManager::GetCarIDFromBuyOrder(int index) {
    Ref<CarsBuyOrderConfigNode> config = CarsBuyOrderConfigNode::Read();
    return index >= 0 && index < std::ssize(config->carOrder) ? config->carOrder[index] : "";
}

// Goes through the buy order from its end, so the latest bought car with upgrades left wins. With
// the order A, B, C, where A and B are bought and neither is at its maximum, the answer is B. It
// is empty when no car qualifies.
std::string CarStateManager::GetBestCarToUpgrade() {
    Ref<CarsBuyOrderConfigNode> config = CarsBuyOrderConfigNode::Read();
    for (const std::string& id : config->carOrder | std::views::reverse) {
        if (IsVehicleBought(id) && !IsVehicleMaxUpgraded(id)) return id;
    }
    return "";
}

// Holds the stored number between 0 and the car's maximum without changing what is stored: 7 saved
// with a maximum of 5 reads as 5. The lower bound is applied last, so the result is never
// negative. An unknown car has level 0.
int CarStateManager::GetVehicleUpgradeNumber(Id vehicleId) {
    Ref<CraftingCarInfo> car = GetCraftingCarInfo(vehicleId);
    if (!car) return 0;
    return std::max(0, std::min(PropertyManager::Load<int>(vehicleId + starsPrefix), car->maxUpgrades));
}

// False for a car outside the catalogue. A car with a maximum of 0 is at its maximum from the
// start, since 0 >= 0.
bool CarStateManager::IsVehicleMaxUpgraded(Id vehicleId) {
    Ref<CraftingCarInfo> car = GetCraftingCarInfo(vehicleId);
    return car && GetVehicleUpgradeNumber(vehicleId) >= car->maxUpgrades;
}

int CarStateManager::CountCarsMaxUpgraded() {
    return int(std::ranges::count_if(
        Vehicles(), [](const auto& car) { return CanBeCrafted(car->id) && IsVehicleMaxUpgraded(car->id); }));
}

bool CarStateManager::IsAnyCarMaxUpgraded() {
    return std::ranges::any_of(Vehicles(), [](const auto& car) { return IsVehicleMaxUpgraded(car->id); });
}

// Cars that cannot be crafted are passed over, so a car for rent does not keep this false. With no
// cars at all the answer is true.
bool CarStateManager::IsAllCarsMaxUpgraded() {
    return std::ranges::all_of(
        Vehicles(), [](const auto& car) { return !CanBeCrafted(car->id) || IsVehicleMaxUpgraded(car->id); });
}

int CarStateManager::TotalUpgradesCount() {
    int total = 0;
    for (const Ref<VehicleInfo>& car : Vehicles()) total += GetVehicleUpgradeNumber(car->id);
    return total;
}

// Finds the set of parts that belongs to the car's level, with level n at index n - 1. A level
// above the number of sets falls back on the last set: level 6 with 4 sets gives index 3. Null
// means an unknown car, one without upgrades, or one still at level 0, so callers must check.
Ref<Kordyn::InstalledParts> CarStateManager::GetInstalledParts(Id vehicleId) {
    if (!GetCraftingCarInfo(vehicleId)) return nullptr;
    Ref<VehicleUpgradesConfigNode> config = VehicleUpgradesConfigNode::Read();
    const VehicleUpgradeItem* item = config->GetVehicleToUpgrade(vehicleId);
    if (!item) {
        Log::WarningFormat("Vehicle '{0}' has no upgrades", vehicleId);
        return nullptr;
    }
    int level = GetVehicleUpgradeNumber(vehicleId), sets = int(item->partsToInstall.size());
    // Has to come before the index is formed, which would be -1 if either number were 0.
    if (level == 0 || sets == 0) return nullptr;
    if (level > sets)
        Log::WarningFormat("Vehicle '{0}' has missing parts! Upgrade level = {1}", vehicleId, level);
    return item->partsToInstall[std::min(level, sets) - 1];
}

UpgradeValues CarStateManager::GetVehicleBaseValues(Id vehicleId) {
    Ref<CraftingCarInfo> car = GetCraftingCarInfo(vehicleId);
    return car ? car->baseUpgradeValues : UpgradeValues();
}

UpgradeValues CarStateManager::GetVehicleCurrentUpgradesValues(Id vehicleId) {
    return GetVehicleValuesSummary(vehicleId, GetVehicleUpgradeNumber(vehicleId));
}

UpgradeValues CarStateManager::GetVehicleValuesSummary(Id vehicleId, int level) {
    return UpgradesConfigNode::Read()->GetUpgradeValuesSummary(vehicleId, level);
}

// For a car for rent the current values count as its highest. Any other car is read at
// levelOfMaxValues, whatever its own maxUpgrades says.
UpgradeValues CarStateManager::GetVehicleMaxValues(Id vehicleId) {
    return GarageUtils::IsCarForRent(vehicleId) ? GetVehicleCurrentUpgradesValues(vehicleId)
                                                : GetVehicleValuesSummary(vehicleId, levelOfMaxValues);
}

UpgradeValues CarStateManager::GetVehicleValuesSummaryOnNextUpgrade(Id vehicleId) {
    // Being at the maximum only adds a log line here. The same nextLevel is passed on either way,
    // and UpgradesConfigNode decides which values it stands for.
    if (IsVehicleMaxUpgraded(vehicleId))
        Log::InfoFormat("CarStateManager.GetVehicleValuesSummaryOnNextUpgrade: vehicle: {0} is already "
                        "upgraded do maximum, returning current vehicle values.",
                        vehicleId);
    return GetVehicleValuesSummary(vehicleId, nextLevel);
}

UpgradeValues CarStateManager::GetVehicleValuesDifferenceAfterNextUpgrade(Id vehicleId) {
    return UpgradesConfigNode::Read()->GetUpgradeValuesDifference(vehicleId, nextLevel);
}

int CarStateManager::GetVehicleIdleIncome(Id vehicleId) {
    return UpgradesConfigNode::Read()->GetCarIdleBonus(vehicleId);
}

// A car adds its income only when fully upgraded. With a base of 10 and two cars worth 5 and 7, of
// which only the first is at its maximum, the total is 15.
int CarStateManager::GetSummaryIdleIncome() {
    int total = MiscConfigNode::GetBaseIdleIncome();
    for (const Ref<VehicleInfo>& car : Vehicles()) {
        if (IsVehicleMaxUpgraded(car->id)) total += GetVehicleIdleIncome(car->id);
    }
    return total;
}

CraftingCosts CarStateManager::GetVehicleUpgradePartsCosts(Id vehicleId, int level) {
    return UpgradesConfigNode::Read()->GetUpgradePartsCosts(vehicleId, level);
}

CraftingCost CarStateManager::GetVehicleUpgradeCurrencyCost(Id vehicleId, int level) {
    return UpgradesConfigNode::Read()->GetUpgradeCurrencyCost(vehicleId, level);
}

// The parts come first and the currency cost is the last entry. UpgradeVehicle pays this whole
// list, so a cost left out here would not be charged.
CraftingCosts CarStateManager::GetVehicleUpgradeAllCurrencyCosts(Id vehicleId, int level) {
    CraftingCosts costs = GetVehicleUpgradePartsCosts(vehicleId, level);
    costs.push_back(GetVehicleUpgradeCurrencyCost(vehicleId, level));
    return costs;
}

bool CarStateManager::IsVehicleUpgradeAffordable(Id vehicleId, int level) {
    return AreAffordable(GetVehicleUpgradeAllCurrencyCosts(vehicleId, level));
}

// Looks only at the parts and not at the currency cost, so an empty result does not mean that the
// upgrade can be paid for.
CraftingCosts CarStateManager::GetVehicleUpgradeInsufficientParts(Id vehicleId) {
    return Unaffordable(GetVehicleUpgradePartsCosts(vehicleId));
}

CraftingCosts CarStateManager::GetVehicleCraftPartsCosts(Id vehicleId) {
    Ref<CraftingCarInfo> car = GetCraftingCarInfo(vehicleId);
    return car ? car->craftingData.costs : CraftingCosts();
}

// There is no value for an unknown car, nor for one whose price names no currency, so callers must
// check before they read it.
std::optional<CraftingCost> CarStateManager::GetVehicleCraftCurrencyCost(Id vehicleId) {
    Ref<CraftingCarInfo> car = GetCraftingCarInfo(vehicleId);
    if (!car || car->price.currencyId.empty()) return std::nullopt;
    return CraftingCost(car->price);
}

CraftingCosts CarStateManager::GetVehicleCraftAllCurrencyCosts(Id vehicleId) {
    CraftingCosts costs = GetVehicleCraftPartsCosts(vehicleId);
    if (Ref<CraftingCarInfo> car = GetCraftingCarInfo(vehicleId)) costs.emplace_back(car->Price());
    return costs;
}

// A car outside the catalogue has an empty cost list, in which nothing could be too dear, so
// CanBeCrafted has to rule it out first.
bool CarStateManager::IsVehicleCraftAffordable(Id vehicleId) {
    return CanBeCrafted(vehicleId) && AreAffordable(GetVehicleCraftAllCurrencyCosts(vehicleId));
}

CraftingCosts CarStateManager::GetVehicleCraftInsufficientParts(Id vehicleId) {
    return Unaffordable(GetVehicleCraftPartsCosts(vehicleId));
}

// Gives the first entry of `costs` that some offer sells and that can be had now. The order of
// `costs` decides, not that of the offers: if the second and third are both offered, the second is
// returned.
std::optional<CraftingCost> CarStateManager::RequiredPartInShop(const CraftingCosts& costs) {
    const auto offers = Shop::StoreOfferedItems::GetPartsOffers();
    auto isOffered = [&](const CraftingCost& cost) {
        return std::ranges::any_of(offers, [&](const auto& offer) {
            return As<Shop::OfferedPart>(offer)->partCurrency == cost.currencyId && offer->CanBeHad();
        });
    };
    const auto found = std::ranges::find_if(costs, isOffered);
    return found == costs.end() ? std::nullopt : std::optional(*found);
}

// Pays in two steps: the parts through PayAll, then the price through the store, whose purchase is
// also what makes IsVehicleBought true. The parts are kept in a variable so that exactly the same
// list can be given back.
bool CarStateManager::CraftVehicle(Id vehicleId) {
    SetCauseOfPurchase("craft_vehicle");
    if (RefuseBought(vehicleId)) return false;
    CraftingCosts parts = GetVehicleCraftPartsCosts(vehicleId);
    // The check covers parts and price together before anything is taken, while PayAll takes only
    // the parts.
    if (!IsVehicleCraftAffordable(vehicleId) || !PayAll(parts)) {
        Log::InfoFormat("CarStateManager.CraftVehicle, cannot afford vehicle: {0}, returning false",
                        vehicleId);
        return false;
    }
    if (!Core::Store()->TryItemPurchaseForCurrency(VehiclesInfo::GetVehicleStoreKey(vehicleId),
                                                   MiscConfigNode::Config()->DefaultCurrency)) {
        // The parts are already paid for at this point, so without this a purchase that the store
        // turns down would cost the player his parts.
        ReturnAll(parts);
        return false;
    }
    FinishCrafting(vehicleId);
    SetCauseOfPurchase(Analytics::defaultString);
    return true;
}

// Unlocks the car in the store without taking parts or price, but raises the same event and saves
// as a paid craft does.
bool CarStateManager::CraftVehicleDebug(Id vehicleId) {
    if (RefuseBought(vehicleId) || !CanBeCrafted(vehicleId)) return false;
    Core::Store()->UnlockStoreItem(VehiclesInfo::GetVehicleStoreKey(vehicleId));
    FinishCrafting(vehicleId);
    return true;
}

bool CarStateManager::UpgradeVehicle(Id vehicleId) {
    SetCauseOfPurchase("upgrade_vehicle");
    if (RefuseUnbought(vehicleId) || RefuseUnaffordableUpgrade(vehicleId)) return false;
    // Parts and currency go in one payment, unlike in CraftVehicle, so there is no second step
    // that would call for a return. The level rises only after it succeeds.
    if (!PayAll(GetVehicleUpgradeAllCurrencyCosts(vehicleId))) return false;
    RaiseLevel(vehicleId, true);
    SetCauseOfPurchase(Analytics::defaultString);
    return true;
}

// The costs must be affordable here too, but nothing is paid. Passing false keeps
// VehicleInfoUpgraded from being raised, while the level, the parts and the save are handled as in
// a paid upgrade.
bool CarStateManager::UpgradeVehicleDebug(Id vehicleId) {
    RefuseUnbought(vehicleId); // only for the log
    if (RefuseUnaffordableUpgrade(vehicleId)) return false;
    RaiseLevel(vehicleId, false);
    return true;
}

void CarStateManager::ShowPopupBuyPacks(const CraftingCost& cost) {
    ShowPopupThatLeadsTo("CarNotAffordablePacks", Shop::StorePanelToShow::Packs);
    UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), Core::Localization()->GetString(popupPackMessage),
                               NameOf(cost));
}

void CarStateManager::ShowPopupBuyParts(const CraftingCost& cost) {
    ShowPopupThatLeadsTo("CarNotAffordableParts", Shop::StorePanelToShow::Parts);
    UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), NameOf(cost));
    // Without an icon for the part the popup's image is left as it is.
    if (Ref<Sprite> icon = CraftingPartTypeConfigNode::GetIcon(cost.currencyId))
        UIPopup::Image().SetSprite(icon);
}

// Opens the popup for a single part and then replaces its message with one that names all that are
// missing. If A and B are missing and only B is offered, the popup leads to the parts panel with
// the icon of B and names both. If neither is offered, it leads to the packs. The list must not be
// empty, as its front is read in that case.
void CarStateManager::ShowPopupBuyMissing(const CraftingCosts& parts) {
    std::vector<std::string> names;
    for (const CraftingCost& part : parts) names.push_back(NameOf(part));
    if (std::optional<CraftingCost> offered = RequiredPartInShop(parts)) {
        ShowPopupBuyParts(*offered);
        UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), Nembrio::Localization::Listed(names));
    } else {
        ShowPopupBuyPacks(parts.front());
        UIPopup::Message().SetText(UIPopup::MessageLocaleKey(),
                                   Core::Localization()->GetString(popupPackMessage),
                                   Nembrio::Localization::Listed(names));
    }
}

void CarStateManager::ShowPopupBuyCash() {
    ShowPopupThatLeadsTo("CarNotAffordableCash", Shop::StorePanelToShow::Cash);
}

// The popup has closed itself by now.
void CarStateManager::GoToTheShop() {
    UIWindowsManager::ShowWindow<Shop::UIStoreWindow>();
}

} // namespace Lotmark::Garage
