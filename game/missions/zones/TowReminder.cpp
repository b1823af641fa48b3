#include "game/missions/zones/TowReminder.h"

#include "engine/physics/Collider.h"
#include "game/missions/finish/DriverHints.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/towing/TowController.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TowReminder) {
    c.Base<Component>().FIELD(text);
}

void TowReminder::OnTriggerEnter(Handle<Collider> other) {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle || !other || other->GetAbove<CompoundVehicle>() != vehicle) return;
    Handle<Kordyn::TowController> hook = vehicle->GetBelow<Kordyn::TowController>();
    if (hook && !hook->IsHooked()) DriverHints::Remind("WindowPopupOrange", text);
}

} // namespace Lotmark
