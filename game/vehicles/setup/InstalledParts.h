#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/vehicles/setup/VehicleItem.h"

namespace Kordyn {

using SavedPartId = engine::Ref<Nembrio::SmartProperty<std::string>>;

// The ids of the parts on one axle; empty: none. `number` counts the further axles of a vehicle from 1.
struct AxelParts {
    VehicleItem::Axel partAxel = VehicleItem::Axel::None;
    std::string suspension;
    std::string wheelsBrake;
    std::string wheels;
    std::string tires;

    SavedPartId selectedSuspension; // as the last save or load has bound them
    SavedPartId selectedWheelsBrake;
    SavedPartId selectedWheels;
    SavedPartId selectedTires;

    AxelParts() = default;
    explicit AxelParts(VehicleItem::Axel placement) : partAxel(placement) {}

    void Save(const std::string& vehicleID, VehicleItem::Axel axel, int number = 1);
    void Save() const;
    void Load(const std::string& vehicleID, int number = 1);
    void Load();

private:
    friend class InstalledParts;
    void Bind(const std::string& vehicleID, VehicleItem::Axel axel, int number);
};

// The ids of the parts on one vehicle; empty: none. All but the wings can be saved.
class InstalledParts : public engine::Described {
    DESCRIBED(InstalledParts)

public:
    std::string key; // a label for those who read the configuration
    std::string body;
    std::string engine;
    std::string transmission;
    std::string brake;
    AxelParts frontAxel{VehicleItem::Axel::FrontAxel};
    AxelParts rearAxel{VehicleItem::Axel::RearAxel};
    std::vector<AxelParts> otherAxels;
    std::vector<std::string> wings;

    SavedPartId selectedBody; // as the last save or load has bound them
    SavedPartId selectedEngine;
    SavedPartId selectedTransmission;
    SavedPartId selectedBrake;

    void Save(const std::string& vehicleID);
    void Save() const; // for the same vehicle as before
    void Load(const std::string& vehicleID);
    void Load(); // for the vehicle that is driven, if one is

    // Where the id of one part is saved. The kind is the whole name of its class.
    static SavedPartId Saved(const std::string& vehicleID, VehicleItem::Axel axel, std::string_view partType,
                             int number = 1);

private:
    void Bind(const std::string& vehicleID);
};

} // namespace Kordyn
