/*
 * Gives the point to drive to when a lane is left for the next, with the data of the transition
 * written on it.
 */
#include "game/world/roads/GroupConnection.h"

#include "engine/scene/Transform.h"
#include "game/world/roads/TrafficLineGroup.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(GroupConnection) {
    c.Base<Described>();
    c.FIELD(transitionType).FIELD(curvePoint).FIELD(curvePoint2).FIELD(group).FIELD(direction);
    c.FIELD(transitionLength);
}

Ref<TrafficPointData> GroupConnection::Enter(const TrafficLineGroup& from) {
    auto mark = [&](const Ref<TrafficPointData>& point) {
        point->newGroup = true;
        point->crossing = from.crossing;
        point->transitionLength = transitionLength;
        return point;
    };
    // The lane's own point is marked at each call, even for a curve; at() throws if the group has
    // no points.
    Ref<TrafficPointData> first = mark(group->points.at(0));
    if (transitionType == TransitionType::Line) return first;
    if (curveEnd) return curveEnd;
    curveEnd = mark(first->Copy());
    curveEnd->transitionType = transitionType;
    // The offsets are added without the object's rotation, and only once: later calls return the
    // same curveEnd.
    curveEnd->curvePoint1 = from.Transform().Position() + curvePoint;
    curveEnd->curvePoint2 = from.Transform().Position() + curvePoint2;
    return curveEnd;
}

} // namespace TrafficSystem
