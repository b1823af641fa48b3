/*
 * Describes the stored fields of a spawn point; data and routeId are left out, being known only
 * after the routes are resolved.
 */
#include "game/world/roads/SpawnPoint.h"

namespace TrafficSystem {

DESCRIBE(SpawnType) {
    c.VALUE(Certain).VALUE(Optional);
}
DESCRIBE(PreferedVehicle) {
    c.VALUE(Random).VALUE(Defined);
}
DESCRIBE(SpawnPoint) {
    c.Base<engine::Described>().FIELD(pointId).FIELD(spawnType).FIELD(vehicleType).FIELD(preferedVehicle);
}

} // namespace TrafficSystem
