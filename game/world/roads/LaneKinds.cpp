/*
 * Lists the values of the road enums by name for the engine's reflection, in the order of their
 * declarations in the header.
 */
#include "game/world/roads/LaneKinds.h"

#include "engine/reflect/Describe.h"

namespace TrafficSystem {

DESCRIBE(PointType) {
    c.VALUE(Control).VALUE(Traffic).VALUE(GPS).VALUE(Pavement).VALUE(PavementConnector);
}
DESCRIBE(TrafficLine) {
    c.VALUE(Left).VALUE(Right);
}
DESCRIBE(TransitionType) {
    c.VALUE(Line).VALUE(CurveBezier2).VALUE(CurveBezier3);
}
DESCRIBE(Direction) {
    c.VALUE(Left).VALUE(Right).VALUE(Straight).VALUE(None);
}
DESCRIBE(CrossroadSide) {
    c.VALUE(Bottom).VALUE(Right).VALUE(Top).VALUE(Left);
}

} // namespace TrafficSystem
