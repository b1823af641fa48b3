#pragma once

#include "game/world/roads/IPedestrianCrossing.h"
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

    void SetTrafficLightsEnabled(bool enabled); // off, its lights are hidden and its zebras have none
    // People may cross from the other arms' yellow and red until their yellow.
    void SetLightState(LightState state, LightState otherGroupState);

private:
    std::vector<engine::Handle<IPedestrianCrossing>> pedestrianCrossings;
};

} // namespace TrafficSystem
