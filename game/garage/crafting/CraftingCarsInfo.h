#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/garage/crafting/CraftingCarInfo.h"

namespace Lotmark::Garage {

// The cars that can be crafted, as they are configured.
class CraftingCarsConfigNode : public ItemsConfigNode<CraftingCarInfo> {
    DESCRIBED(CraftingCarsConfigNode)

public:
    static constexpr std::string_view configKey = "CraftingCarConfig";
    std::string Key() const override { return std::string(configKey); }
};

// The catalogue of cars that can be crafted. For any other, each look-up warns and answers none or an empty
// text.
class CraftingCarsInfo : public Catalogue<CraftingCarsConfigNode> {
    DESCRIBED(CraftingCarsInfo)

public:
    static std::string GetVehicleStoreKey(std::string_view id);
    static engine::Ref<CraftingCarInfo> GetCraftingCar(std::string_view id);
    static const CraftingData* GetVehicleCraftingData(std::string_view id);
    static const UpgradeValues* GetBaseValues(std::string_view id);
};

} // namespace Lotmark::Garage
