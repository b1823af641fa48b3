#pragma once

#include "engine/render/Renderer.h"

namespace TrafficSystem {

class TrafficCarBehaviour;

// Turns the wheels of a traffic car and works its brake lights and blinkers.
class TrafficCarVisualUpdate : public engine::Component {
    DESCRIBED(TrafficCarVisualUpdate)

public:
    engine::Handle<engine::Renderer> rendrer;                    // of the body
    std::vector<engine::Handle<engine::Renderer>> simplerBodies; // they take its materials, in the same order
    int stopIndex = 1, leftIndex = 2, rightIndex = 3;            // the lamps among those
    // In the order of the car's wheels. The parents of the first two steer.
    std::vector<engine::Handle<engine::Transform>> wheelTransforms;

    void OnCreated() override;
    void OnFrame() override;

private:
    void UpdateWheels();
    void TurnWheelsByMotion(const engine::Vector3& way);
    void UpdateLights();
    void BeginBlinkPhase();
    void Light(int index, bool isOn);

    engine::Handle<TrafficCarBehaviour> car;
    std::vector<engine::Ref<engine::Material>> own; // the body's; as a ghost it wears others
    std::optional<engine::Vector3> lastPosition;
    float lastFrontWheelAngle = 0; // degrees

    float currentBlinkTime = 0; // seconds into the phase
    bool blinkEnabled = true;
    bool crashBlinkEnabled = false;
    float sinceBraked = 1; // seconds
    float sinceStopChanged = 0;
    bool stopEnabled = false;
};

} // namespace TrafficSystem
