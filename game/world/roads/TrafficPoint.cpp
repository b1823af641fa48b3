#include "game/world/roads/TrafficPoint.h"

#include "game/world/roads/TrafficLineGroup.h"

namespace TrafficSystem {

DESCRIBE(Connection) {
    c.FIELD(point).FIELD(transitionType).FIELD(curvePoint);
}
DESCRIBE(TrafficPoint) {
    c.Base<engine::Component>();
    c.FIELD(nextConnection).FIELD(prevConnection).FIELD(line).FIELD(group).FIELD(groupType);
    c.FIELD(lineWidth).FIELD(lineDistance).FIELD(pointType);
}

} // namespace TrafficSystem
