#pragma once

#include "game/vehicles/setup/PartData.h"
#include "game/vehicles/setup/VehicleItem.h"

// The kinds of parts. Their whole names are in the keys of players' saves.
namespace Kordyn::Settings::Parts {

// A part whose block takes the place of the profile's.
template <class T>
class LotmarkVehiclePart : public VehicleItem {
public:
    std::string partTypeId;
    T partData;
};

class Body : public LotmarkVehiclePart<BodyData> {
    DESCRIBED(Body)

public:
    std::string partType; // the id of a kind of body
};

class Engine : public LotmarkVehiclePart<EngineData> {
    DESCRIBED(Engine)
};

class Transmission : public LotmarkVehiclePart<TransmissionData> {
    DESCRIBED(Transmission)
};

class Brake : public LotmarkVehiclePart<BrakesData> {
    DESCRIBED(Brake)
};

class Suspension : public LotmarkVehiclePart<SuspensionsData> {
    DESCRIBED(Suspension)
};

class WheelBrake : public LotmarkVehiclePart<WheelBrakesData> {
    DESCRIBED(WheelBrake)
};

class Wheel : public LotmarkVehiclePart<WheelData> {
    DESCRIBED(Wheel)
};

class Tires : public LotmarkVehiclePart<TiresData> {
    DESCRIBED(Tires)
};

class Wing : public LotmarkVehiclePart<WingsData> {
    DESCRIBED(Wing)
};

} // namespace Kordyn::Settings::Parts
