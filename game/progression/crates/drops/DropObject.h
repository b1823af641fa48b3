#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class TriggerObject;

// Falls until it touches something, stays there, and can then be collected. On the layer "Falling" it touches
// only the ground.
class DropObject : public engine::Component {
    DESCRIBED(DropObject)

public:
    engine::Handle<TriggerObject> trigger; // on a child that is inactive at first
    // Set off, so that the map keeps the exact spot; may be none.
    engine::Handle<engine::SceneObject> navigationPoint;
    engine::Handle<engine::SceneObject> parachute; // may be none
    bool isDropped = false;

    void OnCreated() override;
    void OnContactEnter(const engine::Contact&) override;
};

} // namespace Lotmark
