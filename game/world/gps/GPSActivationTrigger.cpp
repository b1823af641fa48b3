/*
 * Shows or hides the GPS path by the chosen action when a collider enters, whichever it is;
 * without a GPSManager it does nothing.
 */
#include "game/world/gps/GPSActivationTrigger.h"

#include "game/world/gps/GPSManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GPSActivationTrigger::OnEnterAction) {
    c.VALUE(activateGPS).VALUE(deactivateGPS);
}

DESCRIBE(GPSActivationTrigger) {
    c.Base<Component>().FIELD(action);
}

void GPSActivationTrigger::OnTriggerEnter(Handle<Collider>) {
    if (Handle<GPS::GPSManager> gps = GPS::GPSManager::Instance())
        gps->SetVisible(action == OnEnterAction::activateGPS);
}

} // namespace Lotmark
