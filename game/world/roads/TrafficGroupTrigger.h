#pragma once

#include "engine/scene/Component.h"

namespace TrafficSystem {

// A volume that sets the waiting cars and people of one route going, the first time that a vehicle enters it.
class TrafficGroupTrigger : public engine::Component {
    DESCRIBED(TrafficGroupTrigger)

public:
    inline static engine::Event<int> Fired; // every manager that runs passes it on as its GroupTriggered

    int trafficGroupID = -777; // the route's place in its container
    bool wasVisited = false;

    void ResetObjectState() { wasVisited = false; }
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
};

} // namespace TrafficSystem
