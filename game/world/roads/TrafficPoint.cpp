/*
 * Describes the fields of the links and points. The two marks add no fields to their Component
 * base, so their presence on an object is all they carry.
 */
#include "game/world/roads/TrafficPoint.h"

#include "game/world/roads/TrafficLineGroup.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(Connection) {
    c.FIELD(point).FIELD(transitionType).FIELD(curvePoint);
}
DESCRIBE(TrafficPoint) {
    c.Base<Component>();
    c.FIELD(nextConnection).FIELD(prevConnection).FIELD(line).FIELD(group).FIELD(groupType);
    c.FIELD(lineWidth).FIELD(lineDistance).FIELD(pointType);
}

DESCRIBE(CheckForEmptyConnectionNext) {
    c.Base<Component>();
}
DESCRIBE(CrossingsScaleParser) {
    c.Base<Component>();
}

} // namespace TrafficSystem
