/*
 * Passes the state of one arm on to its lights and zebras. SetTrafficLightsEnabled has to run
 * first, as it gathers the zebras that SetLightState tells.
 */
#include "game/world/roads/CrossroadSegment.h"

#include "engine/scene/SceneObject.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(CrossroadSegment) {
    c.Base<Component>().FIELD(side).FIELD(lights).FIELD(lightState).FIELD(trafficLightsEnabled);
}

DESCRIBE(IPedestrianCrossing) {}

void CrossroadSegment::SetTrafficLightsEnabled(bool enabled) {
    trafficLightsEnabled = enabled;
    pedestrianCrossings = Object().GetAllBelow<IPedestrianCrossing>();
    for (const Handle<IPedestrianCrossing>& zebra : pedestrianCrossings) zebra->SetCrossingActive(enabled);
    for (const Handle<TrafficLight>& light : lights) {
        if (!light) continue;
        light->Object().SetActive(enabled);
        light->UpdateState(lightState);
    }
}

void CrossroadSegment::SetLightState(LightState state, LightState otherGroupState) {
    lightState = state;
    for (const Handle<TrafficLight>& light : lights) {
        if (light) light->UpdateState(state);
    }
    // In the order of LightCycle this arm is red during the others' yellow and gets yellow and red
    // next, so people are stopped one phase ahead. Other states leave the zebras as they are.
    for (const Handle<IPedestrianCrossing>& zebra : pedestrianCrossings) {
        if (zebra && otherGroupState == LightState::Yellow) zebra->SetRedLight();
        if (zebra && otherGroupState == LightState::YellowAndRed) zebra->SetGreenLight();
    }
}

} // namespace TrafficSystem
