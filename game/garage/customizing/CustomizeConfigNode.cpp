#include "game/garage/customizing/CustomizeConfigNode.h"

#include "game/common/catalogues/VehiclesInfo.h"

namespace Lotmark::Garage {

DESCRIBE(CustomizePartRarity) {
    c.Base<Item>().FIELD(id).FIELD(nameLocaleKey);
}

DESCRIBE(CustomizeConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items).FIELD(rarities);
}

std::vector<engine::Ref<CustomizePartInfo>>
CustomizeConfigNode::GetAvailableVehiclesParts(std::string_view vehicleId) {
    engine::Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(vehicleId);
    engine::Ref<CustomizeConfigNode> config = ReadCatalogueNode<CustomizeConfigNode>();
    std::vector<engine::Ref<CustomizePartInfo>> parts;
    if (!vehicle || !config) return parts;
    for (const std::string& id : vehicle->availableParts) parts.push_back(FindByID(config->items, id));
    return parts;
}

} // namespace Lotmark::Garage
