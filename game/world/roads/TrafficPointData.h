#pragma once

#include "engine/base/Handle.h"
#include "engine/base/Vector3.h"
#include "engine/reflect/Describe.h"
#include "game/world/roads/LaneKinds.h"

namespace TrafficSystem {

class TrafficCrossing;

// One point of a lane. All who follow the lane share it, and tell points apart by identity.
class TrafficPointData : public engine::Described {
    DESCRIBED(TrafficPointData)

public:
    engine::Vector3 position;                             // from the lane's object, along the world's axes
    engine::Vector3 rotation;                             // degrees, added to those of the lane's object
    TransitionType transitionType = TransitionType::Line; // of the way that leads here
    engine::Vector3 curvePoint1;                          // in the world
    engine::Vector3 curvePoint2;
    float transitionLength = 0; // metres from the point before

    // Known once the lane has started.
    engine::Vector3 cachedGlobalPosition;
    engine::Vector3 cachedGlobalRotation;
    int pointId = 0;
    int groupId = 0;

    // Written into a lane's first point by whoever enters the lane.
    bool newGroup = false;
    engine::Handle<TrafficCrossing> crossing;

    const engine::Vector3& Position() const { return cachedGlobalPosition; }
    engine::Ref<TrafficPointData> Copy() const; // reached by a line, and without the marks of an entry
};

} // namespace TrafficSystem
