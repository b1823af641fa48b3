#include "game/world/gps/GPSActivationTrigger.h"

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/GPSManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GPSActivationTrigger::OnEnterAction) {
    c.VALUE(activateGPS).VALUE(deactivateGPS);
}

DESCRIBE(GPSActivationTrigger) {
    c.Base<Component>().FIELD(action);
}

void GPSActivationTrigger::OnTriggerEnter(Handle<Collider> other) {
    Handle<GPS::GPSManager> gps = GPS::GPSManager::Instance();
    Handle<CompoundVehicle> vehicle = other ? other->GetAbove<CompoundVehicle>() : nullptr;
    if (!gps || !vehicle || vehicle != PlayersCar::Vehicle()) return;
    gps->SetVisible(action == OnEnterAction::activateGPS);
}

} // namespace Lotmark
