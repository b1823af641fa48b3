#include "game/garage/crafting/CraftingCarInfo.h"

#include "game/common/catalogues/VehiclesInfoConfigNode.h"

namespace Lotmark::Garage {

DESCRIBE(CraftingCost) {
    c.FIELD(currencyId).FIELD(currencyValue);
}

DESCRIBE(CraftingData) {
    c.FIELD(costs);
}

DESCRIBE(UpgradeValues) {
    c.FIELD(speed).FIELD(handling).FIELD(braking).FIELD(special);
}

DESCRIBE(CraftingCarInfo) {
    c.Base<Item>().FIELD(id).FIELD(renderAssetPath).FIELD(craftingData).FIELD(baseUpgradeValues);
}

std::string CraftingCarInfo::DisplayNameKey() const {
    return NameKeyOfStoreItem(VehiclesInfoConfigNode::GetVehicleStoreKey(id));
}

} // namespace Lotmark::Garage
