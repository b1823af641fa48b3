#pragma once

#include <string>

namespace Lotmark {

namespace Garage {
class UpgradePartType;
}

// The saved upgrade of one part of one vehicle; "noUpgrade" at first.
class CarStateProperty {
public:
    CarStateProperty(const Garage::UpgradePartType& partType, std::string vehicleId);

    const std::string vehicleID;
    const std::string propertyPrefix;
    const std::string propertyType; // the id of the part's type

    void SetProperty(const std::string& value);
    // Of the same part in any vehicle.
    std::string GetPropertyValue(const std::string& vehicleId) const;
    std::string GetPropertyKey(const std::string& vehicleId) const { return vehicleId + propertyPrefix; }
};

} // namespace Lotmark
