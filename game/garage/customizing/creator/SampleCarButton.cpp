/*
 * Turns a click on a list entry into a change on the car. The kind picks a method of CarCreator
 * from a table, which is then called with the index of the entry.
 */
#include "game/garage/customizing/creator/SampleCarButton.h"

#include "game/garage/customizing/creator/CarCreator.h"

#include <map>

namespace Lotmark::Customization {

DESCRIBE(SampleCarButton) {
    c.Base<engine::Component>().FIELD(type).FIELD(elementIndex).FIELD(scriptCar).METHOD(Click);
}

void SampleCarButton::ChooseElement(std::string_view kind) {
    // The keys must match the kinds that StartEditing gives its buttons; one that differs is
    // silently ignored.
    static const std::map<std::string_view, void (CarCreator::*)(int)> changes = {
        {"Hood", &CarCreator::ChangeHood},    {"RearBumper", &CarCreator::ChangeRearBumper},
        {"Rims", &CarCreator::ChangeRims},    {"RearWing", &CarCreator::ChangeRearWing},
        {"Plate", &CarCreator::ChangePlate},  {"FrontBumper", &CarCreator::ChangeFrontBumper},
        {"Tire", &CarCreator::ChangeTire},    {"Exhaust", &CarCreator::ChangeExhaust},
        {"Skirts", &CarCreator::ChangeSkirts}};
    auto change = changes.find(kind);
    if (scriptCar && change != changes.end()) ((*scriptCar).*change->second)(elementIndex);
}

} // namespace Lotmark::Customization
