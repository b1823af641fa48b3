#include "game/world/roads/TrafficCrossing.h"

#include "game/world/roads/CrossroadSegment.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficPoint.h"

namespace TrafficSystem {

DESCRIBE(PavementConnectionType) {
    c.VALUE(None).VALUE(Simple).VALUE(FourSide);
}
DESCRIBE(TrafficCrossing) {
    c.Base<engine::Component>();
    c.FIELD(allwaysGreen).FIELD(connectionRange).FIELD(crossroadSegments);
    c.FIELD(leftSideIncomming).FIELD(rightSideIncomming).FIELD(topSideIncomming).FIELD(bottomSideIncomming);
    c.FIELD(leftSideOutgoing).FIELD(rightSideOutgoing).FIELD(topSideOutgoing).FIELD(bottomSideOutgoing);
    c.FIELD(GreenLightTime).FIELD(YellowLightTime).FIELD(AllRedLightTime).FIELD(_framesDelay);
    c.FIELD(checkForBlinkers).FIELD(skipWithCustom);
    c.FIELD(curvePointMultipler)
        .FIELD(outgoingPoints)
        .FIELD(pavementConnections)
        .FIELD(pavementConnectionType);
}

} // namespace TrafficSystem
