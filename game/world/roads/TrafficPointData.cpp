#include "game/world/roads/TrafficPointData.h"

namespace TrafficSystem {

DESCRIBE(TrafficPointData) {
    c.Base<engine::Described>();
    c.FIELD(position).FIELD(rotation).FIELD(transitionType).FIELD(curvePoint1).FIELD(curvePoint2);
    c.FIELD(transitionLength);
}

} // namespace TrafficSystem
