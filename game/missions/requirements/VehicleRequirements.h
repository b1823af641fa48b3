#pragma once

#include "framework/missions/requirements/RequirementBase.h"
#include "game/common/catalogues/GarageObjectInfo.h"
#include "game/common/catalogues/Records.h"

namespace Lotmark {

// A requirement that can list the vehicles with which its mission is played.
class IVehicleRequirement {
public:
    virtual ~IVehicleRequirement() = default;
    virtual std::vector<std::string> GetAllowedVehiclesID() const = 0;
};

// The player must own one of these cars. A rented one is never owned.
class VehicleRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData>,
                           public IVehicleRequirement {
    DESCRIBED(VehicleRequirement)

public:
    std::vector<CarData> allowedCars; // none: any will do

    std::vector<CarData> CarsToUnlock() const;
    void CheckRequiredVehicles() { Update(); } // it does not watch the garage
    void SetVehicle(std::string vehicleID);    // for the next level

    bool IsMet() const override;
    std::string ProgressText() const override;
    std::vector<std::string> GetAllowedVehiclesID() const override;

private:
    void TrackingStarts() override { Update(); }
};

// The chosen vehicle must be of one of these types.
class CarTypeRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData>,
                           public IVehicleRequirement {
    DESCRIBED(CarTypeRequirement)

public:
    std::vector<Garage::GarageObjectType> allowedTypes;

    void CheckCurrentType(const std::string& vehicleId); // without one, that which the garage shows

    bool IsMet() const override { return std::ranges::count(allowedTypes, currentType) > 0; }
    std::string ProgressText() const override;
    std::vector<std::string> GetAllowedVehiclesID() const override;

private:
    void TrackingStarts() override;
    void TrackingStops() override { watching.End(); }

    Garage::GarageObjectType currentType = Garage::GarageObjectType::none;
    engine::Subscription watching;
};

// The player must own a car of one of these garages.
class VehicleGarageRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData>,
                                 public IVehicleRequirement {
    DESCRIBED(VehicleGarageRequirement)

public:
    std::vector<std::string> allowedGarages;

    bool IsMet() const override;
    std::vector<std::string> GetAllowedVehiclesID() const override;
};

} // namespace Lotmark
