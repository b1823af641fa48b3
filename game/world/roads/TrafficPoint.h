#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"
#include "game/world/roads/LaneKinds.h"

namespace TrafficSystem {

class TrafficLineGroup;
class TrafficPoint;

// The link from a TrafficPoint to its neighbour.
struct Connection {
    engine::Handle<TrafficPoint> point;
    TransitionType transitionType = TransitionType::Line;
    engine::Vector3 curvePoint;
};

// A lane's point as an object of its own, for tools that make lanes.
class TrafficPoint : public engine::Component {
    DESCRIBED(TrafficPoint)

public:
    Connection nextConnection;
    Connection prevConnection;
    TrafficLine line = TrafficLine::Right;
    engine::Handle<TrafficLineGroup> group;
    int groupType = 0;
    float lineWidth = 4;    // metres
    float lineDistance = 0; // metres
    PointType pointType = PointType::Traffic;
};

// Marks for those tools.
class CheckForEmptyConnectionNext : public engine::Component {
    DESCRIBED(CheckForEmptyConnectionNext)
};
class CrossingsScaleParser : public engine::Component {
    DESCRIBED(CrossingsScaleParser)
};

} // namespace TrafficSystem
