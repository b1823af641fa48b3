#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class TriggerObject;

// Falls until it touches something, stays there, and can then be collected.
class DropObject : public engine::Component {
    DESCRIBED(DropObject)

public:
    engine::Handle<TriggerObject> trigger; // on a child that is inactive at first
    bool isDropped = false;

    void OnContactEnter(const engine::Contact&) override;
};

} // namespace Lotmark
