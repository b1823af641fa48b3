#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// The colliders that a trigger counts as inside. No exit is told for what is switched off or destroyed, so it
// asks the physics who is still there instead of trusting a number.
class TriggerVisitors {
public:
    using Visitor = engine::Handle<engine::Collider>;

    // `owner` stands on the trigger's object.
    bool Enter(const engine::Component& owner, Visitor visitor); // whether it is the first
    bool Leave(const engine::Component& owner, Visitor visitor); // whether it was the last
    void Clear() { visitors.clear(); }

    Visitor First() const; // none while it is empty

private:
    std::vector<Visitor> visitors; // once for each of the object's volumes that it is in
};

} // namespace Lotmark
