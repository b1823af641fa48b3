#include "game/world/roads/TrafficPointData.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficPointData) {
    c.Base<Described>();
    c.FIELD(position).FIELD(rotation).FIELD(transitionType).FIELD(curvePoint1).FIELD(curvePoint2);
    c.FIELD(transitionLength);
}

Ref<TrafficPointData> TrafficPointData::Copy() const {
    auto copy = Make<TrafficPointData>();
    copy->position = position;
    copy->rotation = rotation;
    copy->curvePoint1 = curvePoint1;
    copy->curvePoint2 = curvePoint2;
    copy->transitionLength = transitionLength;
    copy->cachedGlobalPosition = cachedGlobalPosition;
    copy->cachedGlobalRotation = cachedGlobalRotation;
    copy->pointId = pointId;
    copy->groupId = groupId;
    return copy;
}

} // namespace TrafficSystem
