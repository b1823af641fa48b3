#include "game/world/roads/TrafficRoute.h"

namespace TrafficSystem {

DESCRIBE(RouteType) {
    c.VALUE(Inteligent).VALUE(Predefined);
}
DESCRIBE(RoadEndAction) {
    c.VALUE(Despawn).VALUE(Stay).VALUE(Loop);
}
DESCRIBE(TrafficRoute) {
    c.Base<engine::Described>();
    c.FIELD(triggered).FIELD(groupsGUIDS).FIELD(spawnPoints).FIELD(routeType).FIELD(roadEndAction);
}

} // namespace TrafficSystem
