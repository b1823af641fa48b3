#pragma once

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "game/garage/crafting/UpgradeValues.h"

#include <optional>

namespace Kordyn {
class InstalledParts;
}

namespace Lotmark {
class VehicleInfo;
}

namespace Lotmark::Garage {

class CraftingCarInfo;
class CustomizePartInfo;

// The economy of cars: which the player owns, how far each is upgraded, what the next step costs and what
// they earn. It keeps nothing itself: the store knows what is owned, and the level is a player's property.
//
// A vehicle without a crafting entry has level 0, no costs and zero values, and cannot be crafted.
class CarStateManager {
public:
    using Id = const std::string&;       // of a vehicle
    static constexpr int nextLevel = -1; // in place of a level: the one after the car's present one
    static constexpr const char* noUpgradeString = "noUpgrade";
    static constexpr const char* starsPrefix = "_Stars"; // follows the id in the key of the level
    static constexpr const char* popupPackMessage = "CargoCrate";

    // The vehicles of the app scenario that have a crafting entry. Look-ups give none for any other.
    static std::vector<engine::Ref<VehicleInfo>> Vehicles();
    static engine::Ref<VehicleInfo> GetVehicleInfo(Id vehicleId);
    static engine::Ref<CraftingCarInfo> GetCraftingCarInfo(Id vehicleId);
    static std::vector<std::string> GetAvailablePartsIDs(Id vehicleId); // for customising
    static std::vector<engine::Ref<CustomizePartInfo>> GetAvailablePartsInfos(Id vehicleId);
    static bool IsPartAvailableForVehicle(Id vehicleId, std::string_view partId);

    static bool IsVehicleBought(Id vehicleId);
    static bool
    IsVehicleForSale(Id vehicleId); // not his yet, and a patch has taken out neither its price nor its parts
    static int GetCraftedVehiclesNumber();
    static int CraftedCarsTotalCount() { return GetCraftedVehiclesNumber(); }
    static int CraftedCustomizationsTotalCount();       // without those that cost nothing
    static std::string GetCarIDFromBuyOrder(int index); // empty outside the list
    static std::string GetBestCarToUpgrade();           // the last of the buy order that can be; or empty

    // Levels.
    static int GetVehicleUpgradeNumber(Id vehicleId); // from 0 to its maximum, whatever the save says
    static bool IsVehicleMaxUpgraded(Id vehicleId);
    static int CountCarsMaxUpgraded(); // but for rentals
    static bool IsAnyCarMaxUpgraded();
    static bool IsAllCarsMaxUpgraded(); // but for rentals
    static int TotalUpgradesCount();
    // Those of its level; none for a car as it was built.
    static engine::Ref<Kordyn::InstalledParts> GetInstalledParts(Id vehicleId);

    // The figures that the garage shows.
    static UpgradeValues GetVehicleBaseValues(Id vehicleId);
    static UpgradeValues GetVehicleCurrentUpgradesValues(Id vehicleId);
    static UpgradeValues GetVehicleValuesSummary(Id vehicleId, int level);
    static UpgradeValues GetVehicleMaxValues(Id vehicleId);
    static UpgradeValues GetVehicleValuesSummaryOnNextUpgrade(Id vehicleId);
    static UpgradeValues GetVehicleValuesDifferenceAfterNextUpgrade(Id vehicleId);

    // For each idle interval, in the default currency.
    static int GetVehicleIdleIncome(Id vehicleId); // once it is at its maximum
    static int GetSummaryIdleIncome();

    // Costs. A level beyond the maximum has no parts and an empty currency cost, which is never affordable.
    static CraftingCosts GetVehicleUpgradePartsCosts(Id vehicleId, int level = nextLevel);
    static CraftingCost GetVehicleUpgradeCurrencyCost(Id vehicleId, int level = nextLevel);
    static CraftingCosts GetVehicleUpgradeAllCurrencyCosts(Id vehicleId, int level = nextLevel);
    static bool IsVehicleUpgradeAffordable(Id vehicleId, int level = nextLevel);
    static CraftingCosts GetVehicleUpgradeInsufficientParts(Id vehicleId);
    static CraftingCosts GetVehicleCraftPartsCosts(Id vehicleId);
    static std::optional<CraftingCost> GetVehicleCraftCurrencyCost(Id vehicleId); // as its entry records it
    static CraftingCosts GetVehicleCraftAllCurrencyCosts(Id vehicleId);           // the store's price is last
    static bool IsVehicleCraftAffordable(Id vehicleId);
    static CraftingCosts GetVehicleCraftInsufficientParts(Id vehicleId);
    static std::optional<CraftingCost> RequiredPartInShop(const CraftingCosts& costs); // the first for sale

    // Each pays all and is saved in this frame, or changes nothing.
    static bool CraftVehicle(Id vehicleId);
    static bool UpgradeVehicle(Id vehicleId);
    // For testers, without paying. The means for the upgrade must be there all the same.
    static bool CraftVehicleDebug(Id vehicleId);
    static bool UpgradeVehicleDebug(Id vehicleId);

    // These name a missing part, and lead to where the shop has it.
    static void ShowPopupBuyPacks(const CraftingCost& cost);
    static void ShowPopupBuyParts(const CraftingCost& cost);
    static void ShowPopupBuyMissing(const CraftingCosts& parts); // one of both, with all these
    static void ShowPopupBuyCash();
    static void GoToTheShop();

    inline static engine::Event<> VehicleUpgraded;
    inline static engine::Event<const engine::Ref<VehicleInfo>&> VehicleInfoUpgraded; // only when paid
    inline static engine::Event<> VehicleMaxUpgraded;
    inline static engine::Event<const engine::Ref<VehicleInfo>&> VehicleInfoCrafted;
    inline static engine::Event<const CustomizePartInfo&> CustomizationCrafted;
    static void OnCustomizationCrafted(const CustomizePartInfo& part) { CustomizationCrafted.Raise(part); }
};

} // namespace Lotmark::Garage
