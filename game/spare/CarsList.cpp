/*
 * Starts from all the vehicle types of the garage configuration and strikes out those that fail a
 * filter; the test component runs this with different filters on start and keeps the lists in its
 * fields.
 */
#include "game/spare/CarsList.h"

#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/scene/GarageConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(TestCarsList) {
    c.Base<Component>().FIELD(GarageTypes).FIELD(GarageStoreTypes);
    c.FIELD(GarageStoreTypesWithFiltersDelegated).FIELD(GarageStoreTypesWithFiltersInherited);
}

std::vector<std::string> CarsList::CarsWithFilters(const std::vector<CarFilter>& filters) {
    std::vector<std::string> cars = GarageConfigNode::GetAllGarageObjectTypes();
    // Each pass sees only the cars that the filters before it have left. With no filters every car
    // stays.
    for (const CarFilter& isProper : filters) std::erase_if(cars, std::not_fn(isProper));
    return cars;
}

void TestCarsList::OnStarted() {
    auto with = [](bool VehicleInfo::*flag) {
        // The item is used without a check, so each garage type needs an entry in VehiclesInfo.
        return CarsList::CarsWithFilters(
            {[flag](const std::string& id) { return (*VehiclesInfo::GetItem(id)).*flag; }});
    };
    GarageTypes = GarageStoreTypes = CarsList::CarsWithFilters({});
    GarageStoreTypesWithFiltersDelegated = with(&VehicleInfo::useMirrors);
    GarageStoreTypesWithFiltersInherited = with(&VehicleInfo::enableAutomaticCameraPositionChangeOnReverse);
}

} // namespace Lotmark::Garage
