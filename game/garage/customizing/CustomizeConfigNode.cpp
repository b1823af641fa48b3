/*
 * Looks up parts for customising, their types and a car's name by id. The static methods that ask
 * for one part or type pass the question on to CustomizePartsInfo, which searches its catalogue.
 * GetAvailableParts starts from a type and filters by vehicle, while GetAvailableVehiclesParts
 * starts from the ids that the vehicle lists. A failed lookup shows as null or an empty list, so
 * callers have to check.
 */
#include "game/garage/customizing/CustomizeConfigNode.h"

#include "game/common/catalogues/VehiclesInfo.h"

namespace Lotmark::Garage {

DESCRIBE(CustomizePartRarity) {
    c.Base<Item>().FIELD(id).FIELD(nameLocaleKey);
}

DESCRIBE(CustomizeConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items).FIELD(rarities).FIELD(types);
}

DESCRIBE(CustomizePartType) {
    c.Base<Item>().FIELD(id).FIELD(smartPropertyPrefix).FIELD(nameLocaleKey).FIELD(parts);
}

DESCRIBE(CustomizeCarInfo) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(vehicle);
}

DESCRIBE(CustomizeConfigReader) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items).FIELD(overrideConfigs);
    c.FIELD(CustomizationID).FIELD(CarID).FIELD(CustomizationType).FIELD(PriceName).FIELD(PriceAmount);
    c.FIELD(ReqPart1Name).FIELD(ReqPart2Name).FIELD(ReqPart3Name).FIELD(ReqPart4Name);
    c.FIELD(ReqPart1Quantity).FIELD(ReqPart2Quantity).FIELD(ReqPart3Quantity).FIELD(ReqPart4Quantity);
}

DESCRIBE(CustomizePartsInfo) {
    c.Base<Nembrio::CoreService>();
}

std::string CustomizeCarInfo::DisplayNameKey() const {
    // The name comes from the store item of the vehicle; the displayName field is not used here.
    return NameKeyOfStoreItem(VehiclesInfoConfigNode::GetVehicleStoreKey(vehicle));
}

CustomizeConfigNode::List CustomizeConfigNode::GetAvailableParts(std::string_view vehicleId,
                                                                 std::string_view partType) const {
    engine::Ref<CustomizePartType> type = FindByID(types, partType);
    // The list is copied before it is filtered, so the type's own parts stay whole; an unknown
    // type gives an empty list.
    List parts = type ? type->parts : List();
    // The remaining parts keep their order, which matters because their positions match those in
    // the car's CompatibileParts.
    std::erase_if(parts, [&](const auto& part) { return part->vehicleID != vehicleId; });
    return parts;
}

std::vector<engine::Ref<CustomizePartInfo>>
CustomizeConfigNode::GetAvailableVehiclesParts(std::string_view vehicleId) {
    engine::Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(vehicleId);
    engine::Ref<CustomizeConfigNode> config = ReadCatalogueNode<CustomizeConfigNode>();
    std::vector<engine::Ref<CustomizePartInfo>> parts;
    if (!vehicle || !config) return parts;
    // Skipping an unknown id would shift the later parts out of step with availableParts, so its
    // null is kept.
    for (const std::string& id : vehicle->availableParts) parts.push_back(FindByID(config->items, id));
    return parts;
}

engine::Ref<CustomizePartInfo> CustomizeConfigNode::GetPart(std::string_view partId) {
    return CustomizePartsInfo::GetItem(partId);
}

engine::Ref<CustomizePartType> CustomizeConfigNode::GetPartTypeInfoByPartTypeId(std::string_view partTypeId) {
    return CustomizePartsInfo::GetPartTypeInfoByPartTypeId(partTypeId);
}

engine::Ref<CustomizePartType> CustomizeConfigNode::GetPartTypeById(std::string_view partId) {
    return CustomizePartsInfo::GetPartTypeById(partId);
}

engine::Ref<CustomizePartType> CustomizePartsInfo::GetPartTypeInfoByPartTypeId(std::string_view partTypeId) {
    // A missing catalogue is answered like an unknown id.
    return Config() ? FindByID(Config()->types, partTypeId) : nullptr;
}

engine::Ref<CustomizePartType> CustomizePartsInfo::GetPartTypeById(std::string_view partId) {
    engine::Ref<CustomizePartInfo> part = GetItem(partId);
    // The way from part to type is the type id in typeS; null can mean that either the part or its
    // type was not found.
    return part ? GetPartTypeInfoByPartTypeId(part->typeS) : nullptr;
}

} // namespace Lotmark::Garage
