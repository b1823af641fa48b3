/*
 * Two actions for a vehicle trigger, each carried out by Apply: one stores the car in the garage
 * config as the last selected, the other hands its param to the property commands.
 */
#include "game/spare/EnterOverrides.h"

#include "engine/physics/Collider.h"
#include "game/garage/scene/GarageConfigNode.h"
#include "game/garage/scene/GarageModule.h"
#include "game/services/BrimHoltCommands.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ChangeSelectedCarOnTriggerEnter) {
    c.Base<Component, IVehicleTriggerEnterOverride>().FIELD(car).FIELD(playerTag);
}
DESCRIBE(VehicleTriggerEnterOverrideBoolProperty) {
    c.Base<Component, IVehicleTriggerEnterOverride>().FIELD(param);
}

void ChangeSelectedCarOnTriggerEnter::Apply() {
    Garage::GarageModule::Config()->SetLastSelectedVehicle(car);
}

// The tag is compared here and not in Apply, so a direct call to Apply selects the car whoever
// entered.
void ChangeSelectedCarOnTriggerEnter::OnTriggerEnter(Handle<Collider> other) {
    if (other->Object().Tag() == playerTag) Apply();
}

void VehicleTriggerEnterOverrideBoolProperty::Apply() {
    BrimHoltCommands::SetBoolTempProperty(param);
}

} // namespace Lotmark
