/*
 * Keeps the ids of a vehicle's chosen parts in saved properties, one for each part, under a key
 * built from the vehicle, the axle and the class of the part. Saving and loading both begin by
 * binding these properties through Saved, so they meet at the same keys; saving then writes the
 * ids into them and loading reads them back. The parts of the whole vehicle are handled directly,
 * while an axle looks after its own four. Save without arguments relies on an earlier save or load
 * for its bindings.
 */
#include "game/vehicles/setup/InstalledParts.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/setup/VehicleParts.h"

namespace Kordyn {

using namespace engine;
using Axel = VehicleItem::Axel;

namespace {

template <class Part>
SavedPartId SavedIdOf(const std::string& vehicleID, Axel axel = Axel::None, int number = 1) {
    return InstalledParts::Saved(vehicleID, axel, ClassOf<Part>().Name(), number);
}

// A property that no save or load has bound yet is skipped, so Save() on a fresh object writes
// nothing.
void WriteIfBound(const SavedPartId& saved, const std::string& id) {
    if (saved) saved->SetValue(id);
}

Ref<Lotmark::VehicleInfo> DrivenVehicleInfo() {
    return Lotmark::PlayersCar::Info();
}

} // namespace

DESCRIBE(AxelParts) {
    c.FIELD(partAxel).FIELD(suspension).FIELD(wheelsBrake).FIELD(wheels).FIELD(tires);
}

DESCRIBE(InstalledParts) {
    c.Base<Described>().FIELD(key).FIELD(body).FIELD(engine).FIELD(transmission).FIELD(brake);
    c.FIELD(frontAxel).FIELD(rearAxel).FIELD(otherAxels).FIELD(wings);
}

void AxelParts::Bind(const std::string& vehicleID, Axel axel, int number) {
    selectedSuspension = SavedIdOf<Settings::Parts::Suspension>(vehicleID, axel, number);
    selectedWheelsBrake = SavedIdOf<Settings::Parts::WheelBrake>(vehicleID, axel, number);
    selectedWheels = SavedIdOf<Settings::Parts::Wheel>(vehicleID, axel, number);
    selectedTires = SavedIdOf<Settings::Parts::Tires>(vehicleID, axel, number);
}

// The axle is kept in partAxel because a later Load takes it from there and not from an argument.
void AxelParts::Save(const std::string& vehicleID, Axel axel, int number) {
    partAxel = axel;
    Bind(vehicleID, axel, number);
    Save();
}

void AxelParts::Save() const {
    WriteIfBound(selectedSuspension, suspension);
    WriteIfBound(selectedWheelsBrake, wheelsBrake);
    WriteIfBound(selectedWheels, wheels);
    WriteIfBound(selectedTires, tires);
}

// Binding must come first, as the four reads go straight through the bound properties. partAxel
// has to name the axle by now, since it is part of the key.
void AxelParts::Load(const std::string& vehicleID, int number) {
    Bind(vehicleID, partAxel, number);
    suspension = selectedSuspension->Value();
    wheelsBrake = selectedWheelsBrake->Value();
    wheels = selectedWheels->Value();
    tires = selectedTires->Value();
}

void AxelParts::Load() {
    if (Ref<Lotmark::VehicleInfo> driven = DrivenVehicleInfo()) Load(driven->id);
}

SavedPartId InstalledParts::Saved(const std::string& vehicleID, Axel axel, std::string_view partType,
                                  int number) {
    // Only a number above 1 enters the key: the first further axle has the bare text of its axle,
    // the second has the same text followed by 2. Changing any piece of the key, even the name of
    // a part's class, cuts off the ids saved under the old one.
    std::string place = TextOfValue(ClassOf<Axel>(), &axel) + (number > 1 ? std::to_string(number) : "");
    return Core::Data()->GetProperty<std::string>(vehicleID + place + std::string(partType));
}

void InstalledParts::Bind(const std::string& vehicleID) {
    selectedBody = SavedIdOf<Settings::Parts::Body>(vehicleID);
    selectedEngine = SavedIdOf<Settings::Parts::Engine>(vehicleID);
    selectedTransmission = SavedIdOf<Settings::Parts::Transmission>(vehicleID);
    selectedBrake = SavedIdOf<Settings::Parts::Brake>(vehicleID);
}

void InstalledParts::Save(const std::string& vehicleID) {
    Bind(vehicleID);
    frontAxel.Bind(vehicleID, Axel::FrontAxel, 1);
    rearAxel.Bind(vehicleID, Axel::RearAxel, 1);
    int number = 0;
    // Numbers follow the position in the list, so reordering otherAxels gives an axle the saved
    // entries of another.
    for (AxelParts& other : otherAxels) other.Bind(vehicleID, Axel::OtherAxel, ++number);
    Save();
}

void InstalledParts::Save() const {
    WriteIfBound(selectedBody, body);
    WriteIfBound(selectedEngine, engine);
    WriteIfBound(selectedTransmission, transmission);
    WriteIfBound(selectedBrake, brake);
    frontAxel.Save();
    rearAxel.Save();
    for (const AxelParts& other : otherAxels) other.Save();
}

void InstalledParts::Load(const std::string& vehicleID) {
    Bind(vehicleID);
    body = selectedBody->Value();
    engine = selectedEngine->Value();
    transmission = selectedTransmission->Value();
    brake = selectedBrake->Value();
    frontAxel.partAxel = Axel::FrontAxel;
    frontAxel.Load(vehicleID);
    rearAxel.partAxel = Axel::RearAxel;
    rearAxel.Load(vehicleID);
    int number = 0;
    // The count of further axles is not saved: as many are read as the list already holds, and an
    // empty list reads none.
    for (AxelParts& other : otherAxels) {
        other.partAxel = Axel::OtherAxel;
        other.Load(vehicleID, ++number);
    }
}

void InstalledParts::Load() {
    if (Ref<Lotmark::VehicleInfo> driven = DrivenVehicleInfo()) Load(driven->id);
}

} // namespace Kordyn
