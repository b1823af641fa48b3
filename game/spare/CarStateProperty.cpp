/*
 * Keeps one text for each pair of vehicle and part type in the PropertyManager, under a key that
 * joins the vehicle's id and the part's prefix: "a" and "b" give "ab".
 */
#include "game/spare/CarStateProperty.h"

#include "game/common/properties/PropertyManager.h"
#include "game/garage/crafting/UpgradePartType.h"

namespace Lotmark {

CarStateProperty::CarStateProperty(const Garage::UpgradePartType& partType, std::string vehicleId)
    : vehicleID(std::move(vehicleId)), propertyPrefix(partType.propertyPrefix), propertyType(partType.id) {
    // Reads the member, because the parameter has been moved from. A value saved earlier is kept.
    if (GetPropertyValue(vehicleID).empty()) SetProperty("noUpgrade");
}

void CarStateProperty::SetProperty(const std::string& value) {
    PropertyManager::Save(GetPropertyKey(vehicleID), value);
}

std::string CarStateProperty::GetPropertyValue(const std::string& vehicleId) const {
    return PropertyManager::Load<std::string>(GetPropertyKey(vehicleId));
}

} // namespace Lotmark
