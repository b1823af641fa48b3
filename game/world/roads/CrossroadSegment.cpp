#include "game/world/roads/CrossroadSegment.h"

namespace TrafficSystem {

DESCRIBE(CrossroadSegment) {
    c.Base<engine::Component>().FIELD(side).FIELD(lights).FIELD(lightState).FIELD(trafficLightsEnabled);
}

} // namespace TrafficSystem
