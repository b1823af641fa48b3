#include "game/world/roads/GroupConnection.h"

#include "game/world/roads/TrafficLineGroup.h"

namespace TrafficSystem {

DESCRIBE(GroupConnection) {
    c.Base<engine::Described>();
    c.FIELD(transitionType).FIELD(curvePoint).FIELD(curvePoint2).FIELD(group).FIELD(direction);
    c.FIELD(transitionLength);
}

} // namespace TrafficSystem
