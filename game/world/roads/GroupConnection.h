#pragma once

#include "engine/base/Handle.h"
#include "engine/base/Vector3.h"
#include "engine/reflect/Describe.h"
#include "game/world/roads/LaneKinds.h"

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
};

} // namespace TrafficSystem
