#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Garage {

// Picks among the vehicles that have a garage.
struct CarsList {
    using CarFilter = std::function<bool(const std::string& carId)>;

    // Those that pass all.
    static std::vector<std::string> CarsWithFilters(const std::vector<CarFilter>& filters);
};

// Holds the results of some filters, to be looked at while testing.
class TestCarsList final : public engine::Component {
    DESCRIBED(TestCarsList)

public:
    std::vector<std::string> GarageTypes, GarageStoreTypes;
    std::vector<std::string> GarageStoreTypesWithFiltersDelegated; // with mirrors
    std::vector<std::string> GarageStoreTypesWithFiltersInherited; // whose view changes in reverse

    void OnStarted() override;
};

} // namespace Lotmark::Garage
