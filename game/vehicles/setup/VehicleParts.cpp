/*
 * Describes the fittable parts for reflection: the fields common to all items once, in
 * VehicleItem, and each kind of part on top of that.
 */
#include "game/vehicles/setup/VehicleParts.h"

namespace Kordyn {

// A new enumerator has to be listed here too, or its name is unknown to reflection.
DESCRIBE(VehicleItem::Axel) {
    c.VALUE(None).VALUE(AnyAxel).VALUE(FrontAxel).VALUE(RearAxel).VALUE(OtherAxel);
}

DESCRIBE(VehicleItem) {
    c.Base<Lotmark::Item>().FIELD(id).FIELD(displayName).FIELD(axel);
}

} // namespace Kordyn

namespace Kordyn::Settings::Parts {

// The template LotmarkVehiclePart has no description of its own, so each kind names VehicleItem as
// its base and lists partTypeId and partData itself.
DESCRIBE(Body) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData).FIELD(partType);
}

DESCRIBE(Engine) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData);
}

DESCRIBE(Transmission) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData);
}

DESCRIBE(Brake) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData);
}

DESCRIBE(Suspension) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData);
}

DESCRIBE(WheelBrake) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData);
}

DESCRIBE(Wheel) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData);
}

DESCRIBE(Tires) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData);
}

DESCRIBE(Wing) {
    c.Base<VehicleItem>().FIELD(partTypeId).FIELD(partData);
}

} // namespace Kordyn::Settings::Parts
