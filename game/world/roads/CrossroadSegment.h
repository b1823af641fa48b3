#pragma once

#include "game/world/roads/LaneKinds.h"
#include "game/world/roads/TrafficLight.h"

namespace TrafficSystem {

// One arm of a crossroad with lights. The arm's lights and zebras stand below it.
class CrossroadSegment : public engine::Component {
    DESCRIBED(CrossroadSegment)

public:
    CrossroadSide side = CrossroadSide::Bottom;
    std::vector<engine::Handle<TrafficLight>> lights;
    LightState lightState = LightState::Red;
    bool trafficLightsEnabled = false;
};

} // namespace TrafficSystem
