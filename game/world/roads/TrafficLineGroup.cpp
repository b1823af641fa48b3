#include "game/world/roads/TrafficLineGroup.h"

#include "engine/scene/SceneObject.h"
#include "game/world/roads/TrafficCrossing.h"

namespace TrafficSystem {

DESCRIBE(TrafficLineGroup) {
    c.Base<engine::Component>();
    c.FIELD(GUID).FIELD(pointType).FIELD(trafficLine).FIELD(points).FIELD(nextGroups);
    c.FIELD(crossing).FIELD(incomingSide).FIELD(outgoingSide).FIELD(groupType);
    c.FIELD(maxAllowedSpeed).FIELD(lineWidth).FIELD(lineDistance);
    c.FIELD(speedLimitSign).FIELD(stopSign).FIELD(stopSignObject);
    c.FIELD(generateSpeedSign).FIELD(lockGroupConnections).FIELD(autoIncommingSide).FIELD(autoOutgoingSide);
}

} // namespace TrafficSystem
