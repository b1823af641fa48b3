#include "game/world/roads/TrafficRouteContainer.h"

namespace TrafficSystem {

DESCRIBE(TrafficRouteContainer) {
    c.Base<engine::Component>().FIELD(routes).FIELD(disabledGroups);
}

} // namespace TrafficSystem
