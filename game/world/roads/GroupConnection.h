#pragma once

#include "engine/base/Handle.h"
#include "engine/base/Vector3.h"
#include "engine/reflect/Describe.h"
#include "game/world/roads/LaneKinds.h"
#include "game/world/roads/TrafficPointData.h"

namespace TrafficSystem {

class TrafficLineGroup;

// The way from the last point of a lane to the first point of one that may follow.
class GroupConnection : public engine::Described {
    DESCRIBED(GroupConnection)

public:
    TransitionType transitionType = TransitionType::Line;
    engine::Vector3 curvePoint; // from the object of the lane that is left
    engine::Vector3 curvePoint2;
    engine::Handle<TrafficLineGroup> group;
    Direction direction = Direction::Left;
    float transitionLength = 0; // metres
    bool disabled = false;      // the target was closed when the connections were last gathered

    // Marks the first point of the next lane as entered from that one, and answers the point to drive to: the
    // same, or for a curve one in its place that carries the curve.
    engine::Ref<TrafficPointData> Enter(const TrafficLineGroup& from);

private:
    engine::Ref<TrafficPointData> curveEnd; // made once; it serves all who take this way
};

} // namespace TrafficSystem
