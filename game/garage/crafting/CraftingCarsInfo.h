#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/crafting/CraftingCarInfo.h"

namespace Lotmark::Garage {

// The cars that can be crafted, as they are configured.
class CraftingCarsConfigNode : public ItemsConfigNode<CraftingCarInfo> {
    DESCRIBED(CraftingCarsConfigNode)

public:
    static constexpr std::string_view configKey = "CraftingCarConfig";
    static constexpr std::size_t numberOfColumns = 18;
    std::string Key() const override { return std::string(configKey); }

    // The columns of a sheet from which the items may have come; the game does not read them.
    std::vector<std::string> Vehicle, Garage, PriceCurrency, PriceAmount, ReqPart1Name, ReqPart1Quantity,
        ReqPart2Name, ReqPart2Quantity, ReqPart3Name, ReqPart3Quantity, ReqPart4Name, ReqPart4Quantity,
        MaxUpgrades, BaseSpeed, BaseHandling, BaseBraking, BaseSpecial, Name;

    // By their `vehicle`; none for any other.
    engine::Ref<CraftingCarInfo> GetCraftingCar(std::string_view vehicleId) const;
    const CraftingData* GetCraftingData(std::string_view vehicleId) const;

private:
    engine::Ref<CraftingCarInfo> Find(std::string_view vehicleId, std::string_view asker) const;
};

// The catalogue of cars that can be crafted. For any other, each look-up warns and answers none or an empty
// text.
class CraftingCarsInfo : public Catalogue<CraftingCarsInfo, CraftingCarsConfigNode> {
    DESCRIBED(CraftingCarsInfo)

public:
    using Vehicles = std::vector<engine::Ref<VehicleInfo>>;

    static Vehicles CrossCheckWithCrafting(Vehicles vehicles); // those that can be crafted
    static std::string GetVehicleStoreKey(std::string_view id);
    static engine::Ref<CraftingCarInfo> GetCraftingCar(std::string_view id);
    static const CraftingData* GetVehicleCraftingData(std::string_view id);
    static const UpgradeValues* GetBaseValues(std::string_view id);
};

} // namespace Lotmark::Garage
